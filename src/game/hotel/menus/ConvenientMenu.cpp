/*
 * Slides a panel in from the left that shows the hotel's level, its name and the player's ID, and
 * offers shortcuts to other screens. The shared base fills those texts, hides buttons whose menu
 * doesn't exist or is still locked, and plays the slide in and out. ConvenientMenu adds a count of
 * open shortcuts, which reads the visibility the base has just set, so the base's entering step
 * must run first. NewConvenientMenu compares five places with a saved list of those already seen
 * open, lights up the new ones and records them at once.
 */
#include "game/hotel/menus/ConvenientMenu.h"

#include <algorithm>
#include <array>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPictures.h"
#include "game/story/NewStoryLoader.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/MenuButton.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
// Seconds that one animation frame lasts; durations written as n * frame are counted in frames.
constexpr float frame = 1 / CommonAnimation::frameRate;
constexpr float hidden = -515;               // the panel's place, left of the screen

struct Area {
    const char* menu;
    float shine;                             // how far the light runs over its picture
};
// A place's position here is its identity: it picks the button, Btn_0 to Btn_4, and is the number
// written to the save. A new place put in the middle would make numbers saved earlier point at
// other places.
constexpr std::array<Area, 5> areas = {{{UIConstant::UI_Menu_Garden, 0.1f}, {UIConstant::UI_Menu_Guild, -0.3f}, {UIConstant::UI_Menu_Farm, -0.5f},
                                        {"EggSpawnMenu", -0.3f}, {"KitchenMenu", 0.3f}}};
// Under this key lie the numbers of the places seen open, joined by underscores, such as 0_2_4.
constexpr const char* seenAreas = "SaveLocal_NewConvenientMenu";
}  // namespace

// Runs on new data too: DoOnNewData calls it virtually, so a derived panel repeats its whole
// entering step and must bear that.
void ConvenientPanel::DoOnEntering(const Args&) {
    const auto tell = [this](const char* node, const std::string& text) { Need<Text>("Content/Info/" + std::string(node)).text = text; };
    for (MenuButton* function : Object().GetInChildren<MenuButton>())
        function->SetActive(SceneManager::HasMenu(function->menu) && NewStoryLoader::CheckIsFuncUnlockWithKey(function->menu));
    tell("HotelLV/LV", std::to_string(Data<HotelLevelPlayerData>().currentLevel));
    tell("HotelName", Data<RoomsData>().HotelName + "旅馆");
    tell("UserID", "ID " + Data<GamePlayerData>().GetPlayerId_ShortServerName());
}

void ConvenientPanel::DoEnteringAnimation(std::function<void()> onComplete) {
    GameObject &panel = Need("Content"), &arrow = Need("Content/Arrow/Icon");
    CanvasGroup& look = panel.GetOrAdd<CanvasGroup>();
    // Start values are set by hand, because an earlier exit leaves the panel hidden and an earlier
    // entry leaves the arrow mirrored at -1.
    panel.SetAnchoredPosition({hidden, 0});
    look.alpha = 0;
    arrow.SetLocalScale(1);
    // The slide takes four frames and the panel is opaque after the first; the arrow then turns
    // over in one more, so onComplete follows after five.
    Sequence(Showing()).Append(Tween::MoveX(panel, 0, 4 * frame).With(Ease::OutCubic)).Join(Tween::Alpha(look, 1, frame)).Append(Tween::ScaleX(arrow, -1, frame))
        .AppendCall(std::move(onComplete));
}
void ConvenientPanel::DoExitAnim(std::function<void()> onComplete) {
    GameObject& panel = Need("Content");
    // The fade starts one frame late and lasts two, so it ends together with the three-frame move.
    Sequence(Showing()).Append(Tween::MoveX(panel, hidden, 3 * frame)).Insert(frame, Tween::Alpha(panel.GetOrAdd<CanvasGroup>(), 0, 2 * frame).With(Ease::InExpo))
        .AppendCall(std::move(onComplete));
}

// --- the sixteen ---

void ConvenientMenu::InitData() {
    OnTap("Content/Funcs/Forum", [] { SDKManager::GetInstance().Forum(); });
    OnTap("Content/Funcs/Service", [] { GameSDKManager::OpenCustomerSystem(); });
    OnTap("Content/Funcs/Setting", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Fame, {true}); });
}

