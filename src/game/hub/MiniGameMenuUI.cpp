/*
 * Gives the mini games their common frame: start, pause, time, sounds and the end panel. Entering
 * starts the game, which runs the derived Play as a routine. A pause does not stop that routine;
 * it makes Delta return 0, so whatever counts with Delta or Pass waits. Looping sounds and figures
 * are halted separately and kept in resting_ and frozen_ until ResumeGame.
 */
#include "game/hub/MiniGameMenuUI.h"

#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Time.h"
#include "game/hub/NewMiniGameEndMenu.h"
#include "game/hub/NewMiniGamePauseMenu.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "net/GameKbeManager.h"

namespace {
constexpr const char *sounds = "event:/Indoor/NewMiniGame/", *pauseMenu = "MiniGamePauseMenu", *endMenu = "MiniGameEndMenu";
}  // namespace

void MiniGameMenuUI::InitData() {
    Object().GetOrAdd<FMODSoundPlayer>();
    Need<NewMiniGamePauseMenu>(pauseMenu).InitData(*this);
    Need<NewMiniGameEndMenu>(endMenu).InitData(*this);
}
void MiniGameMenuUI::DoOnEntering(const Args& args) {
    trying = Arg<bool>(args, 0).value_or(true);
    GameKbeManager::GetInstance().onChanged.Add(Showing(), [this] {
        if (GameKbeManager::GetInstance().IsLost()) Need<NewMiniGamePauseMenu>(pauseMenu).Pause();
    });
    StartGame();
}
void MiniGameMenuUI::DoOnExiting() { Object().Need<FMODSoundPlayer>().StopAllSound(); }
// Also between two questions and while something is shown, when there is no button for it: then it goes on by itself.
void MiniGameMenuUI::OnFocus(bool hasFocus) {
    if (!hasFocus) {
        Need<NewMiniGamePauseMenu>(pauseMenu).Pause();
        PauseGame();
    } else if (!Need(pauseMenu).Need("MainConten").ActiveSelf()) {
        ResumeGame();
    }
}

void MiniGameMenuUI::StartGame() {
    // The old routine must end first, or two would play at once. Below, resting_ is emptied before
    // ResumeGame, which would otherwise start the loops of the abandoned game again.
    Routines::Stop(game_);
    Object().Need<FMODSoundPlayer>().StopAllSound();
    resting_.clear();
    Need(endMenu).SetActive(false);
    Need<NewMiniGamePauseMenu>(pauseMenu).ResetTryPlayState();
    ResumeGame();
    game_ = Routines::Start(Showing(), Play());
}
void MiniGameMenuUI::ReplayGame() {
    if (trying) return StartGame();
    // A paid replay starts from the reply to this request, a try at once.
    NewMiniGamePlayerData::Get().Req_CostMoneyEnterNewMiniGame(gameID, Showing(), [this, work = Work()](const Json&) { StartGame(); });
}

void MiniGameMenuUI::PauseGame() {
    // A second pause must not go on from here: the figures already stand at speed 0, and that
    // would be saved as the speed to restore.
    if (std::exchange(pausing, true)) return;
    resting_ = Object().Need<FMODSoundPlayer>().StopLoops();
    for (SkeletonGraphic* figure : Object().GetInChildren<SkeletonGraphic>()) frozen_.emplace_back(figure, std::exchange(figure->timeScale, 0.0f));
}
void MiniGameMenuUI::ResumeGame() {
    // Both lists are emptied as they are read, so a resume without a pause starts nothing twice.
    // Figures destroyed in the meantime are skipped by the check.
    pausing = false;
    for (const std::string& sound : std::exchange(resting_, {})) Object().Need<FMODSoundPlayer>().PlaySound(sound);
    for (const auto& [figure, timeScale] : std::exchange(frozen_, {}))
        if (figure) figure->timeScale = timeScale;
}
// A lost connection stops the time as well, even when pausing is not set.
float MiniGameMenuUI::Delta() const { return pausing || GameKbeManager::GetInstance().IsLost() ? 0 : Time::Delta(); }
Task<> MiniGameMenuUI::Pass(float seconds) {
    for (float left = seconds; left > 0; left -= Delta()) co_await NextFrame();
}

void MiniGameMenuUI::PopPanel(const MiniGameResult& result) {
    ShowPause(false);
    Need<NewMiniGameEndMenu>(endMenu).PopPanel(result);
}
void MiniGameMenuUI::ShowPause(bool possible) { Need<NewMiniGamePauseMenu>(pauseMenu).ShowButtonGroups(possible); }
void MiniGameMenuUI::PlaySound(const std::string& name) const {
    Object().Need<FMODSoundPlayer>().Init({sounds + name});
    Object().Need<FMODSoundPlayer>().PlaySound(sounds + name);
}
void MiniGameMenuUI::StopSound(const std::string& name) const { Object().Need<FMODSoundPlayer>().StopSound(sounds + name); }
