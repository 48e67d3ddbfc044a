/*
 * Shows the cats that work in the shop room, compares them with the attribute that today's
 * customers ask for, and lets the player change them. Everything drawn comes from RoomCats and
 * Today, so a change is written to the data first and RefreshView then redraws the seats, the
 * values and the tip rate. onShowTPM remembers the rate last shown; the difference from it drives
 * the small rise or fall beside the number. The choice to show values is saved and read back on
 * entering.
 */
#include "game/hotel/menus/CatArrangeMenu.h"

#include <algorithm>
#include <array>
#include <cstdio>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "engine/Random.h"
#include "engine/RichText.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int building = 1, seats = PlayerCatsData::RoomSize;
constexpr const char *workRoom = "1_1", *showKey = "needShowProperty";
constexpr float Frames(float count) { return count / CommonAnimation::frameRate; }

const CustomerMix& Today() { return Data<DailyEventPlayerData>().today; }

// Where they stand, by how many there are.
Vec2 GetPos(int seat, int count) {
    static constexpr std::array<std::array<Vec2, seats>, seats> places = {{{{{-8, -10}}},
                                                                           {{{-66, -19}, {71, -19}}},
                                                                           {{{-112, -19}, {-9, -6}, {97, -19}}},
                                                                           {{{-147, -27}, {-56, -5}, {65, -5}, {156, -27}}},
                                                                           {{{-180, -25}, {-95, -2}, {-7, 6}, {90, -2}, {176, -26}}}}};
    // Row count - 1 belongs to count cats: seat 1 of 3 is at (-9, -6). at() throws for a count of
    // 0 or above five, so callers must keep within 1 to 5.
    return places.at(count - 1).at(seat);
}
// Attribute 4 takes icon 1 and the others are shifted by two, so 0 gives icon 2 and 3 gives icon
// 5.
SpritePtr IconOf(int attribute) { return Pictures::Find("PickCat_UI/icon_" + std::to_string(attribute == 4 ? 1 : attribute + 2)); }
std::string TipText(float value) {
    char text[16];
    std::snprintf(text, sizeof text, "%.1f", static_cast<double>(value));
    return text;
}
std::string At(const char* list, int index) { return std::string(list) + std::to_string(index); }
}  // namespace

const std::vector<int>& CatArrangeMenu::RoomCats() const {
    // The result is a reference, either to the room's own list or to this empty one. Whoever moves
    // cats while reading it needs a copy, as OnChooseCats makes.
    static const std::vector<int> nobody;
    const std::vector<int>* cats = Data<RoomsData>().GetCatInRoom(workRoom);
    return cats ? *cats : nobody;
}

void CatArrangeMenu::InitData() {
    // The tip's resting height is read before any animation moves it; RefreshView_DataTip starts
    // from this value each time, so repeated changes don't make it drift.
    posY_DeltaTip = Need("Board/DeltaTip").AnchoredPosition().y;
    Need<Button>("Board/ShowHideValue").OnClick(this, [this] { ChangePropertyShowSate(); });
    for (int seat = 0; seat < seats; ++seat) Need<Button>(At("Board/Seats/Seat", seat)).OnClick(this, [this, seat] { OpenChooseACatMenu(seat); });
}
void CatArrangeMenu::DoOnEntering(const Args& args) {
    if (!args.empty()) RefreshRoomCat = Arg<OwnedCall<>>(args, 0).value_or(nullptr);
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_CatArrangeMenu);
    // Values are shown by default, both when nothing has been saved and when the key is absent.
    needShowProperty = !saved || (*saved)[showKey].i32(1) != 0;
    RefreshView(false);
    FlipIn();
}
void CatArrangeMenu::FlipIn() {
    for (int seat = 0; seat < seats; ++seat) {
        GameObject& cell = Need(At("Board/Seats/Seat", seat));
        // Each cell begins with no width and opens in 7 frames, swinging past its full width and
        // back. Seat 0 starts at frame 8 and seat 4 at frame 16, so the row turns over from the
        // first seat to the last and is done at frame 23.
        cell.SetLocalScale({0, 1});
        Sequence flip(Showing());
        flip.Wait(Frames(8 + 2 * static_cast<float>(seat))).AppendCall([] { FMODSoundPlayer::JustPlayOneShot("event:/Common/common_itemBG_overturn"); });
        for (const auto& [width, frames] : {std::pair(1.2f, 2.0f), std::pair(0.9f, 2.0f), std::pair(1.05f, 2.0f), std::pair(1.0f, 1.0f)})
            flip.Append(Tween::ScaleX(cell, width, Frames(frames)));
    }
}

// --- what it shows ---

void CatArrangeMenu::RefreshView(bool withChange) {
    const std::vector<int>& cats = RoomCats();
    // Seats beyond the end of the list get 0, which ShowCat draws as empty.
    for (int seat = 0; seat < seats; ++seat) ShowCat(seat, static_cast<std::size_t>(seat) < cats.size() ? cats[seat] : 0);
    const int attribute = Today().selectAtk;
    Need<Text>("Board/CustomInfo/Value").SetText(std::to_string(Today().selectAtkVal));
    Need<Text>("Board/CustomInfo/Property").SetText(MyStringUtil::GetAtkNameByAtkIndex(attribute));
    Need<Image>("Board/CustomInfo/Icon").SetSprite(IconOf(attribute));
    RefreshView_Propety();
    RefreshView_DataTip(withChange);
}

