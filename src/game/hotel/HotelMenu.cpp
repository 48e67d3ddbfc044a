/*
 * Runs the hotel's main screen: it starts and stops the facade, sounds and skins as the menu comes
 * and goes, shows the street's income and decides what asks for the player's attention.
 * CheckOtherPanel is the centre of that: arrival, return, a new day, a story's end and the end of
 * a level-up all lead there, and it goes from an owed lesson over buttons and stories to the entry
 * queue. Stories send their wishes to StoryReceveMsg. shownIncome holds the amount on the bubble,
 * and ShowIncome compares against it to see what has changed.
 */
#include "game/hotel/HotelMenu.h"

#include <unordered_map>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/LevelTickets.h"
#include "game/collect/mopup/MopUpPlayerData.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/guests/CustomManager.h"
#include "game/guests/CustomerQueueManager.h"
#include "game/guild/GuildPlayerData.h"
#include "game/hotel/HotelFacade.h"
#include "game/mail/MailPlayerData.h"
#include "game/messages/EntryQueue.h"
#include "game/messages/MessageManager.h"
#include "game/rank/RankPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "game/store/QuickStoreMenus.h"
#include "game/store/StorePlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr float untilReminders = 0.5f;
constexpr std::int64_t day = 24 * 3600;
constexpr int muchIncome = 500;             // the bubble looks richer above it

// For whoever stays away: after a day, and after two.
void ScheduleReminders() {
    // The second reminder is requested from the callback of the first, so the two requests go out
    // one after the other. A kind that is already there is not requested again.
    MobPushSDKManager& reminders = GameSDKManager::GetInstance().mobPushSDKManager;
    const auto remind = [&reminders](MobPushEnum kind, const char* content, std::int64_t delay, MobPushSDKManager::Call then) {
        if (!reminders.CheckMobPushType(kind)) reminders.ReqCreatePost({kind, "澜岫物语", content, delay, true}, std::move(then));
    };
    remind(MobPushEnum::HourType_24, "旅馆里已经堆满了小鱼干，快来领取哦！", day,
           [remind](const std::string&) { remind(MobPushEnum::HourType_48, "猫猫一直在旅馆里等你回来哦~", 2 * day, nullptr); });
}

CustomManager& Guests() { return Manager<CustomManager>(); }
void GoToLesson() {
    CollectGamePlayerData::isTutorialCollectGrid = true;
    LevelTickets::GoToLevel();
}
// Picks the plain or the rich variant of an animation: 500 still gives "Idle_1", 501 gives
// "Idle_2".
std::string Rich(const char* animation, int income) { return animation + std::string(income > muchIncome ? "2" : "1"); }
}  // namespace

void Indoor_Manager::SetUI() { PushUIPanel("HotelMenu", {}); }

void HotelMenu::InitData() {
    // Made first, since the listeners below use it.
    hotelButtonAndMsg = std::make_unique<HotelButtonAndMsg>(*this);
    Object().Need<HotelFacade>().InitData();
    Data<HotelLevelPlayerData>().SkinChange.Add(this, [this] { WearSkins(); });
    Data<MailPlayerData>().OnSortSuccess.Add(this, [this] { hotelButtonAndMsg->RefreshMailBtnState(); });
    // Behind another menu nothing is played; DoOnResuming chooses the sound anew.
    QEventSystem::GetInstance().Register(ClientMessageConst::DayNightStateChanged, this, [this](int, const Json&) {
        if (InFront()) PlayHotelSound();
    });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_scene_night});
    Need<Button>("BG/Street/Button").OnClick(this, [] { Guests().ReciveAllMoney(); });
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryEnd, this, [this](int, const Json&) {
        // A story can end while another panel lies on top. The check then waits for the return to
        // this menu.
        if (InFront() && SceneManager::GetInstance().GetCurrentSceneManager()->IsTopUIBase(Name_UI)) CheckOtherPanel();
    });
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryUpdate, this, [this](int, const Json& message) { StoryReceveMsg(message["msgData"].str()); });
}

