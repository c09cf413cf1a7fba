#include <fstream>

#include <gtest/gtest.h>

#include "engine/sound/Sound.h"

using namespace Corvane::Engine;

namespace {

void Append(std::string& bytes, uint32_t value, int size) {
    for (int i = 0; i < size; ++i) bytes += char(value >> 8 * i);
}

/// A tone as a WAV file with 16 bits per sample.
std::string ToneFile(double seconds, uint32_t rate, uint32_t channels) {
    std::string samples;
    for (int i = 0; i < int(seconds * rate); ++i) {
        for (uint32_t channel = 0; channel < channels; ++channel)
            Append(samples, uint32_t(int(8000 * std::sin(i * 0.06))), 2);
    }
    std::string file = "RIFF";
    Append(file, uint32_t(36 + samples.size()), 4);
    file += "WAVEfmt ";
    Append(file, 16, 4);
    Append(file, 1, 2);
    Append(file, channels, 2);
    Append(file, rate, 4);
    Append(file, rate * channels * 2, 4);
    Append(file, channels * 2, 2);
    Append(file, 16, 2);
    file += "data";
    Append(file, uint32_t(samples.size()), 4);
    return file + samples;
}

/// Records the calls that it gets.
class Notebook : public SoundDevice {
public:
    explicit Notebook(std::string& notes) : notes(notes) {}
    int Play(std::shared_ptr<const SoundClip>, float volume, bool loops) override {
        Note("play", ++last, volume);
        if (loops) notes += "loops ";
        return last;
    }
    void SetVolume(int voice, float volume) override { Note("volume", voice, volume); }
    void Stop(int voice) override { Note("stop", voice, 0); }
    void SetPaused(bool isPaused) override { notes += isPaused ? "pause " : "resume "; }

private:
    void Note(const char* what, int voice, float volume) {
        notes += std::string(what) + std::to_string(voice);
        if (volume > 0) notes += "@" + std::to_string(int(std::lround(volume * 100)));
        notes += " ";
    }
    std::string& notes;
    int last = 0;
};

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        std::filesystem::create_directories(folder / "sounds");
        Write("short", ToneFile(0.5, 44100, 2));
        Write("long", ToneFile(2, 22050, 1));
        Write("broken", "RIFF and nothing more");
        world.GetService<Content>().SetFolder(folder);
        source = &world.Create("source").Add<SoundSource>();
        world.RunFrame();
    }
    ~SoundTest() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& name, const std::string& bytes) {
        std::ofstream(folder / "sounds" / (name + ".wav"), std::ios::binary) << bytes;
    }
    void Run(double seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) world.RunFrame();
    }
    void Listen() { world.GetService<SoundSystem>().SetDevice(std::make_unique<Notebook>(notes)); }
    std::string Take() { return std::exchange(notes, {}); }

    std::string notes;
    std::filesystem::path folder = testing::TempDir() + "sound-test";
    World world;
    SoundSource* source;
};

TEST_F(SoundTest, ClipsAreConvertedToOneFormat) {
    Listen();
    EXPECT_NEAR(world.GetService<SoundSystem>().GetClip("short")->Duration(), 0.5, 0.001);
    const auto converted = world.GetService<SoundSystem>().GetClip("long");
    EXPECT_NEAR(converted->Duration(), 2, 0.01);
    EXPECT_EQ(converted->samples[20000], converted->samples[20001]) << "a mono file should play on both channels";
    for (const char* missing : {"broken", "nothing"}) {
        EXPECT_EQ(world.GetService<SoundSystem>().GetClip(missing), nullptr);
        source->PlayOneShot(missing);
        EXPECT_FALSE(source->IsPlaying());
    }
}

TEST_F(SoundTest, ClipsEndInSimulatedTimeWithAndWithoutADevice) {
    for (const bool hasDevice : {false, true}) {
        if (hasDevice) Listen();
        source->Play("long");
        source->PlayOneShot("short");
        Run(1.9);
        EXPECT_TRUE(source->IsPlaying());
        Run(0.2);
        EXPECT_FALSE(source->IsPlaying());
    }
}

TEST_F(SoundTest, SoundsPauseWithTheApp) {
    Listen();
    source->Play("short");
    world.SetPaused(true);
    Run(1);
    EXPECT_TRUE(source->IsPlaying());
    world.SetPaused(false);
    Run(0.6);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Take(), "play1@100 pause resume ");
}

TEST_F(SoundTest, ResumingTheAppKeepsSoundsPausedByTheGame) {
    Listen();
    auto& sounds = world.GetService<SoundSystem>();
    sounds.SetPaused(true);
    world.SetPaused(true);
    world.SetPaused(false);
    EXPECT_EQ(Take(), "pause pause pause ");
    world.SetPaused(true);
    sounds.SetPaused(false);
    EXPECT_EQ(Take(), "pause pause ") << "the app is still in the background";
    world.SetPaused(false);
    EXPECT_EQ(Take(), "resume ");
}

TEST_F(SoundTest, OneShotsOverlapAndKeepTheirVolume) {
    Listen();
    source->SetVolume(0.5f);
    source->Play("long");
    source->PlayOneShot("short", 0.4f);
    source->PlayOneShot("short");
    EXPECT_EQ(Take(), "play1@50 play2@20 play3@50 ");
    source->SetVolume(1);
    EXPECT_EQ(Take(), "volume1@100 volume2@40 volume3@100 ");
    source->Play();
    EXPECT_EQ(Take(), "stop1 play4@100 ") << "a new clip replaces only the previous clip";
    source->Stop();
    EXPECT_EQ(Take(), "stop2 stop3 stop4 ");
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, LoopsPlayUntilDeactivated) {
    Listen();
    source->loops = true;
    source->Play("short");
    Run(3);
    EXPECT_TRUE(source->IsPlaying());
    source->GetObject().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Take(), "play1@100 loops stop1 ");
    source->PlayOneShot("short");
    EXPECT_EQ(Take(), "") << "an inactive source is silent";
}

TEST_F(SoundTest, SpeakersHaveALimitedNumberOfVoices) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const auto speakers = SoundSystem::OpenDefaultDevice();
    ASSERT_NE(speakers, nullptr);
    const auto clip = world.GetService<SoundSystem>().GetClip("long");
    const int first = speakers->Play(clip, 1, false);
    speakers->Stop(first);
    const int second = speakers->Play(clip, 3, true);
    EXPECT_NE(first, second) << "an old number must not refer to a new voice";
    speakers->Stop(first);
    for (int i = 0; i < 31; ++i) EXPECT_GE(speakers->Play(clip, 0.1f, true), 0);
    EXPECT_EQ(speakers->Play(clip, 1, false), -1) << "all voices are in use, including the second one";
    speakers->Stop(second);
    EXPECT_GE(speakers->Play(clip, 1, false), 0);
}

}  // namespace
