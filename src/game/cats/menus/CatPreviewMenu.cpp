/*
 * Fills a small menu with the figure, name, description and level badge of one cat, looked up by
 * the id in the first argument.
 */
#include "game/cats/menus/CatPreviewMenu.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/UITools.h"

void CatPreviewMenu::DoOnEntering(const Args& args) {
    const int catID = MyJsonUtils::ParseInt(Arg<std::string>(args, 0).value_or("0"));
    const CatInfo_BaseInfo* info = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catID);
    // The id comes as text and counts as "0" if it is absent. One that the table does not have
    // closes the menu before a node is filled.
    if (!info) return DoExit();
    auto& cat = Need<SkeletonGraphic>("Content/CatSpine");
    CommonUtils::SetCatSpine(cat, catID, false);
    cat.Play(0, "Idle_1", true);
    Need<Text>("Content/Name/Text").SetText(info->name);
    Need<Text>("Content/Describe/Text").SetText(info->baseDescribe);
    CommonUtils::SetSprite(Need<Image>("Content/Name/Level"), ResType::Level_Left, static_cast<int>(info->level));
}