void HotelMenu::DoOnEntering(const Args&) {
    // Bound to this showing of the menu, like the other delayed calls here.
    TimeUtils::GetInstance().AddOnceInterval(Showing(), ScheduleReminders, untilReminders);
    Object().Need<HotelFacade>().DoOnEntering();
    WearSkins();
    InitRedData();
    ShowTurnover();
    // Set directly and not through ShowIncome, so money that is already there appears without
    // coins or a change of animation.
    shownIncome = Guests().Income();
    ShowAmount();
    Need<SkeletonGraphic>("BG/Street/Button/Skg").Play(0, Rich("Idle_", shownIncome), true);
    Need<CustomerQueueManager>("BG/Street/LineQueueView").Enabled();
    PlayHotelSound();
}
void HotelMenu::DoAfterEntering() {
    UIBase::DoAfterEntering();
    // Comes after the base class has finished entering, because the check can push panels or leave
    // for a level.
    CheckOtherPanel();
}
void HotelMenu::DoOnPausing(UIBase* pausedBy) {
    UIBase::DoOnPausing(pausedBy);
    // This ends a running level-up at once, so its final CheckOtherPanel does not come;
    // DoOnResuming makes up for it.
    Object().Need<HotelFacade>().DoOnPausing();
    Object().Need<FMODSoundPlayer>().StopAllSound();
}
void HotelMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    Object().Need<HotelFacade>().DoOnResuming();
    WearSkins();
    ShowTurnover();
    PlayHotelSound();
    // Last, as it may lead away from the screen that the lines above have just brought up to date.
    CheckOtherPanel();
}

// A new day brings what an arrival brings.
void HotelMenu::DoOnNewData() {
    ShowTurnover();
    // During a level-up the check is left to HotelFacade::AfterHotelLvUp.
    if (InFront() && !Object().Need<HotelFacade>().IsLevellingUp()) CheckOtherPanel();  // it comes at the end
}

// What the month has earned so far.
void HotelMenu::ShowTurnover() {
    // The answer may come late; Showing() ties it to the time in which the text is on the screen.
    Data<RankPlayerData>().ReqMyRankData({Showing(), [this](const RankRef& own) { Need<Text>("BtnList/INFOBar/Fame/Money/Text").SetText(MyStringUtil::MoneyToText(own.grade)); }});
}

// The mailbox and the cats' house; HotelFacade wears the rest.
void HotelMenu::WearSkins() const {
    const auto& level = Data<HotelLevelPlayerData>();
    const auto& skins = Table<HotelLevelLoader>().id2outSideDic;
    // A skin that the table lacks leaves the button with its present look.
    if (const auto mailbox = skins.find(level.NowDiyMailBox()); mailbox != skins.end()) hotelButtonAndMsg->SetMailBoxBtnSkin(mailbox->second.resId);
    if (const auto dorm = skins.find(level.NowDiyDorm()); dorm != skins.end()) hotelButtonAndMsg->SetCatDormBtnSkin(dorm->second.resId);
}

void HotelMenu::PlayHotelSound() const {
    // Without level data, or without music of its own, the hotel plays the main menu's usual
    // piece.
    const auto* level = FindData<HotelLevelPlayerData>();
    const std::string music = level ? level->NowHotelBgm() : "";
    FmodSoundManager::GetInstance().ChangeBgmEvent(music.empty() ? FmodSoundPathConst::fmodEvent_hotelMainMenu : music);
    FMODSoundPlayer& sounds = Object().Need<FMODSoundPlayer>();
    if (DayNightCycleManager::NeedLight()) sounds.PlaySound(FmodSoundPathConst::fmodEvent_scene_night);
    else sounds.StopSound(FmodSoundPathConst::fmodEvent_scene_night);
}

// Brings the red dots up to date on arrival only; a return from another menu does not repeat it.
// The achievements may not be loaded yet, hence the test for null.
void HotelMenu::InitRedData() {
    const auto* achievements = FindData<AchievementPlayerData>();
    if (achievements && achievements->CheckAchievementComplete()) MessageManager::GetInstance().AddRedDotMessageKey(RD_7(), 0);
    Table<CollectGameLoader>().SetWeekLevelDataDic();
    Data<CollectGamePlayerData>().CheckCollectGamePageRD();
    Table<MopUpLoader>().CheckAndUnlockRefID();
    Data<AutoAdvPlayerData>().CheckRD();
    Data<GuildPlayerData>().CheckRedData();
    Data<SocialPlayerData>().Req_InvitationCountData();
    GameSDKManager::GetInstance().CheckRD_CustomSystem();
}

