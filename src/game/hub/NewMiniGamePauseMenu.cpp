/*
 * Lays a pause, a rules and a quit panel over a running game and passes the player's choice on to
 * it. InitData wires the buttons once and must come first, as it sets game_ and the resting places
 * of the buttons. Nearly all of them lead to SetPanel, which keeps panel and game in step: a panel
 * shown means the game is paused, none shown means it runs. Leaving a paid play goes through
 * AskQuit and Quit, a trial is left at once.
 */
#include "game/hub/NewMiniGamePauseMenu.h"

#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/hub/MiniGameMenuUI.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr const char *pausePanel = "Content", *quitMenu = "QuitMenu", *directions = "Directions", *cancleBtn = "MainConten/Content/CancleBtn", *continueBtn = "MainConten/Content/ContinueBtn";
}  // namespace

void NewMiniGamePauseMenu::InitData(MiniGameMenuUI& game) {
    game_ = &game;
    // Taken before DoShowBtnAni first moves the buttons, so that they have a fixed place to return
    // to.
    cancleBtnStartPos = Need(cancleBtn).AnchoredPosition().x;
    continueBtnStartPos = Need(continueBtn).AnchoredPosition().x;
    if (const NewMiniGameCommonData* data = NewMiniGameLoader::Get().GetGame(game.gameID)) {
        Need<Text>("MainConten/Directions/Board/Title/Text").SetText(data->gameName);
        Need<Text>("MainConten/Directions/Board/Text").SetText(data->directions);
        Need<Image>("MainConten/Directions/Board/Picture").SetSprite(ResManager::GetSprite(ResType::NewMiniGameSelectBG, data->iconIndex));
    }
    Need<Button>("PauseBtn").OnClick(this, [this] { Pause(); });  // at once: the game runs
    Need<Button>("DirectionsBtn").OnClick(this, [this] { SetPanel(directions); });
    Need<Button>("MainConten/Directions").OnClick(this, [this] { SetPanel(nullptr); });
    const auto onTap = [&](const char* button, std::function<void()> action) { game.OnTap(Name() + "/" + button, std::move(action)); };
    onTap(continueBtn, [this] { SetPanel(nullptr); });
    onTap(cancleBtn, [this] {
        // A trial has cost nothing, so there is no play to lose and no question to ask.
        if (game_->trying) game_->ExitGame();
        else AskQuit();
    });
    onTap("MainConten/QuitMenu/Board/DoneBtn", [this] { Quit(); });
    onTap("MainConten/QuitMenu/Board/CancleBtn", [this] { Pause(); });
}

void NewMiniGamePauseMenu::ResetTryPlayState() {
    Need("TryPlayHint").SetActive(game_->trying);
    Need("MainConten").SetActive(false);
}
void NewMiniGamePauseMenu::ShowButtonGroups(bool shown) {
    for (const char* button : {"PauseBtn", "DirectionsBtn"}) Need(button).SetActive(shown);
}

void NewMiniGamePauseMenu::SetPanel(const char* panel) {
    Need("MainConten").SetActive(panel != nullptr);
    // Closing only resumes the game; the single panels keep their state under the hidden parent
    // until the next call sets them.
    if (!panel) return game_->ResumeGame();
    game_->PauseGame();
    for (GameObject* one : Need("MainConten").Children()) one->SetActive(one->name == panel);
    CommonAnimation::DoShowShakeWithY(Need("MainConten").Need(panel).Need("Board"));
}
void NewMiniGamePauseMenu::Pause() {
    // With the button hidden by ShowButtonGroups(false), a call from elsewhere does nothing
    // either.
    if (!Need("PauseBtn").ActiveInHierarchy()) return;
    SetPanel(pausePanel);
    DoShowBtnAni();
}
void NewMiniGamePauseMenu::DoShowBtnAni() {
    constexpr float away = 400, time = 0.3f;
    GameObject &quit = Need(cancleBtn), &go = Need(continueBtn);
    // Starts from the stored place, not the current one, so an animation cut short can't shift the
    // button: resting at -150, it begins at -550.
    quit.SetAnchoredPosition({cancleBtnStartPos - away, quit.AnchoredPosition().y});
    go.SetAnchoredPosition({continueBtnStartPos + away, go.AnchoredPosition().y});
    Sequence(game_->Showing()).Append(Tween::MoveX(quit, cancleBtnStartPos, time)).Join(Tween::MoveX(go, continueBtnStartPos, time)).OnComplete([work = game_->Work()] {});
}

void NewMiniGamePauseMenu::AskQuit() {
    Need<Text>("MainConten/QuitMenu/Board/Info").SetText("浪费一次挑战的机会（今日剩余" + std::to_string(NewMiniGamePlayerData::Get().GetLeftPlayCount()) + "次），\n确定要离开吗？");
    SetPanel(quitMenu);
}
// The play has been paid for, and ends here.
void NewMiniGamePauseMenu::Quit() {
    // The play is closed with a score of 0, and the game is left only in the success callback.
    NewMiniGamePlayerData::Get().ReqScoreToReward(game_->gameID, 0, game_->Showing(), [this, work = game_->Work()](const Json&) { game_->ExitGame(); });
}
