#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/base/Log.h"
#include "engine/sound/Sound.h"

namespace Corvane::Engine {

namespace {

constexpr int kChannels = 32, kSamplesAtOnce = 1024;

/// The mixer's channels; the number of a voice is its channel and how many voices came before.
class Speakers final : public SoundDevice {
public:
    ~Speakers() override {
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    int Play(std::shared_ptr<const SoundClip> clip, float volume, bool loops) override {
        int free = 0;
        while (free < kChannels && Mix_Playing(free)) ++free;
        const int voice = ++voices * kChannels + free;
        if (free == kChannels) return -1;  // nobody hears one more

        Channel& channel = channels[size_t(free)];
        channel.voice = voice;
        channel.clip = std::move(clip);
        const auto& samples = channel.clip->samples;
        // The mixer only reads them.
        auto* const bytes = reinterpret_cast<uint8_t*>(const_cast<int16_t*>(samples.data()));
        channel.chunk = {0, bytes, uint32_t(samples.size() * sizeof(int16_t)), MIX_MAX_VOLUME};
        Mix_Volume(free, Loudness(volume));
        Mix_PlayChannel(free, &channel.chunk, loops ? -1 : 0);
        if (isPaused) Mix_Pause(free);
        return voice;
    }
    void SetVolume(int voice, float volume) override {
        if (IsPlaying(voice)) Mix_Volume(voice % kChannels, Loudness(volume));
    }
    void Stop(int voice) override {
        if (IsPlaying(voice)) Mix_HaltChannel(voice % kChannels);
    }
    void SetPaused(bool value) override {
        isPaused = value;
        isPaused ? Mix_Pause(-1) : Mix_Resume(-1);
    }

private:
    struct Channel {
        int voice = -1;
        std::shared_ptr<const SoundClip> clip;
        Mix_Chunk chunk{};
    };
    static int Loudness(float volume) { return int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f); }
    bool IsPlaying(int voice) const { return voice >= 0 && channels[size_t(voice % kChannels)].voice == voice; }

    std::array<Channel, kChannels> channels;
    int voices = 0;
    bool isPaused = false;
};

}  // namespace

std::unique_ptr<SoundDevice> Sounds::OpenSpeakers() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        if (Mix_OpenAudioDevice(SoundClip::kRate, AUDIO_S16SYS, SoundClip::kChannels, kSamplesAtOnce, nullptr, 0) ==
            0) {
            Mix_AllocateChannels(kChannels);
            return std::make_unique<Speakers>();
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Log::Warning(std::string("no sound: ") + SDL_GetError());
    return nullptr;
}

}  // namespace Corvane::Engine