void CatArrangeMenu::ShowCat(int seat, int catId) {
    GameObject &cell = Need(At("Board/Seats/Seat", seat)), &stand = Need(At("Board/Cats/Cat", seat));
    const CatInfo_BaseInfo* cat = catId ? Table<CatsInfoLoader>().GetBaseInfo(catId) : nullptr;
    const bool rare = cat && cat->level >= CommonLevel::R;
    cell.Need("BG/BG_0").SetActive(!cat);
    cell.Need("BG/BG_N").SetActive(cat && !rare);
    cell.Need("BG/BG_S").SetActive(rare);
    cell.Need("Info").SetActive(cat);
    stand.SetActive(cat);
    MyButton& button = cell.Need<MyButton>();
    // Cleared before the early return, or an emptied seat would still open the page of the cat
    // that sat there.
    button.onLongClick.Clear();
    if (!cat) return;
    button.onLongClick.Set(this, [this, catId] { OpenCatPage(catId); });
    CommonUtils::SetSprite(cell.Need<Image>("Info/Icon"), ResType::Cat_Face, cat->resID);
    CommonUtils::SetSprite(cell.Need<Image>("Info/Rare"), ResType::Level_Left, static_cast<int>(cat->level));
    cell.Need<Text>("Info/Name").SetText(cat->name);

    const int count = static_cast<int>(RoomCats().size());
    stand.SetLocalPosition(GetPos(seat, std::min(count, seats)));
    SkeletonGraphic& figure = stand.Need<SkeletonGraphic>("Figure");
    // With five cats the limit is (5 + 1) / 2 = 3, so seats 3 and 4 are flipped; with four it is
    // 2, so seats 2 and 3 are. A single cat isn't flipped.
    figure.startFlip = seat >= (count + 1) / 2;    // they look towards the middle
    CommonUtils::SetCatSpine(figure, catId, true);
    figure.Play(0, "Idle_2", true);
    TimeUtils::GetInstance().AddOnceInterval(UseOf(figure.Object()), [&figure] { figure.Play(0, "Idle_1", true); }, Random::Range(1.0f, 2.0f));
    stand.Need<Button>("Figure").OnClick(this, [this, catId] { OpenCatPage(catId); });
}

void CatArrangeMenu::RefreshView_Propety() {
    Need("Board/ShowHideValue/BG_Show").SetActive(needShowProperty);
    Need("Board/ShowHideValue/BG_Hide").SetActive(!needShowProperty);
    for (int seat = 0; seat < std::min(static_cast<int>(RoomCats().size()), seats); ++seat) {
        GameObject& info = Need(At("Board/Cats/Cat", seat) + "/Info");
        info.SetActive(needShowProperty);
        // The fraction is cut off before the comparison, so the number shown and the verdict
        // agree: 79.9 appears as 79 and misses a demand of 80.
        const int value = static_cast<int>(Table<CatsInfoLoader>().GetAtkVal(RoomCats()[seat], Today().selectAtk));
        const bool enough = value >= Today().selectAtkVal;
        info.Need<Image>("Icon").SetSprite(IconOf(Today().selectAtk));
        info.Need("BG_Up").SetActive(enough);
        info.Need("BG_Dw").SetActive(!enough);
        info.Need<Text>(enough ? "BG_Up/Value" : "BG_Dw/Value").SetText(std::to_string(value));
    }
}
void CatArrangeMenu::ChangePropertyShowSate() {
    needShowProperty = !needShowProperty;
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_CatArrangeMenu, Json::object({{showKey, needShowProperty ? 1 : 0}}).dump());
    RefreshView_Propety();
}

void CatArrangeMenu::RefreshView_DataTip(bool withChange) {
    constexpr float counts = Frames(18), fades = Frames(5), rise = 30;
    const auto& shop = Manager<ShoppingManager>();
    const bool full = shop.IsTipFull();
    GameObject& delta = Need("Board/DeltaTip");
    CanvasGroup& group = delta.Need<CanvasGroup>();
    Tweens::Kill(delta, true);
    // The change is hidden first, so the early returns below leave no old one on the screen.
    group.alpha = 0;
    Need("Board/DataTip/Tip").SetActive(!full);
    Need("Board/DataTip/Full").SetActive(full);
    // When the tips are full no rate is shown, and onShowTPM keeps its former value.
    if (full) return;
    Text& shown = Need<Text>("Board/DataTip/Tip/Value");
    // exchange stores the new rate and hands back the old one in a single step. Going from 2.5 to
    // 3.1, the number counts up over 18 frames and the tip beside it says 0.6.
    const float old = std::exchange(onShowTPM, shop.GetTipValuePM()), change = onShowTPM - old;
    if (!withChange || change == 0) return shown.SetText(TipText(onShowTPM) + " 份");
    Sequence(Showing()).Append(Tween::Value(&shown, old, onShowTPM, counts, [&shown](float value) { shown.SetText(TipText(value) + " 份"); }));
    delta.Need("Icon/Up").SetActive(change > 0);
    delta.Need("Icon/Down").SetActive(change < 0);
    delta.Need<Text>("Value").SetText(TipText(change));
    // The tip starts 30 below its place and rises while it fades in for 5 frames, stays for 18 and
    // fades out in 3.
    delta.SetAnchoredPosition({delta.AnchoredPosition().x, posY_DeltaTip - rise});
    Sequence(Showing()).Append(Tween::Alpha(group, 1, fades)).Join(Tween::MoveY(delta, posY_DeltaTip, fades).With(Ease::OutCubic)).Wait(counts).Append(Tween::Alpha(group, 0, Frames(3)));
}

