// The sounds of the game by their type, and music that fades.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/foundation/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

class AudioPage : public GalleryPage {
public:
    static void Describe(Type<AudioPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Note() const override {
        return "Twenty-five kinds of sounds. The same kind starts only once in a tenth of a second. Music fades in and out.";
    }
    float ShowTime() const override { return 8; }

    void OnCreate() override {
        LookAt({0, 3, 40}, 60, 12);
        Object& audio = *GetWorld().Spawn("audio", &GetObject());
        manager = audio.Get<AudioManager>();
        music = audio.GetInChildren<AudioMusic>();
        Object& panel = *GetWorld().Spawn("gallery/icons", &Board());
        for (int type = 1; type <= int(SoundType::AchievementClaim); ++type) {
            AddButton(panel, EnumName(SoundType(type)), [this, type] { manager->PlayRandomSoundOfType(SoundType(type), true); });
        }
        AddButton(panel, "Music", [this] { isMusicOn ? music->FadeOut() : music->FadeIn(), isMusicOn = !isMusicOn; });
    }

    void OnStart() override {
        if (!GetWorld().isWatched) StartRoutine(PlayAll());
    }

private:
    void AddButton(Object& parent, std::string_view name, std::function<void()> press) {
        constexpr int kColumns = 4;
        const int next = int(parent.Children().size());
        Object& button = *GetWorld().Spawn("ui/button", &parent);
        Rect& rect = *button.GetRect();
        rect.SetAnchor({0, 1});
        rect.SetPosition({238 * float(next % kColumns) + 143, -106 * float(next / kColumns) - 70});
        rect.SetSize({226, 92});
        button.Find("Label")->Get<Text>()->size = 26;
        button.Find("Label")->Get<Text>()->SetContent(name);
        button.Get<Button>()->clicked.Subscribe(&button, std::move(press));
    }
    Routine PlayAll() {
        for (int type = 1; type <= int(SoundType::AchievementClaim); ++type) {
            manager->PlayRandomSoundOfType(SoundType(type), true);
            Say(Format("sound type={0} playing={1}", EnumName(SoundType(type)), manager->IsPlaying() ? "yes" : "no"));
            co_await RealSeconds(0.15f);
        }
    }

    Ref<AudioManager> manager;
    Ref<AudioMusic> music;
    bool isMusicOn = false;
};

const RegisterPage<AudioPage> kPage("audio", 140);

}  // namespace

}  // namespace Corvane::KeldarFootball
