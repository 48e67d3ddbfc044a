/*
 * Runs the litter game as a coroutine over a few shared members. Open resets them and starts Play,
 * which moves the pointer until the button sets isHit_, looks up the zone, lets Shake animate it
 * and then books points and turn. isOver_ ends the loop and brings the result, from which a retry
 * goes through Open again. Shake works with the score and turn from before the hit, so Play must
 * update them only after it has finished.
 */
#include "game/cathouse/screen/LitterPanel.h"

#include <algorithm>

#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Particles.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/MyButton.h"

namespace {
constexpr int turnsMax = 5, passLimit = 10;
constexpr LitterPanel::BarValue zones[] = {{0.70f, 0.78f, 10, "Dese#完美！一粒都没漏！"}, {0.55f, 0.88f, 5, "emo_happy#就是这个力度！"}, {0.35f, 0.55f, 3, "Idle_1#不错不错~"}, {0.88f, 0.95f, 1, "emo_nervous#小心，快撒出来了"}, {0.95f, 1.0f, -1, "Shock#哇！撒了我一身！"}, {-0.1f, 0.35f, 1, "Bored#再用点力嘛~"}};
const char* idleSay[] = {"Bored#在发呆吗？...", "Lie#怎么啦？\n在想我吗？", "Shake#没关系，\n我会等你的~", "Contact_1#你这样盯着我，\n我会害羞的啦~"};
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/") + name); }
}  // namespace

const LitterPanel::BarValue& LitterPanel::ZoneAt(float power) {
    const auto* zone = std::ranges::find_if(zones, [power](const BarValue& value) { return value.from < power && power <= value.to; });
    // Play keeps the pointer within 0 to 1, which the zones cover without a gap, so its hits don't
    // need the fallback.
    return zone == std::end(zones) ? zones[0] : *zone;
}

void LitterPanel::Open(const Args&) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/DorAderorozo/cd_cleanShit");
    if (const CatHouseData* house = Houses().NowCatHouseData()) CommonUtils::SetCatSpine(Need<SkeletonGraphic>("CatChara"), house->catId, true);
    Need<HoldableButton>("HitButton").onHoldStart.Set(this, [this] { isHit_ = true; });  // as the finger comes down: each moment counts
    Need<Button>("ExitButton").OnClick(this, [this] { LeavesByBackdrop(); });
    Need<Button>("Result/Buttons/RetryButton").OnClick(this, [this] { Open({}); });
    Need<Button>("Result/Buttons/ExitButton").OnClick(this, [this] {
        // The cleaning is credited here and not at the moment of winning, so a won game has to be
        // left through this button.
        if (nowScore >= passLimit) Houses().Interact_FeedCat(CHactionType::猫砂, true, 0);
        Menu().Close();
    });
    Need("Result").SetActive(false);
    Need("Hit").SetActive(false);
    nowScore = nowTurns = 0;
    isOver_ = isHit_ = false;
    Routines::Start(this, Play());
}
bool LitterPanel::LeavesByBackdrop() {
    // After the end only the result's buttons lead out. isHit_ stays true through the whole shake
    // and is cleared when the next round begins.
    if (isOver_ || isHit_) return false;                     // while the shovel shakes the game may be won
    BaseCommonMSGType box(Menu().Showing(), [&menu = Menu()] { menu.Close(); });
    box.useCatHead = false;
    box.yes = "确定放弃";
    box.no = "继续清理";
    SceneManager::ShowCommonMSGBox("确定要放弃清理吗？", "(定时清理猫砂，猫猫才能更健康哦~)", box);
    return false;
}

void LitterPanel::Say(const std::string& line) {
    // Every line needs a '#' between animation and words, as at(1) throws without it. A figure
    // that lacks the animation goes on with its present one and just the words change.
    const auto parts = MyStringUtil::Split(line, '#');
    auto& cat = Need<SkeletonGraphic>("CatChara");
    if (Figures::Has(*cat.skeleton, parts.at(0))) cat.Play(0, parts[0], true);
    Need<Text>("Bubble/Text").SetText(parts.at(1));
    CommonAnimation::DoSmallJumpAni(Need("Bubble"));
}
void LitterPanel::ShowScore(float score) { Need<Image>("Score/Fill").fillAmount = std::clamp(score / passLimit, 0.0f, 1.0f); }

void LitterPanel::ShowWord(int score) {
    auto& word = Need<Text>("Hit");
    word.SetText(score >= passLimit ? "完美！" : score >= 5 ? "漂亮！ +5" : score >= 3 ? "不错 +3" : score > 0 ? "+1" : "撒了！");
    word.Object().SetActive(true);
    Tweens::Kill(word.Object(), true);
    CommonAnimation::DoShowAni(word.Object(), {this, [&word] { CommonAnimation::DoJumpAni(word.Object()); }});
    Sequence(this).Wait(1.4f).AppendCall([&word] { word.Object().SetActive(false); });
}

