/*
 * Plays flat tones through the audio engine and checks the loudness while time is stepped by hand.
 * The fixture starts Audio on a silent driver and stops it after the test, Tone makes the clips,
 * and After moves time on in hundredths of a second. The times of the calls in a test add up,
 * since Audio keeps its state between them.
 */
#include "engine/Audio.h"

#include <gtest/gtest.h>

namespace {
AudioClipPtr Tone(double seconds) {  // at half the loudness that there is
    // 16384 of 32768 is 0.5, and as the wave is flat it doesn't matter where it is sampled.
    return std::make_shared<AudioClip>(AudioClip{"tone", std::vector<std::int16_t>(static_cast<std::size_t>(seconds * Audio::Rate) * 2, 16384)});
}

class AudioTest : public testing::Test {
protected:
    void SetUp() override {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Audio::Start(false);
    }
    void TearDown() override { Audio::Stop(); }
    static float After(double seconds) {  // how loud it is then
        // The tiny allowance keeps a rounding error in the sum from adding a frame.
        for (double passed = 0; passed < seconds - 1e-9; passed += 0.01) Audio::Frame(0.01);
        return Audio::Loudness();
    }
};

TEST_F(AudioTest, SoundsNeedNobodyWhoHoldsThemAndALoopThatIsForgottenEnds) {
    AudioSource::Create(Tone(0.2), {})->Play(0.05, 0.1);
    EXPECT_EQ(After(0.09), 0);
    EXPECT_NEAR(After(0.1), 0.5, 0.01);
    EXPECT_EQ(After(0.1), 0);
    EXPECT_TRUE(Audio::Playing().empty());

    AudioSourcePtr loop = AudioSource::Create(Tone(0.2), {.looping = true});
    loop->Play();
    EXPECT_NEAR(After(0.9), 0.5, 0.01);
    loop = nullptr;
    EXPECT_EQ(After(0.2), 0);
}

TEST_F(AudioTest, AStoppedSoundFadesAndCanBeginAgain) {
    const AudioSourcePtr source = AudioSource::Create(Tone(9), {});
    source->SetVolume(0.5f);
    source->Play();
    EXPECT_NEAR(After(0.1), 0.25, 0.01);
    source->Stop(0.4);
    EXPECT_FALSE(source->Playing());
    // Half of the 0.4 seconds are over, so half of 0.25 is left.
    EXPECT_NEAR(After(0.2), 0.125, 0.01);
    source->Play();
    EXPECT_NEAR(After(0.5), 0.25, 0.01);
    source->Stop();
    EXPECT_EQ(After(0.02), 0);
}

TEST_F(AudioTest, AGroupHasOneVolumeAndStepsBackWhileAnotherSoundDimsIt) {
    AudioGroup& group = Audio::Group("test");
    group.SetVolume(0.5f);
    const AudioSourcePtr music = AudioSource::Create(Tone(9), {.group = &group}), silence = AudioSource::Create(
        std::make_shared<AudioClip>(AudioClip{"", std::vector<std::int16_t>(800)}), {.looping = true, .dims = &group});
    music->Play();
    EXPECT_NEAR(After(0.1), 0.25, 0.01);
    silence->Play();
    // Dimming takes the group down to 0.3: 0.5 * 0.5 * 0.3 = 0.075, and 0.15 once its own volume
    // is 1.
    EXPECT_NEAR(After(0.5), 0.075, 0.01);
    group.SetVolume(1);
    EXPECT_NEAR(After(0.5), 0.15, 0.01);
    silence->Stop(0.1);
    EXPECT_NEAR(After(0.5), 0.5, 0.01);
}

TEST_F(AudioTest, APauseStopsEverySoundAndTheClock) {
    const AudioSourcePtr source = AudioSource::Create(Tone(0.2), {});
    source->Play();
    After(0.1);
    Audio::PauseAll(true);
    const double clock = Audio::Clock();
    EXPECT_EQ(After(1), 0);
    EXPECT_EQ(Audio::Clock(), clock);
    Audio::PauseAll(false);
    // 0.15 of the 0.2 seconds are played; had the pause counted, the tone would be over.
    EXPECT_NEAR(After(0.05), 0.5, 0.01);
}

TEST_F(AudioTest, AFileOfAnotherRateKeepsItsLength) {
    // The length is given because the header holds zero bytes, which would end the string early.
    const std::string header("RIFF\x64\x2b\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x11\x2b\0\0\x11\x2b\0\0\1\0\x08\0data\x40\x2b\0\0", 44);  // 11,025 a second, 8 bit
    const AudioClipPtr clip = Audio::Read(header + std::string(0x2b40, '\xc0'), "file");
    EXPECT_EQ(Audio::Read("no sound", "damaged"), nullptr);
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Length(), 11072 / 11025.0, 0.01);
    // Eight-bit samples are unsigned around 128: (192 - 128) * 256 = 16384.
    EXPECT_NEAR(clip->samples[20000], 16384, 200);
}
}  // namespace
