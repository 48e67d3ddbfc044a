/*
 * Runs a queue of errands for one figure: it walks to a spot, does something there for a counted
 * time, then takes the next. AddCommand fills the queue and StartCommand sets the route; Update
 * then drives UpdateCommand, which goes through Arrive to EndCommand, and that starts the next
 * errand or returns the figure to rest. A trip action puts a chain of steps in place of the single
 * wait. The show of new clothes has steps of its own, goes before commands in Update, and shares
 * countingTime and the route with them.
 */
#include "game/garden/world/CathouseCat.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "net/PlayerPrefabsUtil.h"

using namespace FmodSoundPathConst;

namespace {
constexpr float walking = 3, running = 6, showing_ = 10;  // cells a second
constexpr int newClothesMood = 10;
const std::vector<std::string> IdleAniGroup_trip{"Bored", "Contact_2", "Dese", "Gulu", "Idle_1", "Idle_2", "Idle_3", "Lie", "Play_2", "Rest_2", "Shake",
                                                 "Shower", "Spy", "emo_confident", "emo_happy", "emo_star"};
}  // namespace

CatHouseData* CathouseCat::House() const { return Data<CatHousePlayerData>().NowCatHouseData(); }

// --- the two that are no cats are heard ---

void CathouseCat::Voice(const std::string& path, bool on) const {
    auto& player = garden_.Object().Need<FMODSoundPlayer>();
    // For a real cat nothing happens, so callers need not ask first whom they have.
    if (IsPerson()) on ? player.PlaySound(path) : player.StopSound(path);
}
void CathouseCat::HushVoices() const {
    Voice(fmodEvent_sfx_bean_voice_walk, false);
    Voice(fmodEvent_sfx_bean_voice_run, false);
    Voice(fmodEvent_sfx_bean_voice_sleep, false);
}

// --- how it looks ---

void CathouseCat::Show(bool show) {
    // Kept before the base class runs, so that a cat with a command can take up the same animation
    // when it is shown again.
    const std::string doing = looped_;
    GardenCat::Show(show);
    if (!show) HushVoices();
    if (show && HasCommand() && !doing.empty()) Loop(doing);
}

void CathouseCat::PlayAni(AniType kind) {
    const CatHouseData* house = House();
    if (!house || !transform || kind == AniType::invite) return;
    const auto* mood = Table<CatHouseLoader>().GetMoodInfo(house->mood);
    if (kind == AniType::walk) {
        // Sickness goes before mood.
        const std::string walk = house->IsSick() ? "Walk_sad_1" : mood->ani_walk;
        Loop(walk);
        // The voice comes after Loop, which hushes walk, run and sleep voices when the animation
        // changes; the other way round it would be cut off at once.
        if (walk == "Walk") Voice(fmodEvent_sfx_bean_voice_walk, true);
        if (walk == "Run3") Voice(fmodEvent_sfx_bean_voice_run, true);
        return;
    }
    if (Data<CatHousePlayerData>().OnTrip()) return Loop(CommonUtils::GetRandomOf(IdleAniGroup_trip));
    std::vector<std::string> needs;
    // Several needs can hold together: with the litter at 0 and the bowl at 20, both "Smelly" and
    // "Hungry" may be drawn; at 21 the cat is not hungry.
    if (house->GetStateValue(CHactionType::猫砂).value_Inv <= 0) needs.push_back("Smelly");
    if (house->GetStateValue(CHactionType::饭碗).value_Cat <= 20) needs.push_back("Hungry");
    if (house->IsSick()) needs.push_back("Sick");
    const std::string rest = CommonUtils::GetRandomOf(needs, mood->RandomIdleAni());
    if (rest == "Hungry") Voice(fmodEvent_sfx_bean_voice_hungry, true);
    Loop(rest);
}
void CathouseCat::Loop(const std::string& animation) {
    // Looping the same animation again leaves its voice running.
    if (animation != looped_) HushVoices();
    GardenCat::Loop(animation);
}
float CathouseCat::LoopFor(const char* animation, int times) {
    // Without a body the time is 0, so whoever waits for it goes on at the next update.
    if (!transform) return 0;
    Loop(animation);
    return Ani()->Length(animation) * static_cast<float>(times);
}

void CathouseCat::Sleep() {
    GardenCat::Sleep();
    Voice(fmodEvent_sfx_bean_voice_sleep, true);
}
void CathouseCat::SetAsleep(bool asleep) {
    // Asking for what already holds must not stop the sounds or begin the animation anew.
    if (asleep == (state == State::sleeping)) return;
    garden_.Object().Need<FMODSoundPlayer>().StopAllSound();
    asleep ? Sleep() : ForceIdleState(0, false, true);
}