// --- who works here ---

void CatArrangeMenu::OpenCatPage(int catId) {
    CatCards::OpenPage(catId, RoomCats(), Showing(), [this] {  // it may have grown there
        RefreshView_Propety();
        RefreshView_DataTip(true);
    });
}
void CatArrangeMenu::OpenChooseACatMenu(int seat) {
    // The arguments are read by position, so their order must match what the chooser expects. The
    // answer comes back through a call bound to this showing of the menu.
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat,
                                            {PickCatSrcType::MenuType_Indoor, seat, seats, 1, RoomCats(), MyStringUtil::AEValIdx2TypeStr(Today().selectAtk),
                                             OwnedCall<std::vector<int>>(Showing(), [this](const std::vector<int>& cats) { OnChooseCats(cats); })});
}

// Who leaves goes first, so that there is room.
void CatArrangeMenu::OnChooseCats(const std::vector<int>& newCats) {
    const Lock::Hold together = GameKbeManager::GetInstance().Together();  // no game that ends halfway leaves the hall empty
    const auto move = [](int catId, const char* room) {
        Data<PlayerCatsData>().CatMove(catId, room);
        Data<PlayerCatsData>().SetCatToRoom(catId, room);
    };
    const auto has = [](const std::vector<int>& cats, int catId) { return std::find(cats.begin(), cats.end(), catId) != cats.end(); };
    // A copy, because the moves below change who is in the room while the old list is still needed
    // for comparison. With {3, 5} before and {5, 7} chosen, 3 leaves, 5 isn't touched and 7 comes
    // in.
    const std::vector<int> before = RoomCats();
    onShowTPM = Manager<ShoppingManager>().GetTipValuePM();  // what follows is compared with now
    for (const int catId : before)
        if (!has(newCats, catId)) move(catId, PlayerCatsData::NoRoom);
    int best = 0;
    for (const int catId : newCats) {
        if (!catId || has(before, catId)) continue;
        move(catId, workRoom);
        Data<PlayerCatsData>().SetFlag_NewUnlock(catId, false);
        // Keeps the newcomer of the highest level; on a tie the earlier one stays, since only a
        // higher level replaces it. best remains 0 when nobody is new, and SetBubble then does
        // nothing.
        if (!best || Table<CatsInfoLoader>().GetBaseInfo(catId)->level > Table<CatsInfoLoader>().GetBaseInfo(best)->level) best = catId;
    }
    // The seats are settled before the view is drawn, as RefreshView takes the places from the
    // room's list. RefreshRoomCat then tells whoever opened the menu.
    Data<PlayerCatsData>().InitAllCatsSeatsInBuilding(building);
    RefreshView(true);
    RefreshRoomCat();
    SetBubble(best);
}

void CatArrangeMenu::SetBubble(int catId) {
    static constexpr const char* lines[] = {"努力工作赚小鱼干啦~", "想要被顾客摸摸！", "我来啦！好开心~"};
    const std::vector<int>& cats = RoomCats();
    const auto seat = std::find(cats.begin(), cats.end(), catId);
    // Without a newcomer, or if the cat isn't in the room's list after all, no bubble appears.
    if (!catId || seat == cats.end()) return;
    // One bubble is taken from the pool and used again for later changes.
    if (!bubble_) bubble_ = &ObjectPool::Instance().SpawnUnder(Need("Board/Bubble"), "/CatTalk", "BubbleBox");
    const char* const line = lines[Random::Range(0, 3)];
    CommonUtils::SetTextSize(*bubble_, line);
    bubble_->SetLocalPosition(GetPos(static_cast<int>(seat - cats.begin()), static_cast<int>(cats.size())) + Vec2{0, 60});
    // An earlier bubble may still be open or closing; its animation has to stop before the scale
    // is reset, or the two would pull at the same height.
    Tweens::Kill(*bubble_);
    bubble_->SetLocalScale({1, 0});
    Sequence(Showing()).Append(Tween::ScaleY(*bubble_, 1.15f, Frames(3))).Append(Tween::ScaleY(*bubble_, 1, Frames(1))).Wait(RichText::SecondsToRead(line)).Append(Tween::ScaleY(*bubble_, 0, Frames(1)));
}