void HotelMenu::CheckOtherPanel() {
    // An owed lesson goes before everything else, and nothing below is done in that case.
    if (CollectGamePlayerData::OwesLesson()) return GoToLesson();  // the last game ended there
    // Rewind puts the button back to its normal size; Kill alone could leave it enlarged in the
    // middle of a beat.
    guide.Rewind();
    guide.Kill();
    hotelButtonAndMsg->CheckRefreshMsg();
    NewStoryLoader::ShowButtons("1");
    hotelButtonAndMsg->ShowOffers();
    hotelButtonAndMsg->ShowFestivals();
    Need("BtnList/GoWorldMapBtn").SetActive(NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_AdventureMap));
    auto* stories = FindManager<NewStoryManager>();
    // A branch story is tried only if the main one does not start.
    if (stories && (stories->CheckAndInitStory("1") || stories->CheckAndInitBranchStory())) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    // While a story plays, neither a pointer nor the queue may interfere. StoryEnd brings the
    // check back here.
    if (stories && stories->isPlayingStory) return;
    if (stories && stories->CheckJumpBtn("1_1")) PointAt(Need("BtnList/GoCollectBtn"));
    else if (stories && stories->CheckGoFurniture()) PointAt(Need("BtnList/LeftBar/GoFurnitureBtn"));
    // By the time the queue calls back, the menu may be gone or covered, so both are tested.
    // Otherwise everything is checked anew, as an entry may have changed what is due.
    EntryQueue::Run([menu = Ref<HotelMenu>(this)] {
        if (menu && menu->InFront()) menu->CheckOtherPanel();
    });
}

// This button, please.
void HotelMenu::PointAt(GameObject& button) {
    // guide holds one pointer at a time, so the previous button comes to rest first. A beat lasts
    // 0.7 seconds: 0.2 up, 0.1 down, 0.4 of rest.
    guide.Rewind();
    guide.Kill();
    guide = Sequence(&button).Append(Tween::Scale(button, 1.2f, 0.2f)).Append(Tween::Scale(button, 1, 0.1f)).Wait(0.4f).Loops(-1);
}

// Carries out what a running story asks for by name. A name that is not listed here does nothing.
void HotelMenu::StoryReceveMsg(const std::string& wish) {
    static const std::unordered_map<std::string, const char*> menus = {
        {"SetNickName", "SetNickNameMenu"}, {"showDailyReward", "DailyRwdMenu"}};
    if (const auto menu = menus.find(wish); menu != menus.end()) {
        SceneManager::GetInstance().PushUIPanel(menu->second, {1});
    } else if (wish == "showQuickStoreMenu") {
        if (Data<StorePlayerData>().NeedShowQuickSubcribe()) OpenQuickSubscribe(1);
    } else if (wish == "SetRoomName") {
        SceneManager::GetInstance().PushUIPanel("SetNameMenu");
    } else if (wish == "showDailyEvent") {
        const bool known = Data<DailyEventPlayerData>().HadChoosenEventToday();
        SceneManager::GetInstance().PushUIPanel(known ? UIConstant::UI_Menu_NewPaper : "DailyEventMenu");
    } else if (wish == "JumpCollect") {
        PointAt(Need("BtnList/GoCollectBtn"));
    } else if (wish == "JumpFurniture") {
        PointAt(Need("BtnList/LeftBar/GoFurnitureBtn"));
    } else if (wish == "mineSweep") {
        // The debt is noted before leaving, so CheckOtherPanel leads back to the lesson if the
        // game ends before it is settled.
        CollectGamePlayerData::OweLesson(true);
        GoToLesson();
    } else if (wish == "Custom") {
        Guests().UnLockNewPublicity(PublicityTypeEnum::Type_1);
    } else if (wish == "CheckHotel") {
        TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { CheckOtherPanel(); }, 1);
    }
}