void CathouseCat::Update(float seconds) {
    // While it shows its clothes, neither commands nor the ordinary cat behaviour advance. One
    // that sleeps or was met on a trip gets no ordinary update, though it still carries out
    // commands.
    if (DressPerform()) return UpdatePerform(seconds);
    if (HasCommand()) return UpdateCommand(seconds);
    if (state != State::sleeping && !isNpc) GardenCat::Update(seconds);
}

void CathouseCat::LetGo(bool wasCarried) {
    if (wasCarried) {                              // it forgets what it was about to do
        // Asked before SetNullCommand, after which there would be no command to see.
        if (HasCommand()) garden_.Trip().RefreshTripPhotoTime();
        SetNullCommand();
    }
    if (HasCommand()) RestartCommand();
    else if (!DressPerform()) GardenCat::LetGo(wasCarried);
}

// --- commands ---

bool CathouseCat::Awaits(CommandType type) const {
    // The command being carried out stays at the front until EndCommand, so it counts too.
    return std::any_of(commandList_.begin(), commandList_.end(), [type](const CatCommand& command) { return command.type == type; });
}
void CathouseCat::AddCommand(Vec2 aimPos, CommandType type) {
    // A second one of the same kind is dropped together with its position; the first keeps its
    // own.
    if (Awaits(type)) return;
    commandList_.push_back({aimPos, type});
    // If another command is running, this one waits until EndCommand reaches it.
    if (!HasCommand()) StartCommand();
}
void CathouseCat::StartCommand() {
    // Without a body the command stays in the queue and the state stays none.
    if (!transform || commandList_.empty()) return;
    routeFromPos = TransformPos();
    routeToPos = commandList_.front().aimPos;
    posOffsetY = 0;
    SetFaceRight(routeFromPos.x < routeToPos.x);
    const float distance = (routeToPos - routeFromPos).Length();
    commandState_ = CommandState::walk;
    switch (NowCommandType()) {
        case CommandType::tripPhotoAction:         // it has noticed something
            commandState_ = CommandState::preGo;
            // It stands still for one round of this animation; UpdateCommand then sees preGo and
            // calls Run.
            SetAimTime(LoopFor("Shock_2", 1));
            return FMODSoundPlayer::JustPlayOneShot(fmodEvent_sfx_cdt_cat_notice);
        case CommandType::tripArrive: return Run();
        case CommandType::npc:
            PlayAni(AniType::walk);
            // The time is fixed whatever the distance, so the pace follows from the way.
            return SetAimTime(NpcGoTime);
        default:
            PlayAni(AniType::walk);
            // Twelve cells take 12 / 3 = 4 seconds; in Run they take 12 / 6 = 2.
            SetAimTime(distance / walking);
    }
}
void CathouseCat::Run() {
    commandState_ = CommandState::walk;
    Loop("Run3");
    Voice(fmodEvent_sfx_bean_voice_run, true);
    SetAimTime((routeToPos - routeFromPos).Length() / running);
}
void CathouseCat::RestartCommand() {
    // Route and countdown are untouched, so it goes on from where it was held; only the animation
    // is set again.
    if (commandState_ == CommandState::walk) PlayAni(AniType::walk);
}
void CathouseCat::SetNullCommand() {
    // Drops the running command and all that wait behind it. The animation is left as it is, so
    // callers here bring the cat to rest themselves.
    commandState_ = CommandState::none;
    commandList_.clear();
    tripAction_ = nullptr;
    garden_.Room().TraceFavorVfx(false);
}

