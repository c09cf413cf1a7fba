#pragma once

#include <array>
#include <fstream>
#include <mutex>

#include "engine/sound/Sound.h"

namespace Corvane::Engine {

/// Mixes all playing sounds. A limiter lowers the gain during peaks, so that the mix never clips. Sounds that start in
/// the middle of a wave, change their volume or end early are faded, so that they don't click.
class Mixer : public SoundDevice {
public:
    static constexpr int kMaxVoices = 32;

    int Play(std::shared_ptr<const SoundClip> clip, float volume, bool loops) override;
    void SetVolume(int voice, float volume) override;
    void Stop(int voice) override;
    void SetPaused(bool isPaused) override;

    /// Fills `samples` with interleaved stereo samples. Can be called from any thread.
    void Mix(std::span<int16_t> samples);

private:
    struct Voice {
        int id = -1;
        std::shared_ptr<const SoundClip> clip;  // nullptr if the voice is free
        size_t position = 0;
        float volume = 0, targetVolume = 0, volumeStep = 0;
        bool isLooping = false, isFadingOut = false;
    };
    static constexpr size_t kBlockSize = 128 * SoundClip::kChannels;
    using Block = std::array<float, kBlockSize>;

    Voice* FindVoice(int id);
    void MixVoice(Block& block, Voice& voice) const;
    static void ApplyGain(Block& block, float from, float to);
    void MixBlock();

    std::mutex mutex;
    std::array<Voice, kMaxVoices> voices;
    int lastId = -1;
    bool isPaused = false, isMixPaused = false;
    // Blocks are mixed one block ahead of playback, so that the limiter can lower the gain before a peak.
    Block nextBlock{}, currentBlock{};
    float nextGain = 1, gain = 1;
    size_t blockPosition = kBlockSize;
};

/// Writes the mix to a WAV file, in simulated time.
class SoundRecorder final : public Mixer {
public:
    explicit SoundRecorder(const std::filesystem::path& path);
    void Record(double seconds);
    /// Completes the file. Returns false and deletes the file if not all of it could be written.
    bool Finish();

private:
    void WriteHeader();
    const std::filesystem::path path;
    std::ofstream file;
    uint32_t dataSize = 0;
};

}  // namespace Corvane::Engine