Routine LitterPanel::Play() {
    const float height = Need("HitBar").Size().y;
    GameObject& arrow = Need("HitBar/Arrow");
    const auto turns = [this] { Need<Text>("Round").SetText("还剩 " + std::to_string(turnsMax - nowTurns) + "/" + std::to_string(turnsMax) + " 次"); };
    turns();
    ShowScore(0);
    auto& clump = Need<Image>("Clump");
    clump.SetSprite(Pictures::Find("CatHouse/clump"));
    clump.Object().SetLocalScale(1);
    Say("Idle_1#请在合适的力度抖动铲子哦~");
    co_await Seconds(1);
    while (!isOver_) {
        Need("HitButton").SetActive(true);
        // In bar lengths per second, drawn anew each turn: one way takes between 1 and about 1.8
        // seconds.
        const float speed = Random::Range(0.55f, 1.0f);
        float rate = 0, way = 1, idle = 0;
        for (isHit_ = false; !isHit_; co_await NextFrame()) {
            rate += way * speed * Time::Delta();
            if (rate >= 1 || rate <= 0) {
                // Put back on the edge before turning; left outside, a shorter next frame might
                // not bring it in, and it would turn again.
                rate = std::clamp(rate, 0.0f, 1.0f);
                way = -way;
            }
            // The anchor is the bar's middle: with a height of 400, a rate of 0.75 puts the arrow
            // at +100.
            arrow.SetAnchoredPosition({arrow.AnchoredPosition().x, height * (rate - 0.5f)});
            constexpr float patience = 5;
            if ((idle += Time::Delta()) > patience) {
                idle = 0;
                Say(Random::Any(idleSay));
            }
        }
        Need("HitButton").SetActive(false);
        const BarValue& zone = ZoneAt(rate);
        co_await Shake(zone);
        // A spill wipes out all points and ends the game, even with turns left.
        nowScore = zone.score < 0 ? 0 : nowScore + zone.score;
        ++nowTurns;
        turns();
        isOver_ = zone.score < 0 || nowScore >= passLimit || nowTurns >= turnsMax;
    }
    ShowResult();
}

Routine LitterPanel::Shake(const BarValue& zone) {
    Sound("DorAderorozo/cd_cleanShit_1");
    Sound(zone.score > 0 ? "Indoor/GardenPath/gp_pickUpCat" : "Indoor/NewMiniGame/sfx_mng_g_wrong");
    if (zone.score >= passLimit) Sound("Indoor/NewMiniGame/sfx_mng_g_right");
    ShowWord(zone.score);
    // This turn isn't booked yet, hence the + 1: the cat laments if the last turn still leaves the
    // score under ten.
    Say(nowTurns + 1 == turnsMax && nowScore + zone.score < passLimit ? "emo_nervous#呜呜呜...." : zone.say);
    GameObject &shovel = Need("Shovel"), &clump = Need("Clump");
    const float rest = shovel.AnchoredPosition().y, lies = clump.AnchoredPosition().y;
    // The bar stops at ten, so 8 and 5 end at 10; a spill drains it to 0.
    const float before = static_cast<float>(nowScore), after = zone.score > 0 ? static_cast<float>(std::min(passLimit, nowScore + zone.score)) : 0;
    constexpr int shakes = 4;
    // Longer than the up and down of shovel and clump, 0.4 and 0.42 seconds, so both are back at
    // rest before the next shake.
    constexpr float each = 0.45f;
    Sequence(this).Append(Tween::Value(this, before, after, shakes * each, [this](float score) { ShowScore(score); }));
    Need<Particles>("Sand").Play();
    for (int i = 0; i < shakes; ++i) {
        Sound("DorAderorozo/cd_cleanShit_2");
        Sequence(&shovel).Append(Tween::MoveY(shovel, rest + 34, 0.2f)).Append(Tween::MoveY(shovel, rest, 0.2f));
        Sequence(&clump).Append(Tween::MoveY(clump, lies + 48, 0.22f).With(Ease::OutQuad)).Append(Tween::MoveY(clump, lies, 0.2f).With(Ease::InQuad));
        co_await Seconds(each);
    }
    Need<Particles>("Sand").Stop();
    constexpr int half = 4, kinds = 3;
    // True just for the hit that crosses the half: 3 + 3 reveals one of three pictures, 5 + 3
    // changes nothing.
    if (nowScore <= half && nowScore + zone.score > half) clump.Need<Image>().SetSprite(Pictures::Find("CatHouse/clump_" + std::to_string(Random::Range(1, kinds + 1))));  // so that's what it was
    // What is left shrinks with the score: at 6 points to 0.4, at ten to nothing. After a spill it
    // grows back to full size.
    Sequence(&clump).Append(Tween::Scale(clump, std::max(0.0f, 1 - after / passLimit), 0.3f));
    co_await Seconds(0.4f);
}

void LitterPanel::ShowResult() {
    const bool isClean = nowScore >= passLimit;
    Sound(isClean ? "Hotel/hotel_upgrade" : "Indoor/GardenPath/gp_putItem");
    Say(isClean ? "Dese#房间终于香香啦！好开心！" : "emo_sad#再试一次吧，我等你……");
    Need<Text>("Result/Word").SetText(isClean ? "干干净净！" : "还差一点点");
    // Points may overshoot, as in 8 + 5; the player reads +10.
    Need<Text>("Result/ScoreText").SetText("+" + std::to_string(std::clamp(nowScore, 0, passLimit)) + "分");
    Need("Result/Buttons/RetryButton").SetActive(!isClean);
    Need("Result").SetActive(true);
    CommonAnimation::DoShowEx(Need("Result"));
}