// How many are open; the others keep their places.
void ConvenientMenu::ShowCount() const {
    // A child with a Button is a shortcut and counts; one without is a filler that takes the place
    // of a hidden shortcut.
    GameObject& grid = Need("Content/Funcs");
    int all = 0, open = 0;
    std::vector<GameObject*> empty;
    for (GameObject* place : grid.Children()) {
        if (!place->Get<Button>()) empty.push_back(place);
        else open += place->ActiveSelf(), ++all;
    }
    // With 11 of 16 open the text reads 11/16 and five fillers are wanted. Clones are made just
    // for the shortfall and stay in the grid, where the next call finds them again.
    Need<Text>("Content/UnLockCount/Count").text = std::to_string(open) + "/" + std::to_string(all);
    while (static_cast<int>(empty.size()) < all - open) empty.push_back(&GameObject::Clone(Need("Content/Empty"), &grid));
    // Runs over all fillers and not just the needed ones, so that spares from a time when fewer
    // shortcuts were open get hidden.
    for (int i = 0; i < static_cast<int>(empty.size()); ++i) empty[i]->SetActive(i < all - open);
}

void ConvenientMenu::DoOnEntering(const Args& args) {
    ConvenientPanel::DoOnEntering(args);
    ShowCount();
    SetWaiterInfo();
    auto* time = FindData<TimePlayerData>();
    // The days come by request, so the text keeps its old value until the reply. The callback
    // reads the number from the player data, not from the reply it is handed.
    time->ReqTotalDays(Showing(), [this, time](const Json&) { Need<Text>("Content/DayCount/Day").text = std::to_string(time->totalDays); });
}

// What the story has just opened pops up, once.
void ConvenientMenu::DoAfterEntering() {
    for (GameObject* function : Need("Content/Funcs").Children()) {
        const MenuButton* opens = function->Get<MenuButton>();
        if (!opens || !NewStoryLoader::CheckNewUnlockedFuncWithPanel(opens->menu)) continue;
        // The mark goes before the animation starts, so leaving midway doesn't bring the pop back
        // at the next entry.
        NewStoryLoader::RemoveNewUnlockedFuncWithPanel(opens->menu);
        // From nothing the button waits three frames, overshoots to 1.1, dips to 0.95 and settles
        // at 1, eleven frames in all.
        function->SetLocalScale(0);
        Sequence(Showing()).Wait(3 * frame).Append(Tween::Scale(*function, 1.1f, 3 * frame)).Append(Tween::Scale(*function, 0.95f, 3 * frame)).Append(Tween::Scale(*function, 1, 2 * frame));
    }
    UIBase::DoAfterEntering();
}

void ConvenientMenu::SetWaiterInfo() const {
    std::vector<int> cats;
    // The map leads from cat to room, so the hall's cats are found by walking through it; its
    // order decides who gets which place.
    for (const auto& [cat, room] : Data<PlayerCatsData>().GetRoomIdByCat)
        if (room == "1_1") cats.push_back(cat);
    const std::vector<GameObject*> places = Need("Content/Cats").Children();
    // Cats beyond the number of places are left out, and places beyond the number of cats have
    // their head switched off.
    for (std::size_t i = 0; i < places.size(); ++i) {
        GameObject& head = places[i]->Need("Head");
        head.SetActive(i < cats.size());
        if (i < cats.size()) CommonUtils::SetSprite(head, ItemPictures::GetCatFaceByCatId(std::to_string(cats[i])));
    }
}

// --- the places ---

void NewConvenientMenu::InitData() {
    for (int i = 0; i < static_cast<int>(areas.size()); ++i)
        Need<Button>("Content/Detail/BtnList/Btn_" + std::to_string(i)).OnClick(this, [this, i] { OnClickDetailBtn(i); });
    Need("Content/FuncBtnList/Btn_0").SetActive(!GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel));
    OnTap("Content/FuncBtnList/Btn_0", [] { SDKManager::GetInstance().Forum(); });
}

void NewConvenientMenu::DoOnEntering(const Args& args) {
    ConvenientPanel::DoOnEntering(args);
    // Must be read before CheckBtnState, which would otherwise take every open place for a new
    // one. With nothing saved yet the list starts empty.
    const std::string seen = PlayerPrefabsUtil::GetPlayerData(seenAreas);
    saveLocalDataList = seen.empty() ? std::vector<int>() : MyStringUtil::SplitString2Int(seen, '_');
    CheckBtnState();
}
// A place may have opened while another screen lay on top. The list in memory will do here, as
// CheckBtnState extends it together with the save.
void NewConvenientMenu::DoOnResuming() {
    ConvenientPanel::DoOnResuming();
    CheckBtnState();
}

