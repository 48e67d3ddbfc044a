/*
 * Runs a round of the garden quiz inside the reward shop's page. The shop's onStart launches
 * Play(), a coroutine that closes the curtain, swaps the scene behind it, waits for an answer, has
 * it judged and brings the shop back. Buttons and routine talk through isAnswered_ and chosen_;
 * the reward callback reports through isPaid_.
 */
#include "game/activity/quiz/ActivityPageType_30.h"

#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/activity/centre/ActivityHostPages.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/quiz/GardenQuizStage.h"
#include "game/activity/shop/RewardPoolShop.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr const char *choices = "bubble/ChooseBar", *curtain = "frontStage/Curtain_Up", *cast = "Stage/StageBg/bg_garden/ConstDeco_pool";
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/Indoor/NewMiniGame/") + name); }
}  // namespace

void ActivityPageType_30::_InitData() {
    auto& shop = Need<RewardPoolShop>("");
    shop.InitData(*this);
    shop.onStart.Add(this, [this] { Routines::Start(Showing(), Play()); });
    const std::vector<GameObject*> buttons = Need(choices).Children();
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->Need<Button>().OnClick(this, [this, i] {
            // The first tap counts and later ones drop out here. ShowQuestion() leaves the flag at
            // true, so taps are also ignored until Play() clears it.
            if (std::exchange(isAnswered_, true)) return;
            chosen_ = i;
        });
}
void ActivityPageType_30::_DoInitInfo() { ShowQuestion(); }
void ActivityPageType_30::_DoShow() {
    for (const char* later : {"bubble", curtain, cast}) Need(later).SetActive(false);
    for (const char* idle : {"title", "chara"}) Need(idle).SetActive(true);
    Need<RewardPoolShop>("").Open(Content<ActivityType_30>()->rewardPoolID);
    Need<ActivityOpeningMask>("Mask").Show(*this);
    ShowHint();
}
void ActivityPageType_30::_UpdateInfo() { Need<RewardPoolShop>("").UpdateText(); }
// Play() hides the shop and shows it again only near its end; this brings it back if the page goes
// away in between.
void ActivityPageType_30::_DoHide() { Need<RewardPoolShop>("").Show(); }
void ActivityPageType_30::ShowHint() const {
    constexpr float time = 3;
    CommonAnimation::ShowPanel(Need("hintBubble"));
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { CommonAnimation::HidePanel(Need("hintBubble")); }, time);
}

// From the shop into the garden and back: meanwhile nothing leads away.
Routine ActivityPageType_30::Play() {
    constexpr float covered = 0.2f, judging = 1;
    // Lives in the coroutine's frame, so it lasts until the routine ends or is dropped midway.
    const Lock::Hold playing = Menu().Play();
    auto& shop = Need<RewardPoolShop>("");
    shop.Hide({});
    CommonAnimation::HidePanel(Need("title"));
    co_await MoveCurtain(true);
    PlayMusic("event:/MainBGM/mng_r");
    for (const char* before : {"chara", "hintBubble"}) Need(before).SetActive(false);  // whoever stands in front hides an answer
    Need(cast).SetActive(true);
    ShowQuestion();
    co_await Seconds(covered);
    CommonAnimation::ShowPanel(Need("bubble"));
    co_await MoveCurtain(false);
    // Cleared after ShowQuestion(), which sets it, and once the curtain is up: from here on a tap
    // counts.
    isAnswered_ = false;
    co_await Until([this] { return isAnswered_; });
    Judge();
    co_await Seconds(judging);
    // A wrong answer has nothing to collect and passes the wait below at once; a right one waits
    // for the shop's callback.
    isPaid_ = chosen_ != right_;
    if (!isPaid_) shop.TakeReward({Showing(), [this] { isPaid_ = true; }});
    co_await Until([this] { return isPaid_; });
    CommonAnimation::HidePanel(Need("bubble"));
    co_await MoveCurtain(true);
    PlayMusic("");
    Need(cast).SetActive(false);
    Need("chara").SetActive(true);
    CommonAnimation::ShowPanel(Need("title"));
    shop.Show();
    co_await MoveCurtain(false);
}

Routine ActivityPageType_30::MoveCurtain(bool down) {
    const float time = down ? 0.65f : 0.4f, height = Object().Size().y;
    GameObject& cloth = Need(curtain);
    cloth.SetActive(true);
    Sound("mng_r_curtain");
    for (float passed = 0; passed < time; passed += Time::Delta()) {
        const float part = passed / time;
        cloth.SetSize({cloth.Size().x, height * (down ? Eased(Ease::OutCubic, part) : 1 - part)});
        co_await NextFrame();
    }
    cloth.SetSize({cloth.Size().x, down ? height : 0});
    cloth.SetActive(down);
}

void ActivityPageType_30::ShowQuestion() {
    const std::vector<GameObject*> buttons = Need(choices).Children();
    // The stage is asked for as many choices as there are buttons, since the loop below reads
    // question.choices by button index.
    const GardenQuizStage::Question question = Need<GardenQuizStage>("Stage").Build(*Content<ActivityType_30>(), buttons.size());
    right_ = question.right;
    isAnswered_ = true;
    Need<Text>("bubble/tmp").SetText(question.text);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->Need<Text>("tmp").SetText(question.choices[i]);
        for (const char* sign : {"SignRight", "SignWrong"}) buttons[i]->Need(sign).SetActive(false);
    }
}
// Marks just the button that was tapped; after a wrong answer the right one isn't pointed out.
void ActivityPageType_30::Judge() {
    const bool isRight = chosen_ == right_;
    GameObject& button = Need(choices).Child(static_cast<int>(chosen_));
    CommonAnimation::DoJumpAni(button);
    button.Need(isRight ? "SignRight" : "SignWrong").SetActive(true);
    CommonAnimation::DoJumpAni(button.Need(isRight ? "SignRight" : "SignWrong"));
    Sound(isRight ? "sfx_mng_g_rightButton" : "sfx_mng_g_wrongButton");
    Sound(isRight ? "sfx_mng_g_right" : "sfx_mng_g_wrong");
}
