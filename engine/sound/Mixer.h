#pragma once

#include <array>
#include <fstream>
#include <mutex>

#include "engine/sound/Sound.h"

namespace Corvane::Engine {

/// Mixes all playing sounds. The mix never clips, because it gets softer during peaks. It doesn't click either, because
/// sounds that start in the middle of a wave, change their volume or end early fade gradually.
class Mixer : public SoundDevice {
public:
    static constexpr int kVoices = 32;

    int Play(std::shared_ptr<const SoundClip> clip, float volume, bool loops) override;
    void SetVolume(int voice, float volume) override;
    void Stop(int voice) override;
    void SetPaused(bool isPaused) override;

    /// Fills `samples`, left and right alternating. Any thread can call it.
    void Mix(std::span<int16_t> samples);

private:
    struct Voice {
        int number = -1;
        std::shared_ptr<const SoundClip> clip;  // nullptr if the voice is free
        size_t at = 0;
        float volume = 0, target = 0, step = 0;
        bool loops = false, isEnding = false;
    };
    static constexpr size_t kBlock = 128 * SoundClip::kChannels;
    using Block = std::array<float, kBlock>;

    Voice* Find(int number);
    void AddTo(Block& block, Voice& voice) const;
    static void Scale(Block& block, float from, float to);
    void MixBlock();

    std::mutex mutex;
    std::array<Voice, kVoices> voices;
    int lastNumber = -1;
    bool isPaused = false, isMixPaused = false;
    // The sum is computed one block ahead of playback, so that its peaks are known in advance.
    Block coming{}, heard{};
    float comingGain = 1, gain = 1;
    size_t at = kBlock;
};

/// Writes the mix to a WAV file, in simulated time.
class Recording final : public Mixer {
public:
    explicit Recording(const std::filesystem::path& path);
    void Record(double seconds);
    /// Completes the file. Returns false and deletes the file if not all of it could be written.
    bool Finish();

private:
    void WriteHeader();
    const std::filesystem::path path;
    std::ofstream file;
    uint32_t size = 0;
};

}  // namespace Corvane::Engine
