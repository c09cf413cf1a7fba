#pragma once

#include <array>
#include <fstream>
#include <mutex>

#include "engine/sound/Sound.h"

namespace Corvane::Engine {

/// Mixes all playing sounds. A limiter lowers the gain during peaks to prevent clipping. Volume changes and stopped
/// sounds are faded to prevent clicks.
class Mixer : public SoundDevice {
public:
    static constexpr int kMaxVoices = 32;

    int Play(std::shared_ptr<const SoundClip> clip, float volume, bool isLooping) override;
    void SetVolume(int voiceId, float volume) override;
    void Stop(int voiceId) override;
    void SetPaused(bool isPaused) override;

    /// Fills `samples` with the next part of the mix, as interleaved stereo. Can be called from any thread.
    void Mix(std::span<int16_t> samples);

private:
    struct Voice {
        int id = -1;
        std::shared_ptr<const SoundClip> clip;  // nullptr if the voice is free
        size_t samplePosition = 0;
        float volume = 0, targetVolume = 0, volumeStep = 0;
        bool isLooping = false, isFadingOut = false;
    };
    static constexpr size_t kBlockSize = 128 * SoundClip::kChannels;
    using Block = std::array<float, kBlockSize>;

    Voice* FindVoice(int id);
    void MixVoice(Block& block, Voice& voice) const;
    static void ApplyGain(Block& block, float startGain, float endGain);
    void MixBlock();

    std::mutex mutex;
    std::array<Voice, kMaxVoices> voices;
    int lastVoiceId = -1;
    bool isPaused = false, isPausedInNextBlock = false;
    // The limiter looks one block ahead, so that it can lower the gain before a peak.
    Block nextBlock{}, currentBlock{};
    float nextBlockMaxGain = 1, currentGain = 1;
    size_t blockPosition = kBlockSize;
};

/// Records the mix to a WAV file, based on simulated time instead of real time.
class SoundRecorder final : public Mixer {
public:
    explicit SoundRecorder(const std::filesystem::path& path);
    void Record(double seconds);
    /// Finishes the file. If it couldn't be written completely, deletes it and returns false.
    bool Finish();

private:
    void WriteHeader();
    const std::filesystem::path path;
    std::ofstream file;
    uint32_t dataSize = 0;
};

}  // namespace Corvane::Engine
