/*
 * Shows one decoration of a list in a pop-up and sorts decorations into kinds by how they are
 * played with. Open stores the list and the place of the chosen entry, Turn moves that place
 * round, and both end in SetShopHintInfo, which fills the panel from the entry there. The kind
 * comes from the decoration's row in the GardenLoader table, or from its visual type when it has
 * none. The list holds plain pointers, so the decorations must outlive their use here.
 */
#include "game/garden/panels/GardenDecoHint.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Figure.h"
#include "game/cats/CatCards.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/GardenLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

namespace {
using Trigger = GardenLoader::SpDecoInfo::TriggerType;
// An empty icon means that the kind has no picture of its own: ShowKind draws the cat's face
// instead, and the tip appears without a picture.
struct Kind {
    const char *icon, *inShort, *tip;
};
constexpr Kind tapped{"garden/kind_tap", "可点击", "这是一个可以点击互动的景观~"}, dragged{"garden/kind_drag", "可拖拽猫咪到其中", "这是一个拖动任意猫咪互动的景观~"},
    own{"", "", "这是一个拖动特殊猫咪互动的景观~"}, still{"garden/kind_still", "静态装扮", "这是一个仅用于观赏的景观~"},
    moving{"garden/kind_still", "动态装扮", "这是一个仅用于观赏的景观~"};

const GardenLoader::SpDecoInfo* PlayOf(const GardenDecoItem& deco) { return Table<GardenLoader>().FindSpDeco(deco.id); }
// A click trigger is tested before the cat id, so only a decoration that is not clicked and has a
// catId above 0 becomes own.
const Kind& KindOf(const GardenDecoItem& deco) {
    const auto* play = PlayOf(deco);
    if (!play) return deco.visualType == VisualType::image ? still : moving;
    return play->triggerType == Trigger::click ? tapped : play->catId > 0 ? own : dragged;
}
}  // namespace

void GardenDecoHint::ShowKind(Image& icon, const GardenDecoItem& deco) {
    const auto* play = PlayOf(deco);
    const bool isOwn = play && play->catId > 0;
    icon.SetSprite(isOwn ? ItemPictures::GetCatFaceByCatId(std::to_string(play->catId)) : Pictures::Find(KindOf(deco).icon));
}

void GardenDecoHint::Init() {
    Need<Button>("BG").OnClick(this, [this] { CommonAnimation::HidePanel(Object()); });
    Need<Button>("Panel/btn_last").OnClick(this, [this] { Turn(-1); });
    Need<Button>("Panel/btn_next").OnClick(this, [this] { Turn(1); });
    Need<Button>("Panel/Kind").OnClick(this, [this] {
        // The entry is looked up at the tap, since Open and Turn change it after Init.
        const Kind& kind = KindOf(*list_[nowShopHintIndex]);
        SceneManager::ShowCommonLineTip(kind.tip, *kind.icon ? Pictures::Find(kind.icon) : nullptr);
    });
}
void GardenDecoHint::Open(const Decos& list, const GardenDecoItem& deco) {
    list_ = list;
    // The search compares addresses, so deco must be the very object the list points to, not an
    // equal copy.
    nowShopHintIndex = std::max(0, static_cast<int>(std::find(list.begin(), list.end(), &deco) - list.begin()));
    SetShopHintInfo();
    CommonAnimation::ShowPanel(Object());
}
void GardenDecoHint::Turn(int step) {
    const int count = static_cast<int>(list_.size());
    // Adding count keeps a step of -1 from going below zero: with 5 entries, place 0 gives (0 - 1
    // + 5) % 5 = 4, and place 4 going forward gives 10 % 5 = 0.
    nowShopHintIndex = (nowShopHintIndex + step + count) % count;
    SetShopHintInfo();
}

void GardenDecoHint::SetShopHintInfo() {
    const GardenDecoItem& deco = *list_.at(nowShopHintIndex);
    const auto* play = PlayOf(deco);
    const bool isOwned = Data<ItemPlayerData>().GetItemAmount(deco.itemID) > 0;
    const bool moves = deco.visualType != VisualType::image;
    GameObject& panel = Need("Panel");
    panel.Need<Text>("Title").SetText(deco.name);
    panel.Need<Text>("Owned/Text").SetText(isOwned ? "已收集" : "未收集");
    panel.Need<Image>("Owned").color = isOwned ? Color::Hex(0x7fb261) : Color::Hex(0xb8a998);
    panel.Need("Picture").SetActive(!moves);
    panel.Need("Figure").SetActive(moves);
    if (moves) ShowFigure(deco);
    else CommonUtils::SetItemSprite(panel.Need<Image>("Picture"), ResType::Item_AdvBonus, deco.itemID);
    ShowKind(panel.Need<Image>("Kind"), deco);
    panel.Need<Text>("KindText").SetText(play && play->catId > 0 ? "猫咪 " + CatCards::NameOf(play->catId) + " 专属" : KindOf(deco).inShort);
    panel.Need<Text>("Desc").SetText(deco.detail);
    panel.Need<Text>("Source").SetText(CommonDataLoader::GetLanguageContent(deco.sourceContentKey));
    panel.Need("SourceSet").SetActive(deco.IsBelongSet());
}
void GardenDecoHint::ShowFigure(const GardenDecoItem& deco) const {
    const auto* play = PlayOf(deco);
    const bool isMissed = play && play->catId > 0 && !Data<PlayerCatsData>().CheckCat(play->catId);
    auto& figure = Need<SkeletonGraphic>("Panel/Figure");
    figure.skeleton = ResManager::GetSpines(SpineResType::GardenDeco, deco.refGardendecoId);
    // Only dragged decorations choose between skins: "X" when theirs is a cat the player lacks,
    // "0" otherwise. The skin has to be set before Rebuild.
    figure.startSkin = !play || play->triggerType != Trigger::drag ? "default" : isMissed ? "X" : "0";
    figure.Rebuild();
    figure.Play(0, play ? "Idle" : "animation", true);
}
