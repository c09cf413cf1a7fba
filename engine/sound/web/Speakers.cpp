#include <emscripten.h>

#include "engine/sound/Mixer.h"

namespace Corvane::Engine {

namespace {

constexpr int kFramesPerRequest = 1024;

/// Plays the mix in the browser. The web page calls Fill() whenever it needs more samples, as planar floats from -1 to
/// 1: first the left channel, then the right one.
class Speakers final : public Mixer {
public:
    Speakers();
    ~Speakers() override;

    const float* Fill() {
        std::array<int16_t, kFramesPerRequest * SoundClip::kChannels> mixed;
        Mix(mixed);
        for (size_t i = 0; i < mixed.size(); ++i) {
            samples[i % SoundClip::kChannels * kFramesPerRequest + i / SoundClip::kChannels] = float(mixed[i]) / 32768;
        }
        return samples.data();
    }

private:
    std::array<float, kFramesPerRequest * SoundClip::kChannels> samples{};
};

extern "C" EMSCRIPTEN_KEEPALIVE const float* FillSpeakers(Speakers* speakers) { return speakers->Fill(); }

// See web/page/sound.js.
// clang-format off
EM_JS(void, PageOpenSound, (Speakers* speakers, int rate, int channels, int count), {
    Module.page.openSound(rate, channels, count, () => {
        const from = _FillSpeakers(speakers) / 4;
        return Array.from({length: channels}, (_, side) => HEAPF32.subarray(from + side * count, from + (side + 1) * count));
    });
});
EM_JS(void, PageCloseSound, (), { Module.page.closeSound(); });
// clang-format on

Speakers::Speakers() { PageOpenSound(this, SoundClip::kSampleRate, SoundClip::kChannels, kFramesPerRequest); }
Speakers::~Speakers() { PageCloseSound(); }

}  // namespace

std::unique_ptr<SoundDevice> SoundSystem::OpenDefaultDevice() { return std::make_unique<Speakers>(); }

}  // namespace Corvane::Engine
