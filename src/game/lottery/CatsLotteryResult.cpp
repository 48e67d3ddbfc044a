/*
 * Plays the show for a draw of several cats, above the menu it belongs to. Init hooks up the
 * closing tap and has to run before DoShow. DoShow stores the draw and starts a chain: each
 * greeting hands the remaining places to the next, and when none are left the stage opens with all
 * the cats. A tap is ignored until the stage's background animation has ended; then it hides the
 * view and calls back whoever started the show.
 */
#include "game/lottery/CatsLotteryResult.h"

#include <algorithm>
#include <numeric>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Particles.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonWelcomeCat.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

namespace {
// Seconds per animation frame, so that times below can be written in frames.
constexpr float frame = 1 / CommonAnimation::frameRate;
constexpr Color inTheDark{0, 0, 0, 1}, halfLit{0.5f, 0.5f, 0.5f, 1};

// By rarity; nothing shines for D, C and B.
const char* GlowOf(int catId) {
    const CommonLevel level = Table<CatsInfoLoader>().IsCatSR(catId);
    if (level < CommonLevel::A) return nullptr;
    if (level == CommonLevel::R) return "GlowingLight2";
    // A ends up with the third light, as does whatever else is above it and not named here.
    return level == CommonLevel::S || level == CommonLevel::SS ? "GlowingLight1" : "GlowingLight3";
}
}  // namespace

// Dereferenced unchecked, so this component must sit somewhere beneath a menu.
UIBase& CatsLotteryResult::Menu() const { return *Object().GetInParents<UIBase>(); }

void CatsLotteryResult::Init() {
    Need<Button>("").OnClick(this, [this] {
        if (isOnShow) return;
        // Hidden before the call, so that whatever follows starts with this view gone.
        SetActive(false);
        FinishCall();
    });
    SetActive(false);
}

// `areNew` needs an entry for each cat, as both are read by the same place. The parts of the stage
// are hidden before the object is shown, or the last show's stage would appear behind the
// greetings.
void CatsLotteryResult::DoShow(const std::vector<int>& cats, std::vector<bool> areNew, CatsLotteryPlayerData::Demoted demoted, OwnedCall<> finished) {
    catIds = cats;
    areNew_ = std::move(areNew);
    demoted_ = demoted;
    FinishCall = std::move(finished);
    isOnShow = true;
    skipped = false;
    for (const char* part : {"Stage", "TenTimes_BG", "Pos", "Light", "Hint"}) Need(part).SetActive(false);
    SetActive(true);
    // The chain carries places instead of cat ids: a cat can come twice, and areNew_ and demoted_
    // go by place.
    std::vector<std::size_t> all(catIds.size());
    std::iota(all.begin(), all.end(), std::size_t{0});
    Greet(std::move(all));
}

void CatsLotteryResult::Greet(std::vector<std::size_t> places) {
    if (places.empty()) return ShowDisco();
    const std::size_t place = places.front();
    places.erase(places.begin());
    const auto skip = [this, places, work = Menu().Work()] {
        // The first skip thins out the rest, the second goes straight to the stage. Skipped at
        // place 2, with an S at 5 and the disguised cat at 7, the greetings go on with 5 and 7.
        if (std::exchange(skipped, true)) return ShowDisco();
        std::vector<std::size_t> kept;
        std::copy_if(places.begin(), places.end(), std::back_inserter(kept), [this](std::size_t next) {
            return static_cast<int>(next) == demoted_.index || Table<CatsInfoLoader>().IsCatSR(catIds[next]) >= CommonLevel::S;
        });
        Greet(kept);
    };
    // The low cat is passed for the disguised place alone; 0 stands for no disguise.
    PopUp<CommonWelcomeCat>().DoLotteryWelcom(catIds[place], areNew_[place], Menu().Showing(), [this, places, work = Menu().Work()] { Greet(places); }, skip,
                                              static_cast<int>(place) == demoted_.index ? demoted_.lowCat : 0);
}

// --- all together ---

