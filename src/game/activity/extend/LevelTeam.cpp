/*
 * Draws the cats that go along into levels and answers the taps on them. Seats are matched by
 * position to the player's list of chosen cats. OnCreate only wires the taps. UpdateCatSpine draws
 * the figures, and runs again once the choice of other cats reports back.
 */
#include "game/activity/extend/LevelTeam.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/map/MinesLevelMenu.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

namespace {
// A seat past the end of the list gives 0, just like an empty one: for three seats, a list of {7,
// 0} yields 7, 0 and 0.
int CatAt(int seat) {
    const std::vector<int>& cats = Data<CollectGamePlayerData>().levelCatConfigList;
    return seat < static_cast<int>(cats.size()) ? cats[seat] : 0;
}
void ShowClothes(int cat) {
    if (!Data<PlayerCatsData>().IsCatHaveDeco(cat)) return SceneManager::ShowCommonLineTip("当前猫咪还没有属于自己的衣服哦~");
    SceneManager::GetInstance().OpenAnew("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::dressRoom, cat});
}
}  // namespace

void LevelTeam::OnCreate() {
    const auto cats = Need("Cats").Children();
    // The cat is looked up at the tap, not here, so the handler still fits after the team has
    // changed.
    for (int seat = 0; seat < static_cast<int>(cats.size()); ++seat) cats[seat]->Need<Button>().OnClick(this, [seat] { ShowClothes(CatAt(seat)); });
    Need<Button>("ConfigBtn").OnClick(this, [this] {
        CommonAnimation::DoJumpAni(Need("ConfigBtn"), {this, [this] { MinesLevelMenu::ChooseCats({this, [this] { UpdateCatSpine(); }}); }});
    });
}
void LevelTeam::UpdateCatSpine() {
    const auto cats = Need("Cats").Children();
    for (int seat = 0; seat < static_cast<int>(cats.size()); ++seat) {
        GameObject& node = *cats[seat];
        node.SetActive(CatAt(seat) != 0);
        // An empty seat stops here, so no figure is loaded for cat 0.
        if (!node.ActiveSelf()) continue;
        auto& figure = node.Need<SkeletonGraphic>("Spine");
        CommonUtils::SetCatSpine(figure, CatAt(seat), true);
        figure.Play(0, "Idle_1", true);
    }
}
