/*
 * Plays a memory game: a street passes behind a curtain, then the player is asked how many of
 * something were there. Play is the thread through it and runs three rounds. In each one
 * MemoryRound draws the content and the question, InitStageData turns it into nodes and a list of
 * movers, CountDown hides the old question, Show opens the curtain and moves the stage and the
 * movers, and Ask hands the answers to MiniGameAnswers. The results gather in a vector local to
 * Play, so a restart begins at zero.
 */
#include "game/hub/MemoryMenu.h"

#include <algorithm>

#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/guests/GuestFigure.h"
#include "game/hub/MiniGameAnswers.h"
#include "game/hub/NewMiniGameLoader.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

namespace {
constexpr int roundAmount = 3, scoreEach = 25, scoreAll = 100;
constexpr float curtainTime = 0.7f, showTime = 6, endHoldTime = 1.8f, questionCountDownTime = 8;
constexpr float stageFrom = 190, stageTo = -190, skyEdge = 560;  // the street passes by; what flies crosses all of it
constexpr const char *stage = "Stage/CharaRoot", *sky = "Stage/CharaScreenRoot", *questionBar = "QuestionBar", *curtainDigit = "Stage/CountDown";

const char* GetAniID(AniState state) { return state == AniState::walk ? "Walk" : state == AniState::rest ? "Rest_1" : "Lie"; }
// Guests carry a suitcase: some look much like cats.
void Dress(GameObject& node, const StageObj& one, const char* animation) {
    auto& figure = node.Need<SkeletonGraphic>("Figure");
    // The hint figure is reused from round to round, so the suitcase is switched off as well as
    // on.
    node.Need("Suitcase").SetActive(one.kind == StageObj::Kind::Custom);
    if (one.kind == StageObj::Kind::Cat) CommonUtils::SetCatSpine(figure, std::atoi(one.id.c_str()), false);
    else DressGuest(figure, std::atoi(one.id.c_str()));
    figure.Play(0, animation, true);
}
}  // namespace

MemoryMenu::MemoryMenu() : MiniGameMenuUI(NewMiniGameLoader::MemoryMiniGameID) {}
void MemoryMenu::InitData() {
    MiniGameMenuUI::InitData();
    Need<MiniGameAnswers>("QuestionBar/Answers").InitData(*this);
}

Routine MemoryMenu::Play() {
    // The music belongs to Show, which starts it and stops it again; countdown and question run
    // without it.
    FmodSoundManager::GetInstance().StopBgmEvent();
    std::vector<bool> rounds;
    const auto right = [&rounds] { return static_cast<int>(std::ranges::count(rounds, true)); };
    const auto tellRight = [&] { Need<Text>("Info/AnswerRight").SetText(std::to_string(right()) + "/" + std::to_string(roundAmount)); };
    tellRight();
    while (rounds.size() < roundAmount) {
        const MemoryRound round = MemoryRound::Draw();
        // The movers point to nodes built in this call, which stay until the next InitStageData
        // destroys them.
        const std::vector<Mover> movers = InitStageData(round);
        co_await CountDown(static_cast<int>(rounds.size()) + 1);
        co_await Show(movers);
        rounds.push_back(co_await Ask(round));
        tellRight();
        CommonAnimation::DoJumpAni(Need("Info/AnswerRight"));
        co_await Pass(endHoldTime);
    }
    // One right answer is enough to win. One gives 25 points and two give 50, but three give 100
    // and not 75.
    PopPanel({right() > 0, right() == roundAmount ? scoreAll : right() * scoreEach, rounds, "答对 " + std::to_string(right()) + "/" + std::to_string(roundAmount)});
}

std::vector<MemoryMenu::Mover> MemoryMenu::InitStageData(const MemoryRound& round) {
    constexpr float slowest = 16, fastest = 34, flyHeight = 66, flyStep = 64;
    std::vector<Mover> movers;
    GameObject &street = Need(stage).Need("Charas"), &air = Need(sky);
    for (GameObject* layer : {&street, &air})
        for (GameObject* old : layer->Children()) old->DestroyNow();
    // Show left the stage at -190, so it goes back to 190 for the next round.
    Need(stage).SetAnchoredPosition({stageFrom, Need(stage).AnchoredPosition().y});
    for (const StageObj& one : round.stageObj) {
        const bool isItem = one.kind == StageObj::Kind::Item;
        GameObject& node = *Templates::Instantiate(isItem ? "NewMiniGame/StageItem" : "NewMiniGame/StageFigure", &street);
        node.SetAnchoredPosition(one.place);
        if (isItem) {
            node.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(one.id));
            continue;
        }
        // Whether a cat walks is fixed by the round, since a question can count walking cats. For
        // a guest it is never asked, so it is drawn here.
        const bool walks = one.kind == StageObj::Kind::Cat ? one.aniState == AniState::walk : Random::Range(0, 2) == 0;
        Dress(node, one, one.kind == StageObj::Kind::Cat ? GetAniID(one.aniState) : walks ? "Walk" : "Idle_1");
        node.SetLocalScale({one.face2Right ? 1.0f : -1.0f, 1});
        // Speed has the sign of the scale: who faces left moves at -34 to -16 units a second.
        if (walks) movers.push_back({&node, Random::Range(slowest, fastest) * (one.face2Right ? 1.0f : -1.0f)});
    }
    for (std::size_t i = 0; i < round.flyCatList.size(); ++i) {
        GameObject& node = *Templates::Instantiate("NewMiniGame/StageFigure", &air);
        Dress(node, {StageObj::Kind::Cat, std::to_string(round.flyCatList[i])}, "Fly");
        node.Need("Cloud").SetActive(true);
        node.SetAnchoredPosition({-skyEdge, flyHeight - flyStep * static_cast<float>(i)});
        // The time a flight may lose. With 3, the crossing of 1120 units takes the other 3
        // seconds, at about 373 units a second, and starts at most 3 seconds late, so it ends
        // within the 6 seconds of the show. The limit of 4.5 leaves at least 1.5 seconds for a
        // crossing.
        const float spare = Random::Range(0.0f, showTime - 1.5f);  // it is there in time
        movers.push_back({&node, 2 * skyEdge / (showTime - spare), Random::Range(0.0f, spare)});
    }
    return movers;
}