void CatsLotteryResult::ShowDisco() {
    for (const char* part : {"Stage", "TenTimes_BG", "Pos", "Light"}) Need(part).SetActive(true);
    const GameObject& pos = Need("Pos");
    for (int i = 0; i < pos.ChildCount(); ++i) {
        // With fewer cats than places the spare ones are switched off, as an earlier show may have
        // left them on.
        const bool taken = i < static_cast<int>(catIds.size());
        pos.Child(i).SetActive(taken);
        if (taken) LoadCatGO(pos.Child(i), catIds[i], static_cast<std::size_t>(i));
    }
    auto& background = Need<SkeletonGraphic>("TenTimes_BG");
    background.Rebuild();
    SpineUtils::PlayAnimWithComplateCall(&background, Menu().Showing(), 0, "Play", false, [this, work = Menu().Work()] {
        // From here on the tap set up in Init closes the view, and the hint says so.
        isOnShow = false;
        Need("Hint").SetActive(true);
    });
    SetSeq();
}

void CatsLotteryResult::LoadCatGO(GameObject& place, int catId, std::size_t index) {
    constexpr float dawn = 1.5f;
    const char* glow = GlowOf(catId);
    for (const char* kind : {"GlowingLight1", "GlowingLight2", "GlowingLight3"}) {
        Particles& light = place.Need<Particles>("EF/" + std::string(kind));
        light.SetActive(glow && std::string_view(glow) == kind);
        if (light.Object().ActiveSelf()) light.Play();
    }
    auto& cat = place.Need<SkeletonGraphic>("Cat");
    // Places 3, 4, 8 and 9 are flipped.
    cat.startFlip = index % 5 > 2;                 // they look towards the middle
    CommonUtils::SetCatSpine(cat, catId, false);
    cat.Play(0, "Idle_1", true);
    cat.color = inTheDark;
    // The cats brighten from black to half light in 1.5 seconds, then jump to full colour. They
    // all take equally long, so the first one alone starts the shared mood; otherwise each cat
    // would draw a new one for everybody.
    Sequence(this).Append(Tween::Colour(cat, halfLit, dawn).With(Ease::OutCubic)).OnComplete([this, &cat, index] {
        cat.color = Color();
        if (index == 0) DoBoom();
    });
}

void CatsLotteryResult::DoBoom() {
    OrderedMap<std::string, float> moods;
    // The weights add up to 100 and can be read as percentages: 58 for Idle_1, 30 for Dese, 4 for
    // each of the others.
    for (const auto& [mood, weight] : {std::pair("Idle_1", 58.0f), std::pair("Dese", 30.0f), std::pair("Bored", 4.0f), std::pair("Play_1", 4.0f), std::pair("Play_2", 4.0f)}) moods.Set(mood, weight);
    const std::string mood = *CommonUtils::GetRandomDataFromWeightList(moods);
    for (std::size_t i = 0; i < catIds.size() && i < 10; ++i) Need<SkeletonGraphic>("Pos/" + std::to_string(i) + "/Cat").Play(0, mood, true);
}

void CatsLotteryResult::SetSeq() {
    constexpr float interval = 72 * frame;
    CanvasGroup& light = Need<CanvasGroup>("Light");
    GameObject& burst = light.Object();
    // Back to the start values, since the last burst ends at a scale of 1.18.
    light.alpha = 0;
    burst.SetLocalScale(1);
    // In frames: nothing until 72, full light at 84, fading from 94. Growth and fading both end at
    // 121, as 72 + 12 + 37 and 72 + 22 + 27 agree.
    Sequence(this)
        .Insert(interval, Tween::Scale(burst, 1.15f, 12 * frame))
        .Insert(interval, Tween::Alpha(light, 1, 12 * frame))
        .Insert(interval + 12 * frame, Tween::Scale(burst, 1.18f, 37 * frame))
        .Insert(interval + 22 * frame, Tween::Alpha(light, 0, 27 * frame))
        .With(Ease::OutCubic);
}
