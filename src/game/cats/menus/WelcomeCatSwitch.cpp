// One cat turns into another: the first hops onto the stage and becomes a shadow, the shadow changes, and a better cat stands there.
#include <span>

#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CommonWelcomeCat.h"
#include "ui/animation/SpineUtils.h"

namespace {
using namespace FmodSoundPathConst;
constexpr float frame = 1 / 30.0f;
// Counted from the start of the scene; the beats below count from the coming of their own cat. The
// two overlap: the old cat's last beat ends at 59 + 46 = 105, when the new one has been there
// since 92.
constexpr int oldCatComes = 59, newCatComes = 92, revealed = 141;  // frames

// A cat squashes and stretches from one frame to the other; then the sound. Between equal frames it appears at once.
struct Beat {
    int from, to;
    Vec2 scale;
    const char* sound = nullptr;
};
// The rows with equal frames, 37 and 43, bring the cat back after it has vanished at 34 and 40.
// After 46 no row does, so it stays away. Keep these rows in step with oldCatVanishes.
constexpr Beat oldCatBeats[] = {
    {0, 3, {1.1251f, 1.1251f}, fmodEvent_SC_catJump_0}, {3, 5, {0.9568f, 0.9568f}}, {5, 7, {1, 1}},
    {22, 24, {0.9784f, 1.2808f}, fmodEvent_SC_catJump_1}, {24, 26, {1.1897f, 0.8382f}}, {26, 28, {1.0869f, 1.1278f}, fmodEvent_SC_catJump_2},
    {28, 30, {1.1104f, 0.9573f}}, {33, 34, {1.0952f, 1.1855f}},
    {37, 37, {1.3105f, 0.9233f}}, {37, 39, {1.1973f, 1.2423f}}, {39, 40, {1.2258f, 1.1618f}},
    {43, 43, {1.0848f, 1.0271f}}, {43, 44, {1, 1}}, {44, 46, {0.9784f, 0.9784f}}};
constexpr int oldCatVanishes[] = {34, 40, 46};
// The first row shows the new cat at the scale the old one has at that moment: frame 92 is the old
// cat's 33, between its beats that end at 30 and start at 33. That makes the change of shadows
// look like one body.
constexpr Beat newCatBeats[] = {
    {0, 0, {1.1104f, 0.9573f}}, {0, 2, {1.0799f, 1.4137f}, fmodEvent_SC_catJump_1}, {2, 4, {1.3105f, 0.9233f}}, {4, 6, {1.1973f, 1.2423f}, fmodEvent_SC_catJump_2},
    {6, 8, {1.2543f, 1.0814f}}, {8, 11, {1, 1}}, {11, 13, {0.9784f, 1.2808f}, fmodEvent_SC_catJump_1}, {13, 15, {1.1897f, 0.8382f}},
    {15, 17, {1.0869f, 1.1278f}, fmodEvent_SC_catJump_2}, {17, 19, {1.1104f, 0.9573f}}, {19, 21, {1, 1}}, {21, 24, {1.8242f, 1.8242f}},
    {24, 26, {0.8159f, 0.8159f}}, {26, 28, {1, 1}, fmodEvent_SC_catAppear}};

SkeletonGraphic& Load(GameObject& place, int cat, float shadow) {
    auto& view = place.Child(0).Need<SkeletonGraphic>();
    CommonUtils::SetCatSpine(view, cat, true);
    view.Play(0, "Idle_1", true);
    // _FillPhase blends from the cat's own colours at 0 to the flat fill colour at 1. The old cat
    // is loaded with 0 and the new one with 1, as a shadow.
    view.material.Set("_FillColor", Color::Hex(0x2a1838)).Set("_FillPhase", shadow);
    place.SetActive(false);
    return view;
}

Tween Fill(SkeletonGraphic& view, float from, float to, int frames) {
    return Tween::Value(&view, from, to, static_cast<float>(frames) * frame, [&view](float phase) { view.material.Set("_FillPhase", phase); });
}

// Puts the beats on the sequence at fixed times. With start 59, the beat {3, 5} runs from 62 / 30
// to 64 / 30 seconds, and a sound comes at its end. `play` is copied into the callbacks, since
// they run after the caller has returned; `place` is held by reference and must outlive the
// sequence.
void Dance(Sequence& sequence, GameObject& place, int start, std::span<const Beat> beats, const std::function<void(const char*)>& play) {
    for (const auto& [from, to, scale, sound] : beats) {
        const float begin = static_cast<float>(start + from) * frame, end = static_cast<float>(start + to) * frame;
        if (from == to)
            sequence.InsertCall(begin, [&place, scale] {
                place.SetLocalScale(scale);
                place.SetActive(true);
            });
        else sequence.Insert(begin, Tween::Scale(place, scale, end - begin));
        if (sound) sequence.InsertCall(end, [play, sound] { play(sound); });
    }
}
}  // namespace

