// Who stands in the cats' way, as the screen shows it.
#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Layout.h"
#include "game/adventure/screen/AdvDrops.h"
#include "game/adventure/screen/EventPage.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr float restX = 210;                            // where an enemy stops

// Chests come in three looks that repeat with the difficulty: 3 gives C_3, and 4 gives (4 - 1) % 3
// + 1 = 1, so C_1 again. Others are found by their type number, except events, which share one
// figure.
std::string FigureOf(const ObsBehave& obstacle) {
    if (const auto* treasure = dynamic_cast<const TreasureBehave*>(&obstacle)) return "chest/C_" + std::to_string((treasure->Difficulty() - 1) % 3 + 1);
    return "AdvEnemy/" + (obstacle.Type() == RoundEnemyRef::Event ? std::string("event") : std::to_string(obstacle.Type()));
}
}  // namespace

// Needs a current obstacle; unlike PlaceObs it doesn't check for one. The skeleton is set before
// Rebuild, and PlaceObs follows at once so that the figure doesn't stay where the last one stood.
void UIAdvanture::ObsArrives() {
    const ObsBehave& obstacle = *run->GetCurrentObsBehave();
    auto& figure = Need<SkeletonGraphic>("View/Obs/Figure");
    const bool isTreasure = obstacle.Type() == RoundEnemyRef::Treasure;
    figure.skeleton = Figures::Find(FigureOf(obstacle));
    figure.Rebuild();
    figure.Object().SetLocalScale(isTreasure ? 0.85f : 1.05f);
    CommonAnimation::ShowPanel(Need("View/Obs"), nullptr, "DoShowFade");
    PlaceObs();
}
// Wider screens begin further out.
void UIAdvanture::PlaceObs() {
    GameObject& view = Need("View/Obs");
    const ObsBehave* obstacle = run->GetCurrentObsBehave();
    if (!obstacle) return;
    const float edge = Screen::CanvasSize().x / 2 + 120 - restX, x = obstacle->ObsNow();
    // Stretches the way in so that StartX lies 120 beyond the right edge whatever the width. On a
    // canvas 1280 wide, edge is 640 + 120 - 210 = 550: StartX lands at 760 and half of it at 485.
    // From 0 down the distance counts as it is, so -30 gives 180.
    view.SetAnchoredPosition({restX + (x > 0 ? x * edge / ObsBehave::StartX : x), view.AnchoredPosition().y});
    view.Need<Button>().interactable = obstacle->CanBeClick();
    // The hint goes away with the first loss of health.
    view.Need("Hint").SetActive(obstacle->CanBeClick() && obstacle->Health() == obstacle->TotalHealth());
    GameObject& life = view.Need("ObsLife");
    life.SetActive(obstacle->Type() != RoundEnemyRef::Event && !obstacle->IsDead());
    life.Need<Image>("Fill").fillAmount = static_cast<float>(obstacle->Health()) / static_cast<float>(obstacle->TotalHealth());
    life.Need<Text>("Text").SetText(std::to_string(obstacle->Health()));
    // A paused run freezes the figure, but behind an open event page it goes on moving.
    view.Need<SkeletonGraphic>("Figure").timeScale = run->IsPause() && !Need("EventPage").ActiveSelf() ? 0 : 1;
}

void UIAdvanture::SetObsAnim(const std::string& animation, bool loop) {
    auto& figure = Need<SkeletonGraphic>("View/Obs/Figure");
    const bool isChest = run->GetCurrentObsBehave()->Type() == RoundEnemyRef::Treasure;
    // A chest takes "Idle" as its closed loop. Its one-off animations are followed by a loop that
    // fits the lid: closed after "Clicked_Closed", open after "Clicked_Open" or "Win".
    figure.Play(0, isChest && animation == "Idle" ? "Closed" : animation, loop);
    if (isChest && animation == "Clicked_Closed") figure.Queue(0, "Closed", true);
    if (isChest && (animation == "Clicked_Open" || animation == "Win")) figure.Queue(0, "Idle_Open", true);
}

void UIAdvanture::ObsLeaves(int index, bool win) {
    const auto marks = Need("Title/Progress/Marks").Children();
    GameObject& mark = *marks.at(index);
    mark.Need<Image>().SetSprite(Pictures::Find(win ? "Advanture/mark_win" : "Advanture/mark_lose"));
    CommonAnimation::DoSmallJumpAni(mark);
    CommonAnimation::HidePanel(Need("View/Obs"), nullptr, "DoHideFade");
    BringHome();                                        // whatever ends the game before the next one
}

