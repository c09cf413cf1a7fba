#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/sound/Mixer.h"

namespace Corvane::Engine {

namespace {

constexpr int kFramesPerRequest = 1024;

/// Plays the mix through SDL, which requests samples on its own thread. The device is opened when sound is first
/// resumed, because opening it is slow and would delay the first frame.
class Speakers final : public Mixer {
public:
    Speakers() : isAvailable(SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {}
    ~Speakers() override {
        if (device != 0) SDL_CloseAudioDevice(device);
        if (isAvailable) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    bool IsAvailable() const { return isAvailable; }
    void SetPaused(bool isPaused) override {
        Mixer::SetPaused(isPaused);
        if (!isPaused && !std::exchange(isOpen, true)) Open();
    }

private:
    void Open() {
        SDL_AudioSpec wanted{};
        wanted.freq = SoundClip::kSampleRate;
        wanted.format = AUDIO_S16SYS;
        wanted.channels = SoundClip::kChannels;
        wanted.samples = kFramesPerRequest;
        wanted.userdata = this;
        wanted.callback = [](void* speakers, uint8_t* bytes, int size) {
            static_cast<Speakers*>(speakers)->Mix({reinterpret_cast<int16_t*>(bytes), size_t(size) / sizeof(int16_t)});
        };
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (device == 0) return Log::Warning(std::string("no sound: ") + SDL_GetError());
        SDL_PauseAudioDevice(device, 0);
    }

    const bool isAvailable;
    bool isOpen = false;
    SDL_AudioDeviceID device = 0;
};

}  // namespace

std::unique_ptr<SoundDevice> SoundSystem::OpenDefaultDevice() {
    auto speakers = std::make_unique<Speakers>();
    if (speakers->IsAvailable()) return speakers;
    Log::Warning(std::string("no sound: ") + SDL_GetError());
    return nullptr;
}

}  // namespace Corvane::Engine
