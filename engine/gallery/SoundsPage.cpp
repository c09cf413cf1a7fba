// Demonstrates sounds that overlap, each with its own volume. Without a sound device, they end in simulated time.

#include "engine/base/Format.h"
#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"
#include "engine/sound/Sound.h"

namespace Corvane::Engine {

namespace {

class SoundsPage : public GalleryPage {
public:
    static void Describe(Type<SoundsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "All sounds of the game. Press several buttons to play them at the same time.";
    }
    float DisplayTime() const override { return 4; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        source = &GetObject().Add<SoundSource>();
        Object& panel = *GetWorld().Spawn("gallery/icons", &UiArea());
        const auto addresses = GetWorld().GetService<Content>().ListFiles("sounds", ".ogg");
        for (const std::string& address : addresses) {
            const std::string clip = address.substr(std::string_view("sounds/").size());
            AddGridButton(panel, clip, {226, 56}, [this, clip] { source->PlayOneShot(clip); });
            if (address == addresses.front()) source->PlayOneShot(clip);
        }
    }

    void Update() override {
        if (hasEnded || source->IsPlaying()) return;
        hasEnded = true;
        ReportLine("sound playing=no");
    }

private:
    Ref<SoundSource> source;
    bool hasEnded = false;
};

const GalleryPageRegistration<SoundsPage> kSoundsPage("sounds", 80);

}  // namespace

}  // namespace Corvane::Engine
