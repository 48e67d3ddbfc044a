/*
 * Runs a quiz in which the player's cats walk in one after another and have to be named. Play is
 * the whole game as one routine: for each cat it waits for the entrance, the answer and the
 * reaction, and gathers the results in rounds. The score comes from the number of right answers.
 * One figure serves all cats, so each entrance sets its look, place and size anew.
 */
#include "game/hub/GuessCatMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hub/MiniGameAnswers.h"
#include "game/hub/NewMiniGameLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

namespace {
// Two right answers are enough to win and bring 25.
constexpr int scores[] = {0, 10, 25, 50, 75, 100}, enough = 2;  // by right answers
constexpr std::uint32_t shadow = 0x2a1838;               // nothing that it wears shows through
constexpr const char *scene = "Fit/Scene", *cat = "Fit/Scene/CatNode/CatSpine", *answers = "Answers";
}  // namespace

GuessCatMenu::GuessCatMenu() : MiniGameMenuUI(NewMiniGameLoader::GuessCatMiniGameID) {}
void GuessCatMenu::InitData() {
    MiniGameMenuUI::InitData();
    Need<MiniGameAnswers>(answers).InitData(*this);
}

std::vector<std::string> GuessCatMenu::NamesFor(int catID) {
    // The right name goes in first, so that the cut to size further down can't remove it; only
    // then is the list shuffled.
    std::vector<std::string> names{Table<CatsInfoLoader>().GetBaseInfo(catID)->name};
    for (const std::string& other : Table<CatsInfoLoader>().GetBaseInfo(catID)->guessCatData.othersCatNameList)
        if (!other.empty()) CommonUtils::TryAddListItem(names, other);
    // Other cats fill the places that the table's wrong names leave free. Twice the amount is
    // drawn, since a name that is already in the list doesn't fill a place.
    for (const int other : Table<CatsInfoLoader>().GetRandomCat(MiniGameAnswers::amount * 2, {catID}))
        if (names.size() < MiniGameAnswers::amount) CommonUtils::TryAddListItem(names, Table<CatsInfoLoader>().GetBaseInfo(other)->name);
    names.resize(std::min<std::size_t>(names.size(), MiniGameAnswers::amount));
    CommonUtils::MyShuffleList(names);
    return names;
}

Routine GuessCatMenu::Play() {
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_mng_guess);
    const std::vector<int> cats = Data<PlayerCatsData>().GetRandomCat(NewMiniGameLoader::Get().guessCat.questionNum);
    const std::string total = std::to_string(cats.size());
    std::vector<bool> rounds;
    // Counted afresh from rounds at each call, so a result has to be pushed before tellRight shows
    // it.
    const auto right = [&rounds] { return static_cast<int>(std::ranges::count(rounds, true)); };
    const auto tellRight = [&] { Need<Text>("Info/AnswerRight").SetText("答对 " + std::to_string(right())); };
    tellRight();
    for (const int catID : cats) {
        Need<Text>("Info/Round").SetText("第 " + std::to_string(rounds.size() + 1) + "/" + total + " 只");
        co_await DoCatEnterAni(catID);
        rounds.push_back(co_await Ask(catID));
        tellRight();
        co_await DoCatShowAni(rounds.back());
    }
    // The table ends at five right answers: with 7 right, the last entry still gives 100, while
    // the text below names all 7.
    const int count = std::min(right(), static_cast<int>(std::size(scores)) - 1);
    PopPanel({count >= enough, scores[count], rounds, "答对 " + std::to_string(right()) + " / " + total});
}

Routine GuessCatMenu::DoCatEnterAni(int catID) {
    constexpr float time = 0.8f, farAway = 0.3f;
    const CatInfo_BaseInfo& info = *Table<CatsInfoLoader>().GetBaseInfo(catID);
    SceneManager::PlayCatVoice(info.isMale);
    // Hidden during the walk, so that nothing can be chosen before the question is asked.
    Need(answers).SetActive(false);
    auto& figure = Need<SkeletonGraphic>(cat);
    CommonUtils::SetCatSpine(figure, catID, false);
    // Type_2 cats come as a plain dark shape, with the fill at 1. The 0 for the others matters
    // too, as the material may still be filled from an earlier cat.
    figure.material.Set("_FillColor", Color::Hex(shadow)).Set("_FillPhase", info.guessCatData.guessCatType == GuessCatType::Type_2 ? 1.0f : 0.0f);
    figure.Play(0, "Walk", true);
    GameObject& node = Need(scene).Need("CatNode");
    node.SetAnchoredPosition(Need(scene).Need("StartPos").AnchoredPosition());
    node.SetLocalScale(farAway);
    Sequence(Showing()).Append(Tween::Move(node, Need(scene).Need("EndPos").AnchoredPosition(), time)).Join(Tween::Scale(node, 1, time));
    // As long as the tweens above, so the walk gives way to an idle animation just when the cat
    // has arrived.
    co_await Pass(time);
    DoIdleAni();
}
void GuessCatMenu::DoIdleAni() {
    static const std::vector<std::string> moods{"Attack", "Bored", "Contact_1", "Contact_2", "Dese", "Jump_Up", "Jump_down", "Lie", "Play_2", "Rest_2", "Spy", "Success"};
    Need<SkeletonGraphic>(cat).Play(0, CommonUtils::GetRandomOf(moods), true);
}

Task<bool> GuessCatMenu::Ask(int catID) {
    auto& panel = Need<MiniGameAnswers>(answers);
    const std::vector<std::string> names = NamesFor(catID);
    // The shuffle has moved the right name, so its place is looked up by text. NamesFor keeps it
    // in the list, and each name stands there once.
    const int right = static_cast<int>(std::ranges::find(names, Table<CatsInfoLoader>().GetBaseInfo(catID)->name) - names.begin());
    const int chosen = co_await panel.Ask(names, NewMiniGameLoader::Get().guessCat.eachQuestionTime);
    panel.Reveal(right, chosen);
    if (chosen == MiniGameAnswers::none) PlaySound("mng_g_timeOver");
    co_return chosen == right;
}
Routine GuessCatMenu::DoCatShowAni(bool isRight) {
    constexpr float reveal = 0.5f;
    auto& figure = Need<SkeletonGraphic>(cat);
    // Only a cat that came as a shadow has a fill to fade out; the others react at once.
    if (figure.material.Get("_FillPhase").x > 0) {
        Sequence(Showing()).Append(Tween::Value(&figure, 1, 0, reveal, [&figure](float phase) { figure.material.Set("_FillPhase", phase); }));
        co_await Pass(reveal);
    }
    const char* mood = isRight ? "emo_happy" : "emo_sad";
    figure.Play(0, mood, false);
    // Waits for the whole reaction, so that the next cat doesn't cut it short.
    co_await Pass(figure.Length(mood));
}
