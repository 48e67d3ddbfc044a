// The cat of the house on show. It does what it is told, one thing after the other: eats, drinks, cleans up after itself, goes where a trip
// leads. Its steps and its rest show how it feels.
#pragma once
#include <deque>

#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/GardenCat.h"

class CathouseCat : public GardenCat {
public:
    enum class CommandType { none = 0, eat, drink, shit, tripArrive, tripPhotoAction, npc };
    enum class CommandState { none = 0, walk, waitAni, preGo };
    using TripAction = CatHouseLoader::CatTripAction;
    static constexpr float NpcGoTime = 3;          // seconds that a passer-by walks
    CathouseCat(Garden& garden, int id, GardenCell cell, bool isNpc = false) : GardenCat(garden, id, cell), isNpc(isNpc) {}
    const bool isNpc;                              // met on a trip

    void Show(bool show) override;
    void Update(float seconds) override;
    void PlayAni(AniType kind) override;
    void LetGo(bool wasCarried) override;
    void Sleep() override;
    void SetAsleep(bool asleep);
    bool IsBusy() const override { return HasCommand() || DressPerform(); }

    void AddCommand(Vec2 aimPos, CommandType type);  // one of each kind at a time
    void RestartCommand();                         // walks on, after it was held
    void SetNullCommand();
    bool Awaits(CommandType type) const;           // it does that, or will
    bool HasCommand() const { return commandState_ != CommandState::none; }
    CommandState NowCommandState() const { return commandState_; }
    CommandType NowCommandType() const { return commandList_.empty() ? CommandType::none : commandList_.front().type; }
    float NowCmdProgress() const { return HasCommand() && commandState_ != CommandState::preGo ? Passed() : 0; }  // of its way, then of what it does
    bool DressPerform() const { return performStep_ != PerformStep::none; }
    void StartDressPerform();                      // shows its new clothes

    // --- on a trip ---
    void SetTripAction(const TripAction* action, bool force);  // null: nothing special
    const TripAction* NowTripAction() const { return tripAction_; }
    std::pair<std::string, float> Pose() const;    // for a photo: what it does, and since how many seconds
    int NowTripPhotoId() const;                    // that could be taken now; 0: none
    void TapOnTrip();

private:
    enum class PerformStep { none, start, jump, run };
    struct CatCommand {
        Vec2 aimPos;
        CommandType type{};
    };
    CatHouseData* House() const;
    bool IsPerson() const { return !CatsInfoLoader::IsCat(id); }
    void Voice(const std::string& path, bool on) const;
    void HushVoices() const;
    void Loop(const std::string& animation) override;  // its voice belongs to what it does
    float LoopFor(const char* animation, int times);  // seconds
    void StartCommand();
    void Run();
    void UpdateCommand(float seconds);
    void Arrive();
    float OnCommandArrive();                       // seconds that it takes there
    float StartEat(CHactionType kind, const char* animation, const char* sound, const char* voice);
    void EndCommand();
    void NextTripStep(std::size_t step);
    void UpdatePerform(float seconds);
    void RunAround();
    void CheckDressNew() const;

    std::deque<CatCommand> commandList_;
    CommandState commandState_ = CommandState::none;
    PerformStep performStep_ = PerformStep::none;
    float runTime_ = 0;                            // of the present leg of its show
    const TripAction* tripAction_ = nullptr;
    std::size_t tripStep_ = 0;
};