void UIAdvanture::ObsHurt(int value) {
    Float("View/Obs/Hurt", "-" + std::to_string(value));
    FMODSoundPlayer::JustPlayOneShot("event:/Adventure/HitWood");
    Strike("View/Obs/Hit");
    // Types below 0 get the number, the sound and the strike, but neither the shake nor the
    // "attacked" animation.
    if (run->GetCurrentObsBehave()->Type() < 0) return;
    Shake();
    auto& figure = Need<SkeletonGraphic>("View/Obs/Figure");
    figure.Play(0, "attacked", false);
    figure.Queue(0, "stand", true);
}

// --- the fight ---

// The road makes room for the cards, and what the enemy's part asks of the cats is shown.
void UIAdvanture::ShowFight(bool isOn) {
    constexpr float seconds = 0.4f, height = 80;
    const Vec2 room{0, isOn ? height : -height};
    // The moves are relative, so calls must alternate between on and off: two in a row with isOn
    // would leave the road shifted by 160 instead of 80.
    Sequence(Showing()).Append(Tween::MoveBy(Need("View"), room, seconds)).Join(Tween::MoveBy(Need("Title"), room, seconds));
    Need("BagBut").SetActive(!isOn);
    Need("FightPause").SetActive(isOn);
    const auto plans = run->Adv().GetTeamBattlePlanValue();
    GameObject& bar = Need("CardSettingBar/BarImg");
    // A child's place in the bar is taken as its plan's number, so the order of the children has
    // to match AttackPlanType. Plans without a value are hidden.
    for (int plan = 0; plan < bar.ChildCount(); ++plan) {
        const auto value = plans.find(static_cast<AttackPlanType>(plan));
        bar.Child(plan).SetActive(value != plans.end());
        if (value != plans.end()) bar.Child(plan).Need<Text>("Text").SetText(std::to_string(value->second));
    }
    Need("CardSettingBar").SetActive(isOn);
    // Undoes a fold left over from the last fight.
    bar.SetAnchoredPosition({0, 0});
}
// A tap slides it out of the way, but for its edge; another brings it back.
void UIAdvanture::FoldCardSettingBar() {
    GameObject& bar = Need("CardSettingBar/BarImg");
    // Ends a slide under way before the position is read, since only an x of exactly 0 counts as
    // open.
    Tweens::Kill(bar, true);
    const bool isOpen = bar.AnchoredPosition().x == 0;
    Sequence(&bar).Append(Tween::MoveX(bar, isOpen ? -bar.Need<LineLayout>().Preferred().x : 0, 0.3f).With(Ease::OutCubic));
}
void UIAdvanture::CatDoSkill(int seat) {
    // A negative seat has no cat to animate; OnSkillFail still shows its "Miss" for one.
    if (seat < 0) return;
    CommonAnimation::DoSpineDuang(CatNode(seat).Need("Figure"), 20);
    FMODSoundPlayer::JustPlayOneShot("event:/Adventure/MagicCard");
}
void UIAdvanture::OnSkillFail(int seat) {
    if (seat >= 0) Float(("View/Road/CatsGround/Cats/Cat" + std::to_string(seat + 1) + "/Over").c_str(), "？");
    Float("View/Obs/Hurt", "Miss");
}

// --- blows ---

// Each cat's value over its head, and the sum that will strike.
void UIAdvanture::AttackEffect(AttackPlanType plan, const std::array<int, 3>& damage) {
    GameObject& board = Need("Attack");
    const SpritePtr icon = Pictures::Find("PickCat_UI/icon_" + std::to_string(static_cast<int>(plan) + 2));
    int total = 0;
    for (std::size_t seat = 0; seat < damage.size(); ++seat) {
        total += damage[seat];
        // Damage of 12, 0 and 8 puts 12 over Cat1 and 8 over Cat3, nothing over Cat2, and the sum
        // counts up to 20.
        if (damage[seat] > 0) Float(("View/Road/CatsGround/Cats/Cat" + std::to_string(seat + 1) + "/Over").c_str(), std::to_string(damage[seat]));
    }
    board.Need<Image>("Icon").SetSprite(icon);
    Text& sum = board.Need<Text>("DMG");
    sum.SetText("0");
    CommonAnimation::ShowPanel(board, nullptr, "DoShowEx");
    // A wait of 0.3 seconds, 0.6 of counting and 0.5 of rest: the board begins to fade after 1.4
    // seconds.
    Sequence(&board).Wait(0.3f).Append(Tween::Value(&board, 0, static_cast<float>(total), 0.6f, [&sum](float now) { sum.SetText(std::to_string(static_cast<int>(now))); }))
        .AppendCall([&sum] { CommonAnimation::DoJumpAni(sum.Object()); }).Wait(0.5f).AppendCall([&board] { CommonAnimation::HidePanel(board, nullptr, "DoHideFade"); });
}

