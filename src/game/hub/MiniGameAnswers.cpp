/*
 * Shows up to four answers and waits for a tap or the end of the time. The buttons just store
 * their index in chosen_, and the loop in Ask looks at it once a frame, so InitData must have run
 * first. The time comes from the game's Delta and rests in a pause. Reveal marks the result after
 * Ask, whose next call wipes the marks again.
 */
#include "game/hub/MiniGameAnswers.h"

#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/hub/MiniGameMenuUI.h"
#include "ui/animation/CommonAnimation.h"

GameObject& MiniGameAnswers::At(int index) { return Need("SelectList").Child(index); }

void MiniGameAnswers::InitData(MiniGameMenuUI& game) {
    game_ = &game;
    for (int i = 0; i < amount; ++i) At(i).Need<Button>().OnClick(this, [this, i] { chosen_ = i; });
}

Task<int> MiniGameAnswers::Ask(const std::vector<std::string>& answers, float seconds) {
    for (int i = 0; i < amount; ++i) {
        GameObject& button = At(i);
        button.Need<Text>("Name").SetText(i < static_cast<int>(answers.size()) ? answers[i] : "");
        button.Need<Button>().interactable = true;
        button.Need<Image>().SetSprite(Pictures::Find("ui/button_grey"));
        for (const char* mark : {"Right", "Wrong"}) button.Need(mark).SetActive(false);
    }
    Object().SetActive(true);
    game_->ShowPause(true);
    game_->PlaySound("mng_g_tik_1");
    constexpr int soon = 3;
    int shown = 0;
    // A tap from before this question must not count as an answer to it.
    chosen_ = none;
    for (float left = seconds; chosen_ == none && left > 0; left -= game_->Delta()) {
        // Seconds are cut down to whole ones: 7.9 is shown as 7, and the second tick sound takes
        // over when less than 4 seconds are left.
        if (const int whole = static_cast<int>(left); whole != shown) {
            shown = whole;
            Need<Text>("LeftTimeNode/LeftTime").SetText(std::to_string(whole) + "秒");
            CommonAnimation::DoSmallJumpAni(Need("LeftTimeNode"));
            if (whole == soon) {
                game_->StopSound("mng_g_tik_1");
                game_->PlaySound("mng_g_tik_2");
            }
        }
        co_await NextFrame();
    }
    for (const char* tick : {"mng_g_tik_1", "mng_g_tik_2"}) game_->StopSound(tick);
    game_->ShowPause(false);
    for (int i = 0; i < amount; ++i) At(i).Need<Button>().interactable = false;
    co_return chosen_;
}

// Here right must be the index of a button. If chosen is none, just the right button is marked,
// with the sound for a wrong answer.
void MiniGameAnswers::Reveal(int right, int chosen) {
    const bool isRight = right == chosen;
    if (chosen != none) {
        game_->PlaySound(isRight ? "sfx_mng_g_rightButton" : "sfx_mng_g_wrongButton");
        CommonAnimation::DoJumpAni(At(chosen));
        At(chosen).Need("Wrong").SetActive(!isRight);
    }
    game_->PlaySound(isRight ? "sfx_mng_g_right" : "sfx_mng_g_wrong");
    At(right).Need<Image>().SetSprite(Pictures::Find("ui/button_green"));
    At(right).Need("Right").SetActive(true);
}