// Lays the whole scene out in advance on rwdSeq: the old cat comes at 59 and darkens, the new
// shadow takes over at 92, bursts into light at 113 and has its colours by 126, and Reveal follows
// at 141.
void CommonWelcomeCat::DoSwitchCatAnim(int oldCat, int newCat) {
    // Has to be read before the next line stops the music.
    musicBefore = FmodSoundManager::GetInstance().PlayingBgm();
    FmodSoundManager::GetInstance().StopBgmEvent();
    GameObject &layer = Need("SwitchCat"), &oldPlace = layer.Need("OldCat"), &newPlace = layer.Need("NewCat"), &burst = layer.Need("EF");
    layer.SetActive(true);
    burst.SetActive(false);
    SkeletonGraphic &before = Load(oldPlace, oldCat, 0), &after = Load(newPlace, newCat, 1);
    auto& stage = layer.Need<SkeletonGraphic>("Skg_SwitchCat");
    stage.skeleton = Figures::Find("Stage/before");
    stage.Rebuild();
    stage.Play(0, "Play", false);
    TapStage(newCat, true);
    PlayBgm(fmodEvent_SC_BGM_1);
    PlayOnce(fmodEvent_SC_starEffect);

    const auto at = [](int start, int frames) { return static_cast<float>(start + frames) * frame; };
    const auto play = [this](const char* sound) {
        // While skipping is set the beats still run, but without their sounds.
        if (!skipping) PlayOnce(sound);
    };
    rwdSeq = Sequence(this);
    // Scale 0 comes before the cat is made active, so the first beat lets it grow from nothing.
    rwdSeq.InsertCall(at(oldCatComes, 0), [this, oldCat, &oldPlace] {
        ShowRank(oldCat, 0.5f);
        oldPlace.SetLocalScale(0);
        oldPlace.SetActive(true);
    });
    Dance(rwdSeq, oldPlace, oldCatComes, oldCatBeats, play);
    for (const int vanishes : oldCatVanishes) rwdSeq.InsertCall(at(oldCatComes, vanishes), [&oldPlace] { oldPlace.SetActive(false); });
    // From frame 75 to 81 the old cat turns into a shadow, well before the first vanishing at 93.
    rwdSeq.Insert(at(oldCatComes, 16), Fill(before, 0, 1, 6));

    rwdSeq.Insert(at(newCatComes, 0), Tween::Scale(Need("Info/RankSpine"), 0, at(0, 5)));
    Dance(rwdSeq, newPlace, newCatComes, newCatBeats, play);
    rwdSeq.InsertCall(at(newCatComes, 21), [&burst] {
        burst.SetActive(true);
        burst.Need<SkeletonGraphic>().ClearTracks();
        burst.Need<SkeletonGraphic>().Play(0, "animation", false);
    });
    // The fill goes from black to white in 3 frames while it still covers the cat, together with
    // the burst and the leap to 1.8242. The next step then takes the fill away and uncovers the
    // cat's own colours.
    rwdSeq.Insert(at(newCatComes, 21), Tween::Value(&after, 0, 1, at(0, 3), [&after](float light) { after.material.Set("_FillColor", Color{light, light, light, 1}); }));
    rwdSeq.Insert(at(newCatComes, 28), Fill(after, 1, 0, 6));
    rwdSeq.InsertCall(at(revealed, 0), [this, newCat] { Reveal(newCat); });
}

void CommonWelcomeCat::Reveal(int newCat) {
    Need<FMODSoundPlayer>("SuccessEffect").StopAllSound();
    PlayOnce(fmodEvent_SC_wow);
    PlayBgm(fmodEvent_SC_BGM_2);
    // This short wait is a sequence of its own, apart from rwdSeq. The show may have ended within
    // these 10 frames, hence the look at `playing` before the sound.
    Sequence(this).Wait(10 * frame).AppendCall([this] {
        if (playing) PlayOnce(fmodEvent_SC_lucky);
    });
    ShowRank(newCat, 0.5f);
    auto& stage = Need<SkeletonGraphic>("SwitchCat/Skg_SwitchCat");
    // The same stage figure gets another skeleton; it must be rebuilt before the new animations
    // are started on it.
    stage.skeleton = Figures::Find("Stage/after");
    stage.Rebuild();
    stage.Play(0, "Start", false);
    stage.Queue(0, "Idle", true);
    StandStill();
}
