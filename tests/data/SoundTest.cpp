/*
 * Tests the sound layers from the making of a clip up to the players on a screen. Sounds are made
 * from their event names, played through event or channel managers, and observed through the names
 * that are playing and the loudness of the mix. Time moves only through Advance, so fades, ends of
 * clips and limits on repetition are checked at chosen moments. Tests that measure loudness use
 * clips of constant level, which makes the expected value a plain product.
 */
#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/SoundMaker.h"
#include "data/SoundManager.h"
#include "support/TestGame.h"

namespace {
using Names = std::vector<std::string>;

class SoundTest : public TestGame {
protected:
    // Stops the music the game begins with and waits out its fade, so that a test starts with
    // nothing playing.
    void SetUp() override {
        TestGame::SetUp();
        Events().StopBgmEvent();
        Advance(FModExtensions::fadeOut);
    }
    static FmodSoundManager& Events() { return FmodSoundManager::GetInstance(); }
    static SoundManager& Channels() { return SoundManager::GetInstance(); }
    // Steps frame by frame and keeps the peak, since a single reading could miss a short sound:
    // 0.1 seconds are 6 readings.
    float LoudestOf(double seconds) {
        float loudest = 0;
        for (int i = 0; i < seconds * 60; ++i) {
            Advance(1.0 / 60);
            loudest = std::max(loudest, Audio::Loudness());
        }
        return loudest;
    }
    // A constant level of 8192 out of 32768 gives a loudness of 0.25 before volumes. There are two
    // samples per moment, one for each ear, hence the factor 2.
    static AudioClipPtr Tone(const std::string& name, double seconds) {
        return std::make_shared<AudioClip>(AudioClip{name, std::vector<std::int16_t>(static_cast<std::size_t>(seconds * Audio::Rate) * 2, 8192)});
    }
};

TEST_F(SoundTest, EveryEventIsHeardAndFitsItsName) {
    const struct {
        const char* path;
        bool music, looping;
        double shortest, longest;
    } cases[] = {
        {"event:/Common/tapButton", false, false, 0.05, 0.4},
        {"event:/Common/sfx_story_talking", false, false, 0.05, 0.4},
        {"event:/Common/ct_achiBGM", false, false, 0.5, 2},          // a fanfare in spite of its name
        {"event:/Indoor/Hall/sfx_cat_runing", false, true, 0.2, 2},
        {"event:/Indoor/MiniGame/miniGameKeyStar9", false, false, 0.3, 2},
        {"event:/SomewhereNew/thing", false, false, 0.05, 1},
        {"event:/MainBGM/hotel", true, true, 45, 100},
        {"event:/DorAderorozo/cd_invite", true, true, 45, 100},
    };
    // The names are bound by position, so they must keep the order of the struct's fields.
    for (const auto& [path, music, looping, shortest, longest] : cases) {
        EXPECT_EQ(IsMusic(path), music) << path;
        EXPECT_EQ(IsLooping(path), looping) << path;
        const AudioClip clip = MakeSound(path);
        EXPECT_GT(clip.Length(), shortest) << path;
        EXPECT_LT(clip.Length(), longest) << path;
        // Only the highest positive sample is looked at. The bounds keep a clip audible but well
        // below the limit of 32767, which leaves room for several at once.
        const int peak = *std::max_element(clip.samples.begin(), clip.samples.end());
        EXPECT_GT(peak, 2000) << path;
        EXPECT_LT(peak, 20000) << path;
    }
    // Different event names may lead to the same sound, down to the last sample.
    EXPECT_EQ(MakeSound("event:/Adventure/HurtCat").samples, MakeSound("event:/Indoor/Hall/sfx_cat_angry").samples);
}

TEST_F(SoundTest, APileOfCoinsIsNoCrack) {
    const std::string coin = "event:/Indoor/coin";
    FModEvent event(coin);
    ASSERT_TRUE(event.Init());
    float loudest = 0;
    int heard = 0;
    for (int i = 0; i < 60; ++i) {
        // PlayOneshot tells whether it began a sound. Sixty requests come within 0.4 seconds,
        // under 7 milliseconds apart, and between 6 and 29 of them have to be let through.
        heard += event.PlayOneshot();
        Advance(0.4 / 60);
        loudest = std::max(loudest, Audio::Loudness());
    }
    EXPECT_GT(heard, 5);
    EXPECT_LT(heard, 30) << "what begins in the same moment would only be louder";
    EXPECT_LT(loudest, 0.95f);
    for (const char* often : {"event:/Common/tapButton", "event:/Indoor/Interact/catSatisfiedFemale"}) {
        // A sound heard often has several takes, so that repeats do not sound alike; the next line
        // needs at least takes 0 and 1.
        ASSERT_GT(TakesOf(often), 2) << often;
        EXPECT_NE(MakeSound(often, 0).samples, MakeSound(often, 1).samples) << often;
    }
}

TEST_F(SoundTest, MusicGoesOnUntilAnotherIsWantedOrThePlayerLeaves) {
    Events().ChangeBgmEvent("event:/MainBGM/hotel");
    Advance(0.5);
    // Asking for the music that is already on must not start it a second time, so one name is left
    // in the list.
    Events().ChangeBgmEvent("event:/MainBGM/hotel");
    EXPECT_EQ(Audio::Playing(), Names{"event:/MainBGM/hotel"});
    Events().ChangeBgmEvent("event:/MainBGM/kitchen");
    EXPECT_EQ(Audio::Playing().size(), 2u) << "the old one fades out";
    Advance(1);
    EXPECT_EQ(Audio::Playing(), Names{"event:/MainBGM/kitchen"});
    // Kept to show that the manager survives a new login as the same object; only its music stops.
    const FmodSoundManager* manager = &Events();
    GameManager::GetInstance().Relogin();
    EXPECT_TRUE(Events().isBGMStopped());
    Advance(4);
    EXPECT_EQ(&Events(), manager);
    // The same tune as before the login has to start again, so the manager must have forgotten it
    // when it stopped.
    Events().ChangeBgmEvent("event:/MainBGM/kitchen");
    EXPECT_FALSE(Events().isBGMStopped());
    // A name that leads out of the events brings no music, and what was playing stops too.
    Events().ChangeBgmEvent("event:/../../secret");
    EXPECT_TRUE(Events().isBGMStopped());
}

TEST_F(SoundTest, MusicIsLoweredWhileSomebodyWantsItSoAndTheVolumeIsKept) {
    const AudioSourcePtr music = AudioSource::Create(Tone("music", 1), {&Audio::Group(FmodSoundManager::BgmVcaPath), true});
    music->Play();
    // Two holds lower the music. Dropping one must change nothing while the other is still held.
    Lock::Hold tune = Events().IntoHighlightMode(), chest = Events().IntoHighlightMode();
    FmodSoundManager::BgmVolume = 0.5f;
    Events().ApplyVolumeSettings();
    chest = nullptr;
    Advance(1);
    // Clip level 0.25, player's volume 0.5 and the lowering to 0.3 multiply to 0.0375. Without a
    // hold it is 0.125, far outside the tolerance.
    EXPECT_NEAR(Audio::Loudness(), 0.25 * 0.5 * 0.3, 0.01);
    tune = nullptr;
    Advance(1);
    EXPECT_NEAR(Audio::Loudness(), 0.25 * 0.5, 0.01);
    music->Stop();
    Channels().SetMute(true);
    for (const char* group : {FmodSoundManager::BgmVcaPath, FmodSoundManager::SfxVcaPath}) EXPECT_EQ(Audio::Group(group).Volume(), 0);
    Channels().MuteSFXWhilePause(true);
    EXPECT_TRUE(Channels().BGMStatus());
    // Volume and muting are kept apart and both outlive a restart: the stored 0.5 stays while the
    // value in use is 0, and comes back on unmuting.
    Relaunch();
    EXPECT_FLOAT_EQ(FmodSoundManager::BgmVolume, 0.5f);
    EXPECT_EQ(Channels().GetMusicVal(), 0) << "muted is muted";
    Channels().SetMute(false);
    EXPECT_FLOAT_EQ(Channels().GetMusicVal(), 0.5f);
    EXPECT_FLOAT_EQ(Channels().GetEffectVal(), SoundManager::DefaultSoundVolume);
}

TEST_F(SoundTest, APlayerKeepsOneInstanceOfALoopAndTakesItAlong) {
    const std::string run = "event:/Indoor/Hall/sfx_cat_runing", click = "event:/Common/tapButton";
    GameObject& screen = GameObject::Create("Screen");
    FMODSoundPlayer& player = screen.Add<FMODSoundPlayer>();
    // An empty name and an unknown one are accepted and must not keep the good one from being
    // registered.
    player.Init({run, "", "nowhere"});
    player.PlaySound(run);
    player.PlaySound(run);
    player.PlayOneShot(click);  // not registered
    EXPECT_EQ(Audio::Playing(), Names{run});
    player.StopSound(run);
    Advance(1);
    EXPECT_EQ(Audio::Playing(), Names{});
    player.PlaySound(run);
    // Needs no registration, unlike PlayOneShot on the player. The click ends by itself within the
    // 2 seconds while the loop goes on.
    FMODSoundPlayer::JustPlayOneShot(click);
    EXPECT_EQ(Audio::Playing(), (Names{run, click}));
    Advance(2);
    EXPECT_EQ(Audio::Playing(), Names{run});
    screen.Destroy();
    Advance(1);
    EXPECT_EQ(Audio::Playing(), Names{});
}

TEST_F(SoundTest, EffectsOfAPauseAreNeverHeardAndCanBeStopped) {
    const std::string click = "event:/Common/tapButton";
    Audio::PauseAll(true);
    // The second round uses a new player for the same event, so anything the first left behind
    // would show.
    for (const char* name : {"First", "Second"}) {
        GameObject& screen = GameObject::Create(name);
        FMODSoundPlayer& player = screen.Add<FMODSoundPlayer>();
        player.Init({click});
        player.PlaySound(click);
        player.StopSound(click);
        player.PlaySound(click);
        player.StopAllSound();
        screen.Destroy();
        Advance(0.1);
    }
    // An effect asked for during the pause is dropped, not saved up for the moment the pause ends.
    FMODSoundPlayer::JustPlayOneShot("event:/Common/ding");
    Audio::PauseAll(false);
    EXPECT_EQ(Audio::Playing(), Names{});
}

TEST_F(SoundTest, TheEleventhEffectTakesTheFirstChannel) {
    using Type = SoundManager::ChannelType;
    // Each tone lasts 9 seconds and all eleven start within about one, so none ends by itself.
    // There are ten channels, and number 10 takes that of number 0.
    for (int i = 0; i <= 10; ++i) {
        Channels().PlaySound(Tone(std::to_string(i), 9), false, 0, 0, 0, Type::Default, false);
        Advance(0.1);
    }
    Names playing = Audio::Playing();
    // Names are sorted as text, which puts "10" right after "1".
    std::sort(playing.begin(), playing.end());
    EXPECT_EQ(playing, (Names{"1", "10", "2", "3", "4", "5", "6", "7", "8", "9"}));
    Channels().StopSoundEffect("3");
    // Silent but not stopped: the nine tones left, a quarter of full level each, are loud together
    // as soon as they are made real again.
    Channels().SetVirtualAllSFX();
    Advance(0.1);
    EXPECT_EQ(LoudestOf(0.1), 0);
    Channels().SetAllVirtualSFXPlay();
    EXPECT_GT(LoudestOf(0.1), 0.9f);
    Channels().StopAllSound();
    Advance(0.1);
    EXPECT_EQ(Audio::Playing(), Names{});
}

TEST_F(SoundTest, MusicBelowComesBackWhereItWouldBeAndTheLastOneBeginsAgain) {
    using Type = SoundManager::ChannelType;
    Channels().PlaySound(Tone("long", 3), false, 0, 0, 0, Type::Default, true);
    Advance(0.5);
    // Begins at 0.5 seconds and is over before 1.7, when the long one is heard again. That one
    // runs on by the clock: it is still in its first round at 2.9 and, being the last one left,
    // has begun again at 3.2.
    Channels().PlaySound(Tone("short", 1), false, 0, 0, 0.2, Type::Strong, true);
    Advance(0.5);
    EXPECT_NEAR(Audio::Loudness(), 0.25 * 0.8, 0.01) << "only one is heard";
    Advance(0.7);
    EXPECT_EQ(Audio::Playing(), Names{"long"});
    EXPECT_NEAR(Audio::Loudness(), 0.25 * 0.8, 0.01);
    Advance(1.2);
    EXPECT_EQ(Audio::Playing(), Names{"long"});
    Advance(0.3);
    EXPECT_EQ(Audio::Playing(), Names{"long"}) << "again";
    // Taking it off the stack is what ends it; running out only makes it start over.
    Channels().PopABGM("long");
    Advance(0.1);
    EXPECT_EQ(Audio::Playing(), Names{});
}
}  // namespace