void NewConvenientMenu::CheckBtnState() {
    for (int i = 0; i < static_cast<int>(areas.size()); ++i) {
        GameObject& button = Need("Content/Detail/BtnList/Btn_" + std::to_string(i));
        // Three cases: a locked place shows Icon_2, an open one already seen shows Icon_1, and a
        // newly opened one has both active, since they fade into each other.
        const bool isOpen = NewStoryLoader::CheckIsFuncUnlockWithKey(areas[i].menu);
        const bool isNew = isOpen && std::find(saveLocalDataList.begin(), saveLocalDataList.end(), i) == saveLocalDataList.end();
        button.Need("Icon_1").SetActive(isOpen);
        button.Need("Icon_2").SetActive(!isOpen || isNew);
        if (!isNew) continue;
        // List and save learn of the place before the light runs, so neither a resume during the
        // animation nor a broken-off one lights it again. The saved text is read anew and
        // extended: 0_2 becomes 0_2_4.
        saveLocalDataList.push_back(i);
        const std::string seen = PlayerPrefabsUtil::GetPlayerData(seenAreas);
        PlayerPrefabsUtil::SavePlayerData(seenAreas, (seen.empty() ? "" : seen + "_") + std::to_string(i));
        DoUnlockNewDetailAni(button, areas[i].shine);
    }
}

// Two bands of light run over the locked picture, and it gives way to the other.
void NewConvenientMenu::DoUnlockNewDetailAni(GameObject& button, float to) {
    GameObject &open = button.Need("Icon_1"), &locked = button.Need("Icon_2");
    CanvasGroup &comes = open.Need<CanvasGroup>(), &goes = locked.Need<CanvasGroup>();
    Image& picture = locked.Need<Image>("Frame/Picture");
    // The open picture is active already, so it has to start invisible or it would show through
    // during the sweeps.
    comes.alpha = 0;
    goes.alpha = 1;
    picture.material = Material("Unlit/UnlitShiny");
    picture.material.Set("_Alpha", 0.65f);
    // Each sweep drives _Percent from -1 to the place's own end value; the second takes twelve
    // frames against five and so runs slower.
    const auto sweep = [&picture, to](float frames) {
        return Tween::Value(&picture, -1, to, frames * frame, [&picture](float percent) { picture.material.Set("_Percent", percent); });
    };
    Sequence(Showing()).Append(sweep(5)).Append(sweep(12)).AppendCall([&picture] { picture.material = Material(); }).Append(Tween::Alpha(comes, 1, 0.4f))
        .Join(Tween::Alpha(goes, 0, 0.4f)).AppendCall([&locked, &goes, work = Work()] {
            // Alpha goes back to 1 after the object is off: the other way round the locked picture
            // would flash up, and without it the picture would stay invisible when next shown.
            locked.SetActive(false);
            goes.alpha = 1;
        });
}

void NewConvenientMenu::OnClickDetailBtn(int index) {
    const char* menu = areas.at(index).menu;
    if (!NewStoryLoader::CheckIsFuncUnlockWithKey(menu)) {
        GameObject& lock = Need("Content/Detail/BtnList/Btn_" + std::to_string(index) + "/Icon_2/Lock");
        // A tap may come while the lock is still swinging from the last one, so the turn starts
        // from zero.
        lock.SetRotation(0);
        // The lock grows to 1.6 while turning to -30, swings through 25, -15 and 10, and shrinks
        // back as it comes to rest, 0.8 seconds in all.
        Sequence(UseOf(lock)).Append(Tween::Scale(lock, 1.6f, 0.2f)).Join(Tween::Rotate(lock, -30, 0.2f)).Append(Tween::Rotate(lock, 25, 0.2f))
            .Append(Tween::Rotate(lock, -15, 0.15f)).Append(Tween::Rotate(lock, 10, 0.15f)).Append(Tween::Rotate(lock, 0, 0.1f)).Join(Tween::Scale(lock, 1, 0.1f));
        if (SceneManager::HasMenu(menu)) return SceneManager::ShowCommonLineTip("该区域未解锁!");  // else opening it says that it comes later
    }
    if (index == 0) SceneManager::GetInstance().PopUntilPanel(menu, false);  // the garden stands behind its own screens
    SceneManager::GetInstance().PushUIPanel(menu, index == 0 ? Args{0} : Args{});
}
