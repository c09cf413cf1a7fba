// Gallery page with all sound types, and music that fades in and out.

#include "engine/base/Format.h"
#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"
#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Vec2 kSoundButtonSize{226, 92};

class AudioPage : public GalleryPage {
public:
    static void Describe(Type<AudioPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "All sound types. The same type plays at most once every 0.1 s. Music fades in and out.";
    }
    float DisplayTime() const override { return 8; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& audio = *GetWorld().Spawn("audio", &GetObject());
        manager = audio.Get<AudioManager>();
        music = audio.GetInChildren<AudioMusic>();
        Object& panel = *GetWorld().Spawn("gallery/icons", &UiArea());
        for (int type = 1; !EnumName(SoundType(type)).empty(); ++type) {
            AddGridButton(panel, EnumName(SoundType(type)), kSoundButtonSize,
                          [this, type] { manager->PlayRandomSoundOfType(SoundType(type), true); });
        }
        AddGridButton(panel, "Music", kSoundButtonSize,
                      [this] { isMusicOn ? music->FadeOut() : music->FadeIn(), isMusicOn = !isMusicOn; });
    }

    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(PlayAll());
    }

private:
    Routine PlayAll() {
        for (int type = 1; !EnumName(SoundType(type)).empty(); ++type) {
            manager->PlayRandomSoundOfType(SoundType(type), true);
            ReportLine(
                Format("sound type={0} playing={1}", EnumName(SoundType(type)), manager->IsPlaying() ? "yes" : "no"));
            co_await RealSeconds(0.15f);
        }
    }

    Ref<AudioManager> manager;
    Ref<AudioMusic> music;
    bool isMusicOn = false;
};

const GalleryPageRegistration<AudioPage> kAudioPage("audio", 140);

}  // namespace

}  // namespace Corvane::KeldarFootball