void CathouseCat::UpdateCommand(float seconds) {
    // In a trip action the end of a countdown leads to the next step, not to EndCommand;
    // NextTripStep ends the action after the last one.
    if (commandState_ == CommandState::waitAni && tripAction_) {
        if ((countingTime -= seconds) <= 0) NextTripStep(tripStep_ + 1);
        return;
    }
    countingTime -= seconds;
    if (commandState_ == CommandState::walk) {
        // At the end it takes the target itself, so a long frame can't carry it past or leave it
        // short.
        MoveTo(countingTime > 0 ? routeFromPos + (routeToPos - routeFromPos) * Passed() : routeToPos);
        point = GardenCell::Nearest(realPos);
    }
    if (countingTime > 0) return;
    if (commandState_ == CommandState::preGo) Run();
    else if (commandState_ == CommandState::walk) Arrive();
    else EndCommand();
}
void CathouseCat::Arrive() {
    SetFaceRight(true);
    HushVoices();
    // Set before OnCommandArrive: a trip action without steps clears the command in there, and a
    // later assignment would revive it. A passer-by goes to none, so UpdateCommand no longer runs
    // for it and its last animation goes on.
    commandState_ = isNpc ? CommandState::none : CommandState::waitAni;
    SetAimTime(OnCommandArrive());
}
float CathouseCat::OnCommandArrive() {
    switch (NowCommandType()) {
        case CommandType::eat: return StartEat(CHactionType::饭碗, "Eat_2", fmodEvent_cd_catEat, fmodEvent_sfx_bean_voice_eat);
        case CommandType::drink: return StartEat(CHactionType::水碗, "Drink", fmodEvent_cd_catDrink, fmodEvent_sfx_bean_voice_drink);
        case CommandType::shit: {
            static constexpr const char* does[] = {"Shit_2", "Idle_3", "Run3"};  // the two others watch television, and train
            // The type is used as an index, so it must be 0, 1 or 2.
            return StartEat(CHactionType::猫砂, does[static_cast<std::size_t>(GardenData::GetCatType(id))], nullptr, nullptr);
        }
        case CommandType::tripArrive: {
            const auto place = Table<CatHouseLoader>().tripPlaceInfoDic.find(garden_.Trip().NowTripPlace());
            // An unknown place gives an empty name, and the bubble is still said.
            const std::string name = place == Table<CatHouseLoader>().tripPlaceInfoDic.end() ? "" : place->second.name;
            garden_.Room().SayBubble(Random::Range(0, 2) ? "好耶！终于到" + name + "啦！" : "呀呼~" + name + "真是舒服呀~", false);
            return LoopFor("Success", 3);
        }
        case CommandType::tripPhotoAction:
            NextTripStep(0);
            // NextTripStep has already set the time of the first step; Arrive sets the same value
            // again.
            return aimTime;
        case CommandType::npc:
            if (const auto* event = garden_.Trip().NowTripEvent()) LoopFor(event->npcAni.c_str(), 1);
            return 0;
        default: return 0;
    }
}
// Its bars show what comes before it has come.
float CathouseCat::StartEat(CHactionType kind, const char* animation, const char* sound, const char* voice) {
    if (CatHouseData* house = House()) {
        // A copy, taken before feeding changes the house: its foodId goes into the feeding, and
        // CatEats gets the old values with the event. Without a house only the voice and the
        // animation remain.
        const CatHouseData::StateValue before = house->GetStateValue(kind);
        FMODSoundPlayer::JustPlayOneShot(fmodEvent_cd_numAddUp);
        if (sound) FMODSoundPlayer::JustPlayOneShot(sound);
        garden_.Room().ShowBars(5);
        Data<CatHousePlayerData>().Interact_FeedCat(kind, false, before.foodId);
        garden_.Room().CatEats.Raise(kind, before);
    }
    if (voice) Voice(voice, true);
    return LoopFor(animation, 3);
}
void CathouseCat::EndCommand() {
    garden_.Room().TraceFavorVfx(false);
    commandState_ = CommandState::none;
    // The finished command leaves only now, so Awaits and NowCommandType knew it until its end.
    if (!commandList_.empty()) commandList_.pop_front();
    if (!commandList_.empty()) return StartCommand();
    SetNullCommand();
    garden_.BringIntoSight(*this);                 // a bowl may stand beside what a smaller screen shows
    // Commands here don't change the state, so a cat that was asleep before them lies down again.
    if (state == State::sleeping) Sleep();
    else ForceIdleState();
}

// --- trips ---

