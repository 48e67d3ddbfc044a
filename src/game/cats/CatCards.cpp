/*
 * Fills the nodes of a cat's card from the cat tables and the player's own data. The functions
 * keep no state and can be called in any order, each for its part of the card. A cat that the
 * table lacks still gets a face, a name and a gender, by fallbacks. Nodes that do not apply are
 * switched off rather than left with old values, so a card can be filled again for another cat.
 */
#include "game/cats/CatCards.h"

#include <string>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "data/ResourcesUtils.h"
#include "engine/Text.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/menus/CatListBar.h"
#include "ui/effects/ImageShaders.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
// The value itself, shown or not.
GameObject& Value(const GameObject& values, const char* name, int value, bool shown) {
    GameObject& node = values.Need(name);
    node.SetActive(shown);
    // A hidden node keeps its old text, which is why the text is set whenever it is shown. The
    // node is returned in both cases, for callers that go on to its children.
    if (shown) node.Need<Text>("Value").SetText(std::to_string(value));
    return node;
}
}  // namespace

void CatCards::ShowFace(const GameObject& card, int catId) {
    const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catId);
    // The picture's number comes from the table and may differ from the cat's; for an unknown cat
    // its own number is tried instead.
    card.Need<SetUVRect>("CatMask/Cat").ChangeSprite(ResManager::GetSprite(ResType::Cat_Face, cat ? cat->resID : catId), false);
    CommonUtils::SetSprite(card.Need<Image>("Level"), ResType::PickCat_Level, static_cast<int>(Table<CatsInfoLoader>().IsCatSR(catId)));
}

void CatCards::ShowState(const GameObject& card, CatState state) {
    // With no state the node is only hidden, as there is no word picture to look up for None.
    card.Need("State").SetActive(state != CatState::None);
    if (state != CatState::None) CommonUtils::SetSprite(card.Need<Image>("State/Status"), ResType::Lang_2, "PC_StatusTip_Word_" + GetStatusResId(state));
}

std::string CatCards::NameOf(int catId) {
    const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catId);
    return cat ? cat->name : "神秘猫咪";
}
void CatCards::ShowIdentity(const GameObject& names, int catId) {
    const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catId);
    names.Need<Text>("Name").SetText(NameOf(catId));
    // An unknown cat gets picture 0, the same as one that is not male.
    CommonUtils::SetSprite(names.Need<Image>("Gender"), ResType::Gender, cat && cat->isMale ? 1 : 0);
}

void CatCards::ShowValue(const GameObject& values, int catId, int sortType, bool always) {
    // Numbers from 0 to SortByStamina are the stats. With always set, any other order but
    // SortByInteract shows star and closeness together, even when the list is sorted by one of the
    // two; without it, only the one sorted by is shown.
    const bool stat = sortType >= 0 && sortType <= SortByStamina, interact = sortType == SortByInteract, rest = always && !stat && !interact;
    // sortType is handed on to choose the stat, so the table is asked only when it is one of them;
    // otherwise 0 stands in for a node that is hidden anyway.
    GameObject& atk = Value(values, "Atk", stat ? Table<CatsInfoLoader>().GetAtkEngVal(catId, sortType) : 0, stat);
    if (stat) CommonUtils::SetSprite(atk.Need<Image>("Icon"), ResType::PickCat_UI, "icon_" + ResourcesUtils::GetSortTypeTipResId(sortType));
    Value(values, "Star", Data<PlayerCatsData>().GetCatTempData(catId).catStar, rest || sortType == SortByStar);
    Value(values, "Closeness", Data<PlayerCatsData>().GetCatTempData(catId).closenessLv, rest || sortType == SortByCloseness);
    values.Need("Interact").SetActive(interact);
    // The two icons below lie inside the Interact node, so there is nothing to set while it is
    // hidden.
    if (!interact) return;
    CommonUtils::SetSprite(values.Need<Image>("Interact/Touch"), ResType::PickCat_UI, Data<PlayerCatsData>().CheckCatTouch(catId) ? "icon_9" : "SM_InteractIcon_1_0");
    CommonUtils::SetSprite(values.Need<Image>("Interact/Hair"), ResType::PickCat_UI, Data<PlayerCatsData>().CheckCatHair(catId) ? "icon_10" : "SM_InteractIcon_2_0");
}

void CatCards::OpenPage(int catId, const std::vector<int>& others, const Owner& owner, std::function<void()> closed) {
    // If no page comes up there is no exit to wait for, and closed is not called.
    if (UIBase* page = SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatPage, {catId, true, false, false, others}))
        page->AddEvent_AfterExit(owner, std::move(closed));
}
