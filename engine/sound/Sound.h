#pragma once

#include "engine/content/Asset.h"

namespace Corvane::Engine {

/// Interleaved stereo samples at 44,100 Hz.
struct SoundClip {
    static constexpr int kSampleRate = 44100, kChannels = 2;
    size_t sampleCount = 0;                ///< total number of samples, decoded or not
    mutable std::vector<int16_t> samples;  ///< the samples decoded so far
    mutable size_t resumePosition = 0;     ///< where a loop was stopped and will resume

    double Duration() const { return double(sampleCount) / (kSampleRate * kChannels); }
    /// Decodes a WAV file, or opens an Ogg Vorbis file, which DecodeUpTo() decodes later. Returns nullptr for any other
    /// format.
    static Task<std::shared_ptr<const SoundClip>> Decode(std::string bytes);
    /// Decodes a Vorbis file until at least `minSampleCount` samples are available. Called repeatedly during playback,
    /// because decoding a whole song at once would take too long.
    void DecodeUpTo(size_t minSampleCount) const;

private:
    class VorbisDecoder;
    mutable std::shared_ptr<VorbisDecoder> decoder;  // nullptr once everything is decoded
};
/// Loads clips by file name: "whistle" is content/sounds/whistle.wav or whistle.ogg.
template <>
struct AssetLoader<SoundClip> {
    static bool Exists(Content& content, const std::string& address);
    static AssetFactory<SoundClip> CreateFactory(Content& content, const std::string& address);
    /// Loads only the duration of a clip. Used if there is no sound device.
    static AssetFactory<SoundClip> CreateDurationFactory(Content& content, const std::string& address);
};

/// Interface for a sound output, such as the speakers. The game never asks it whether a clip has ended, but computes
/// this from simulated time, so that it behaves the same without sound.
class SoundDevice {
public:
    virtual ~SoundDevice() = default;
    /// Starts a clip at a volume from 0 to 1. Returns a unique voice number, or -1 if all voices are in use.
    virtual int Play(std::shared_ptr<const SoundClip> clip, float volume, bool isLooping) = 0;
    virtual void SetVolume(int voiceId, float volume) = 0;
    virtual void Stop(int voiceId) = 0;
    virtual void SetPaused(bool isPaused) = 0;
};

/// Plays one clip at a time, plus any number of one-shot sounds. A looping clip resumes where it was last stopped, even
/// in another scene, so that players don't always hear the beginning of a song.
class SoundSource : public Component {
public:
    static void Describe(Type<SoundSource>& type);

    Asset<SoundClip> clip;
    bool playsAtStart = false;
    bool loops = false;

    float Volume() const { return volume; }
    void SetVolume(float newVolume);
    /// Plays `clip` and stops the previous clip. One-shot sounds continue.
    void Play();
    void Play(std::string_view address);
    /// Plays a sound once, in addition to all others. `relativeVolume` is relative to Volume().
    void PlayOneShot(std::string_view address, float relativeVolume = 1);
    /// Stops the clip and all one-shots.
    void Stop();
    /// True while the clip or a one-shot sound is playing.
    bool IsPlaying() const;

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override { Stop(); }

private:
    struct Voice {
        int id;
        double endTime;  // when the sound ends, on the clock of SoundSystem::ClockTime(); infinity for a loop
        float relativeVolume;
        bool isOneShot;
    };
    void PlayClip(std::string_view address, float relativeVolume, bool isOneShot);
    template <class Predicate>
    void StopVoices(Predicate shouldStop);

    std::vector<Voice> voices;
    float volume = 1;
};

/// Manages the loaded clips, the output device and the clock of all sounds.
class SoundSystem {
public:
    explicit SoundSystem(World& world);

    /// Starts decoding a clip on a worker thread. Returns true if the clip can be played without a delay.
    bool Preload(std::string_view address);
    /// A clip, or nullptr if it doesn't exist. Clips stay in memory, because they must start without a delay.
    std::shared_ptr<const SoundClip> GetClip(std::string_view address);
    /// Sets the output device, or nullptr for silence. Call this before requesting any clips, because only their
    /// durations are loaded without a device.
    void SetDevice(std::unique_ptr<SoundDevice> value) { device = std::move(value); }
    SoundDevice* Device() const { return device.get(); }
    /// Pauses or resumes all sounds. Sounds also pause while the app is paused.
    void SetPaused(bool value);
    /// The current time of the sound clock, in seconds. The clock stops while sounds are paused.
    double ClockTime() const { return clockTime; }

    /// Opens the speakers. Returns nullptr if there are none.
    static std::unique_ptr<SoundDevice> OpenDefaultDevice();

private:
    World& world;
    std::unique_ptr<SoundDevice> device;
    struct ClipEntry {
        std::shared_ptr<std::shared_ptr<const SoundClip>> clip;  // set by a worker thread
        std::shared_ptr<ThreadPool::Job> decodeJob;              // nullptr once the clip has been requested
    };
    ClipEntry& FindOrLoadClip(std::string_view address);
    std::map<std::string, ClipEntry, std::less<>> clips;
    double clockTime = 0;
    bool isPaused = false;  // by the game; sounds also pause while the app is paused
};

}  // namespace Corvane::Engine
