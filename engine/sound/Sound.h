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
    /// Decodes a WAV file, or opens an Ogg Vorbis file for DecodeUpTo(). Returns nullptr if `bytes` is neither.
    static Task<std::shared_ptr<const SoundClip>> Decode(std::string bytes);
    /// Decodes a Vorbis file up to `wanted` samples. Playback does this in small steps, because decoding a whole song
    /// at once would take too long.
    void DecodeUpTo(size_t wanted) const;

private:
    class VorbisDecoder;
    mutable std::shared_ptr<VorbisDecoder> decoder;  // nullptr once everything is decoded
};
/// Clips are addressed by file name: "whistle" is content/sounds/whistle.wav or .ogg.
template <>
struct AssetKind<SoundClip> {
    static bool Exists(Content& content, const std::string& address);
    static AssetFactory<SoundClip> Gather(Content& content, const std::string& address);
    /// Reads only the duration, for runs without a sound device.
    static AssetFactory<SoundClip> GatherDuration(Content& content, const std::string& address);
};

/// A sound output, such as the speakers. The end of a clip is determined by simulated time, so that it falls into the
/// same frame with and without a device.
class SoundDevice {
public:
    virtual ~SoundDevice() = default;
    /// Returns a voice number that was never used before, or -1 if all voices are in use. Volumes are from 0 to 1.
    virtual int Play(std::shared_ptr<const SoundClip> clip, float volume, bool loops) = 0;
    virtual void SetVolume(int voice, float volume) = 0;
    virtual void Stop(int voice) = 0;
    virtual void SetPaused(bool isPaused) = 0;
};

/// Plays one clip and any number of one-shots at the same time. A loop resumes where it was stopped, even in another
/// scene, because players would otherwise mostly hear the first bars of a song.
class SoundSource : public Component {
public:
    static void Describe(Type<SoundSource>& type);

    Asset<SoundClip> clip;
    bool playsAtStart = false;
    bool loops = false;

    float Volume() const { return volume; }
    void SetVolume(float newVolume);
    /// Plays `clip`. Stops the previous clip, but not the one-shots.
    void Play();
    void Play(std::string_view address);
    /// Plays a clip in addition to everything else.
    void PlayOneShot(std::string_view address, float loudness = 1);
    /// Stops the clip and all one-shots.
    void Stop();
    /// True while the clip or a one-shot is playing.
    bool IsPlaying() const;

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override { Stop(); }

private:
    struct Voice {
        int id;
        double endTime;  // when the sound ends, on the clock of SoundSystem::Time(); infinity for a loop
        float relativeVolume;
        bool isOneShot;
    };
    void PlayClip(std::string_view address, float loudness, bool isOneShot);
    template <class Match>
    void StopVoices(Match match);

    std::vector<Voice> voices;
    float volume = 1;
};

/// Owns the clips, the output device and the clock of all sounds.
class SoundSystem {
public:
    explicit SoundSystem(World& world);

    /// Starts decoding a clip on a worker thread. Returns whether it can be played without a delay, which is always
    /// true if World::waitsForWorkers is set.
    bool Preload(std::string_view address);
    /// Returns a clip, or nullptr if it doesn't exist. Clips stay in memory, because they are short and must start
    /// immediately.
    std::shared_ptr<const SoundClip> GetClip(std::string_view address);
    /// Sets the output device. Without one, everything plays silently. Set the device before any clip is requested,
    /// because clips that are requested without a device have a duration, but no samples.
    void SetDevice(std::unique_ptr<SoundDevice> value) { device = std::move(value); }
    SoundDevice* Device() const { return device.get(); }
    /// Pauses all sounds. This also happens while the app is paused.
    void SetPaused(bool value);
    /// The clock of all sounds, in seconds. It stops while sounds are paused.
    double Time() const { return time; }

    /// Opens the speakers. Returns nullptr if there are none.
    static std::unique_ptr<SoundDevice> OpenSpeakers();

private:
    World& world;
    std::unique_ptr<SoundDevice> device;
    struct ClipEntry {
        std::shared_ptr<std::shared_ptr<const SoundClip>> clip;  // set by a worker thread
        std::shared_ptr<Workers::Job> decodeJob;                 // nullptr once the clip has been requested
    };
    ClipEntry& FindOrLoad(std::string_view address);
    std::map<std::string, ClipEntry, std::less<>> clips;
    double time = 0;
    bool isPaused = false;  // by the game; sounds also pause while the app is paused
};

}  // namespace Corvane::Engine