void CathouseCat::SetTripAction(const TripAction* action, bool force) {
    if (force) {
        // Must come before the assignment below, since it clears tripAction_ as well.
        SetNullCommand();
        ForceIdleState();
    }
    tripAction_ = action;
    if (action) AddCommand(garden_.Trip().Spot(action->spot), CommandType::tripPhotoAction);
}
// Its photos can be taken while it does what belongs to them.
void CathouseCat::NextTripStep(std::size_t step) {
    tripStep_ = step;
    // With two steps, 0 and 1 are played and 2 ends the action. That also drops whatever was
    // queued behind it.
    if (step < tripAction_->steps.size()) {
        const TripAction::AniWithPhoto& now = tripAction_->steps[step];
        SetFaceRight(now.faceRight);
        SetAimTime(LoopFor(now.ani.c_str(), now.times));
    } else {
        SetNullCommand();
        ForceIdleState();
        garden_.Trip().RefreshTripPhotoTime();
    }
    // Raised last, so that listeners who ask for NowTripPhotoId get the new step, or 0 after the
    // end.
    garden_.Trip().FramesChanged.Raise();
}
std::pair<std::string, float> CathouseCat::Pose() const {
    const FigureTrack* track = transform ? Ani()->Playing(0) : nullptr;
    return {looped_, track ? track->played : 0};
}
int CathouseCat::NowTripPhotoId() const {
    // No photo on the way there: only while a step is being played.
    return tripAction_ && commandState_ == CommandState::waitAni && tripStep_ < tripAction_->steps.size() ? tripAction_->steps[tripStep_].photoId : 0;
}
void CathouseCat::TapOnTrip() {
    if (HasCommand() || !transform) return;
    ForceIdleState(posOffsetY, false, false);
    SetAimTime(2);
    // Needed here because Play goes past Loop, which would otherwise hush the voices.
    HushVoices();
    Ani()->Play(0, "Shock", false);
    if (!isNpc) Ani()->Queue(0, CommonUtils::GetRandomOf(IdleAniGroup_trip), true);
}

// --- new clothes: it cheers, runs about, and is happier for a while ---

void CathouseCat::StartDressPerform() {
    performStep_ = PerformStep::start;
    // A short pause before it cheers; from here on DressPerform holds and Update leads to
    // UpdatePerform.
    SetAimTime(0.25f);
}
void CathouseCat::UpdatePerform(float seconds) {
    countingTime -= seconds;
    if (performStep_ == PerformStep::run) {
        runTime_ += seconds;
        // Five cells take half a second. The lower bound keeps the division below from dividing by
        // 0 when the target is where it stands.
        const float leg = std::max(0.01f, (routeToPos - routeFromPos).Length() / showing_);
        MoveTo(routeFromPos + (routeToPos - routeFromPos) * std::min(runTime_ / leg, 1.0f));
        point = GardenCell::Nearest(realPos);
        // countingTime covers the whole run of 3 seconds, runTime_ one leg of it. A new leg begins
        // only while time is left, so the run may end in the middle of one.
        if (countingTime > 0 && runTime_ >= leg) RunAround();
    }
    if (countingTime > 0) return;
    switch (performStep_) {
        case PerformStep::start:
            performStep_ = PerformStep::jump;
            SetAimTime(LoopFor("Success", 2));
            return garden_.Room().SayBubble("好耶！换了新衣服啦！", true);
        case PerformStep::jump:
            performStep_ = PerformStep::run;
            SetAimTime(3);
            return RunAround();
        default:
            performStep_ = PerformStep::none;
            ForceIdleState();
            return CheckDressNew();
    }
}
void CathouseCat::RunAround() {
    runTime_ = 0;
    routeFromPos = TransformPos();
    routeToPos = garden_.GetRandomCatPos(true).Point();
    posOffsetY = 0;
    SetFaceRight(routeToPos.x > routeFromPos.x);
    Loop("Run3");
}
// Once for each piece that it has never worn before; all of a show count as one.
void CathouseCat::CheckDressNew() const {
    const std::string key = "Player_Prefab_CatDressedList_" + std::to_string(id);
    std::string worn = PlayerPrefabsUtil::GetPlayerData(key);
    // Whole numbers are compared, so 7 isn't found in 17. With "3_7" kept and pieces 7 and 9 worn,
    // "3_7_9" is saved and the mood rises once by 10.
    const std::vector<std::string> known = MyStringUtil::Split(worn, '_');
    bool isNew = false;
    for (const int item : Data<PlayerCatsData>().GetCatSkin(id)) {
        if (std::find(known.begin(), known.end(), std::to_string(item)) != known.end()) continue;
        worn += "_" + std::to_string(item);
        isNew = true;
    }
    CatHouseData* house = House();
    // Without a house nothing is saved, so the pieces still count as new at the next show.
    if (!isNew || !house) return;
    house->SetMood(house->mood + newClothesMood);
    Data<CatHousePlayerData>().MoodGained.Raise(newClothesMood, false);
    Data<CatHousePlayerData>().Req_UpdateCatHouseInfo();
    PlayerPrefabsUtil::SavePlayerData(key, worn);
}