// --- what the guests of the street have left ---

// An empty bubble is small, and holds the coin alone.
void HotelMenu::ShowAmount() {
    constexpr float empty = 0.7f;
    Need<Text>("BG/Street/Button/Text").text = shownIncome > 0 ? MyStringUtil::MoneyToText(shownIncome) : "";
    GameObject& bubble = Need("BG/Street/Button/Skg");
    // A quick second change would otherwise have two tweens pulling at the same scale.
    Tweens::Kill(bubble);
    Sequence(&bubble).Append(Tween::Scale(bubble, shownIncome > 0 ? 1 : empty, 0.2f));
}
void HotelMenu::ShowIncome() {
    // Compares the new income with the one on show. From 300 to 400 only the number changes; from
    // 300 to 600 the bubble also turns to "Idle_2"; from 600 to 0 it plays "Tap_2", then "Idle_1",
    // and coins fly for the 600. A fall that does not reach 0 sends no coins.
    const int income = Guests().Income(), before = std::exchange(shownIncome, income);
    if (income == before) return;
    ShowAmount();
    SkeletonGraphic& bubble = Need<SkeletonGraphic>("BG/Street/Button/Skg");
    if (before != 0 && income == 0) {
        bubble.Play(0, Rich("Tap_", before), false);
        bubble.Queue(0, "Idle_1", true);
        DoReciveMoneyEffect(before);
        ShowTurnover();
    } else if (Rich("", before) != Rich("", income)) {
        bubble.Play(0, Rich("Idle_", income), true);
    }
}

// Seven coins fly whatever the amount. They start 0.05 seconds apart and need 0.6 each, so the
// last one lands after 0.9 seconds.
void HotelMenu::DoReciveMoneyEffect(int amount) {
    GameObject& coin = Need("BtnList/INFOBar/Money/Image");
    constexpr int coins = 7;
    for (int i = 0; i < coins; ++i) {
        GameObject& flying = ObjectPool::Instance().SpawnUnder(Object(), "/Hotel", "FlyingCoin");
        flying.SetWorldPosition(Need("BG/Street/Button").WorldPosition());
        flying.SetLocalScale(0);
        // The coins live under the menu's root, so the purse's place is converted into the root's
        // own space.
        const Vec2 purse = Object().ToWorld().Inverse()(coin.WorldPosition());
        // Gives heights of 60, 100 and 140 in turn, so the coins do not follow one line.
        const float bow = 60.0f + 40.0f * static_cast<float>(i % 3);
        Sequence(UseOf(flying)).Wait(0.05f * static_cast<float>(i)).Append(Tween::Scale(flying, 1, 0.1f)).Append(Tween::Jump(flying, purse, bow, 1, 0.5f).With(Ease::InCubic)).OnComplete([&flying, &coin] {
            ObjectPool::Instance().Unspawn(&flying);
            // The next coin lands after 0.05 seconds but the bounce takes 0.15, so each landing
            // starts it afresh.
            Tweens::Kill(coin);
            Sequence(&coin).Append(Tween::Scale(coin, {1.3f, 0.9f}, 0.05f)).Append(Tween::Scale(coin, 1, 0.1f));
        });
    }
    GameObject& gain = ObjectPool::Instance().SpawnUnder(Need("BG/Street/Button/EffectSpawn"), "/Hotel", "StreetGain");
    gain.Need<Text>("Text").text = "+" + std::to_string(amount);
    // A pooled text comes back as its last use left it, faded out and 60 higher, so alpha and
    // place are reset.
    gain.Need<CanvasGroup>().alpha = 1;
    gain.SetAnchoredPosition({0, 0});
    Sequence(UseOf(gain)).Append(Tween::MoveY(gain, 60, 0.6f).With(Ease::OutCubic)).Insert(0.5f, Tween::Alpha(gain.Need<CanvasGroup>(), 0, 0.2f))
        .OnComplete([&gain] { ObjectPool::Instance().Unspawn(&gain); });
}
