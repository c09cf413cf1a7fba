#pragma once

#include "engine/content/Asset.h"

namespace Corvane::Engine {

/// Samples at 44,100 a second, mono, or left and right in turn.
struct SoundClip {
    std::vector<int16_t> samples;
    int channels = 1;
    float Length() const { return float(samples.size()) / float(channels) / 44100.0f; }
};
/// "whistle" is content/sounds/whistle.wav or .ogg.
template <>
struct AssetKind<SoundClip> {
    static bool Exists(Content& content, const std::string& address);
    static std::shared_ptr<const SoundClip> Read(Content& content, const std::string& address);
};

/// Where sound goes: the machine's speakers, or nowhere. The mixer itself runs in simulated time, so that a clip ends at
/// the same frame with and without a device.
class SoundDevice {
public:
    virtual ~SoundDevice() = default;
    virtual int Play(std::shared_ptr<const SoundClip> clip, float volume, bool loops) = 0;
    virtual void SetVolume(int voice, float volume) = 0;
    virtual void Stop(int voice) = 0;
    virtual void SetPaused(bool isPaused) = 0;
};

/// One voice: a footballer's boots, the crowd, the music. Its volume may change while it plays.
class SoundSource : public Component {
public:
    static void Describe(Type<SoundSource>& type);

    /// Played by Play and at the start if it says so.
    std::string clip;
    bool playsAtStart = false;
    bool loops = false;

    float Volume() const { return volume; }
    void SetVolume(float value);
    /// Plays its clip from the beginning, instead of what it plays.
    void Play();
    void Play(std::string_view address);
    /// Beside whatever it plays, and beside other ones.
    void PlayOneShot(std::string_view address, float loudness = 1);
    /// Its clip, not its one-shots.
    void Stop();
    /// Its clip or any one-shot sounds.
    bool IsPlaying() const;

    void OnStart() override;
    void OnDisable() override;

private:
    struct Voice {
        int id;
        double ends;  // real time; below 0 for a loop
        float loudness;
        bool isOneShot;
    };
    void Begin(std::string_view address, float loudness, bool isOneShot);
    std::vector<Voice> voices;
    float volume = 1;
};

class Sounds {
public:
    explicit Sounds(World& world);
    ~Sounds();

    /// Sound clips stay in memory once read: they are short and must start at once.
    std::shared_ptr<const SoundClip> Clip(std::string_view address);
    void SetDevice(std::unique_ptr<SoundDevice> device);
    SoundDevice* Device() const { return device.get(); }
    float masterVolume = 1;
    void SetPaused(bool isPaused);

    /// The machine's speakers; none when there are none.
    static std::unique_ptr<SoundDevice> OpenSpeakers();

private:
    World& world;
    std::unique_ptr<SoundDevice> device;
    std::map<std::string, std::shared_ptr<const SoundClip>, std::less<>> clips;
};

}  // namespace Corvane::Engine