Routine MemoryMenu::CountDown(int round) {
    constexpr int from = 3;
    Need(questionBar).SetActive(false);
    // The pause button is there during the countdown, goes before the curtain opens, and comes
    // back when MiniGameAnswers asks.
    ShowPause(true);
    Need<Text>("Info/Round").SetText("第 " + std::to_string(round) + " 轮");
    CommonAnimation::DoJumpAni(Need("Info/Round"));
    Need(curtainDigit).SetActive(true);
    for (int digit = from; digit > 0; --digit) {
        Need<Text>(curtainDigit).SetText(std::to_string(digit));
        CommonAnimation::DoJumpAni(Need(curtainDigit));
        PlaySound(digit == 1 ? "mng_r_countDown_end" : "mng_r_countDown_short");
        // A second of the game's own time, so a pause stretches the countdown.
        co_await Pass(1);
    }
    Need(curtainDigit).SetActive(false);
    ShowPause(false);
}

void MemoryMenu::SetCurtain(bool open) {
    constexpr float gathered = 0.13f;
    for (const char* side : {"Stage/CurtainLeft", "Stage/CurtainRight"}) {
        // The sign of the scale is kept, so a mirrored curtain stays mirrored; gathered, it ends
        // at 0.13 or -0.13.
        const float width = Need(side).LocalScale().x < 0 ? -1.0f : 1.0f;
        Sequence(Showing()).Append(Tween::ScaleX(Need(side), width * (open ? gathered : 1), curtainTime).With(Ease::InOutCubic));
    }
    PlaySound("mng_r_curtain");
}
Routine MemoryMenu::Show(std::vector<Mover> movers) {
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_mng_r);
    SetCurtain(true);
    co_await Pass(curtainTime);
    constexpr float rest = 1.5f;                         // at both ends, so that nobody is seen for a blink only
    for (float time = 0; time < showTime; time += Delta()) {
        // The stage rests for 1.5 seconds, slides for 3 and rests again: at 3 seconds part is 0.5
        // and x is 0, from 4.5 on x stays at -190.
        const float part = std::clamp((time - rest) / (showTime - 2 * rest), 0.0f, 1.0f);
        Need(stage).SetAnchoredPosition({stageFrom + (stageTo - stageFrom) * part, Need(stage).AnchoredPosition().y});
        for (const Mover& mover : movers)
            if (time > mover.delayTime) mover.target->SetAnchoredPosition(mover.target->AnchoredPosition() + Vec2{mover.speed * Delta(), 0});
        co_await NextFrame();
    }
    PlaySound("mng_r_end");
    SetCurtain(false);
    co_await Pass(curtainTime);
    FmodSoundManager::GetInstance().StopBgmEvent();
}

Task<bool> MemoryMenu::Ask(const MemoryRound& round) {
    auto& answers = Need<MiniGameAnswers>("QuestionBar/Answers");
    Need(questionBar).SetActive(true);
    Need<Text>("QuestionBar/Question").SetText(round.GetQuestionText());
    SetHint(round);
    CommonAnimation::DoShowAni(Need(questionBar));
    std::vector<std::string> words;
    for (const int answer : round.answers) words.push_back(std::to_string(answer) + "个");
    const int chosen = co_await answers.Ask(words, questionCountDownTime);
    // The place of the right amount among the answers. SetQuestion puts it among them, so the
    // search finds it. A choice of none is -1 and thus never equals it.
    const int right = static_cast<int>(std::ranges::find(round.answers, round.correctAmount) - round.answers.begin());
    answers.Reveal(right, chosen);
    if (chosen == MiniGameAnswers::none) PlaySound("mng_r_timesUp");
    co_return chosen == right;
}
void MemoryMenu::SetHint(const MemoryRound& round) {
    const bool isItem = round.stageQuestion == QuestionType::itemAmount_withType, isFlying = round.stageQuestion == QuestionType::catAmount_fly, isAny = round.stageQuestion == QuestionType::catAmount;
    GameObject& figure = Need("QuestionBar/Hint/One");
    Need("QuestionBar/Hint/Item").SetActive(isItem);
    figure.SetActive(!isItem);
    if (isItem) Need<Image>("QuestionBar/Hint/Item").SetSprite(ItemPictures::GetAdvBonusSpriteById(round.asked.id));
    else if (isFlying || isAny) Dress(figure, {StageObj::Kind::Cat, isFlying ? "16" : "1"}, isFlying ? "Fly" : "Idle_1");
    else Dress(figure, round.asked, round.asked.kind == StageObj::Kind::Cat ? GetAniID(round.asked.aniState) : "Idle_1");
}