void UIAdvanture::CatAttack(int seat) {
    // Indexed by seat below, so LevelSetting::MaxCats must not exceed the three entries here.
    constexpr std::array reach{110.0f, 60.0f, 10.0f};   // the first one is nearest
    for (int i = 0; i < LevelSetting::MaxCats; ++i) {
        GameObject& node = CatNode(i);
        // A negative seat sends out all the active cats at once.
        if (!node.ActiveSelf() || (seat >= 0 && seat != i)) continue;
        auto& figure = node.Need<SkeletonGraphic>("Figure");
        figure.Play(0, "Attack", true);
        // Has to come before home is read, or a cat caught in the middle of an earlier run would
        // take that spot for its home.
        Tweens::Kill(node, true);
        const float home = node.AnchoredPosition().x;
        // catsDo is read when the cat is back, not when it sets out, so it joins in what the cats
        // do by then.
        Sequence(&node).Append(Tween::MoveX(node, reach[i], 0.2f).With(Ease::OutCirc)).Wait(0.3f).Append(Tween::MoveX(node, home, 0.2f).With(Ease::OutCirc))
            .AppendCall([&figure, this] { figure.Play(0, catsDo, true); });
    }
}
void UIAdvanture::EnmAttackEffect() {
    GameObject& body = Need("View/Obs/Figure");
    auto& figure = body.Need<SkeletonGraphic>();
    const ObsBehave& enemy = *run->GetCurrentObsBehave();
    // Half is a whole number: of 25 it is 12, so the enemy still uses "attack" at 12 and "attack2"
    // from 11 down.
    figure.Play(0, enemy.Health() < enemy.TotalHealth() / 2 ? "attack2" : "attack", false);
    figure.Queue(0, "stand", true);
    Tweens::Kill(body, true);
    Sequence(&body).Append(Tween::MoveX(body, -280, 0.15f).With(Ease::OutCirc)).AppendCall([this] { Shake(); }).Wait(0.25f).Append(Tween::MoveX(body, 0, 0.15f).With(Ease::OutCirc));
}

// --- boss, fate cards, things that fall ---

void UIAdvanture::ShowBossWarning() {
    GameObject& warning = Need("Warning");
    // The last obstacle of the run is the one announced. Its slot may be empty: then a general
    // line replaces the name and the figure stays hidden.
    const auto& boss = run->Adv().Setting().RoundEnemies.at(run->ObsTotalAmount() - 1);
    const std::string name = boss ? Table<LevelSettingLoader>().GetEnemyName(boss->EId) : "";
    warning.Need<Text>("Name").SetText(name.empty() ? "前面有动静……" : name + " 来了！");
    auto& figure = warning.Need<SkeletonGraphic>("Boss");
    figure.Object().SetActive(boss && boss->EId > 0);
    if (boss) figure.skeleton = Figures::Find("AdvEnemy/" + std::to_string(boss->EId));
    figure.Rebuild();
    figure.Play(0, "run", true);
    FMODSoundPlayer::JustPlayOneShot("event:/Adventure/WarningDrum");
    CommonAnimation::ShowPanel(warning, nullptr, "DoShowScaleY");
    figure.Object().SetAnchoredPosition({700, figure.Object().AnchoredPosition().y});
    // The slide of 0.55 and the wait of WarningSeconds - 0.8 start the hiding 0.25 seconds before
    // WarningSeconds are over. That constant must stay above 0.8 for the wait to make sense.
    Sequence(Showing()).Append(Tween::MoveX(figure.Object(), 230, 0.55f).With(Ease::OutCubic)).Wait(AdvGameManager::WarningSeconds - 0.8f).AppendCall([&warning] {
        CommonAnimation::HidePanel(warning, nullptr, "DoHideScaleY");
    });
}
bool UIAdvanture::ShowEventPage(EventBehave& event) {
    Need<EventPage>("EventPage").Show(*this, event);
    return true;
}
bool UIAdvanture::Boom(const std::vector<std::string>& itemIds) {
    Drops().Spawn(itemIds, Need("View/Obs").WorldPosition() + Vec2{0, 70});
    return true;
}
