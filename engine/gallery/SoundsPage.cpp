// Sounds overlap, have their own loudness, and end in simulated time when nobody listens.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "engine/sound/Sound.h"

namespace Corvane::Engine {

namespace {

class SoundsPage : public GalleryPage {
public:
    static void Describe(Type<SoundsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Note() const override {
        return "Every clip that ships. Press several: they play beside each other.";
    }
    float ShowTime() const override { return 4; }

    void OnCreate() override {
        LookAt({0, 3, 40}, 60, 12);
        source = &GetObject().Add<SoundSource>();
        Object& panel = *GetWorld().Spawn("gallery/icons", &Board());
        constexpr int kColumns = 4;
        int next = 0;
        for (const std::string& address : GetWorld().Use<Content>().List("sounds", ".wav")) {
            const std::string clip = address.substr(std::string_view("sounds/").size());
            Object& button = *GetWorld().Spawn("ui/button", &panel);
            Rect& rect = *button.GetRect();
            rect.SetAnchor({0, 1});
            rect.SetPosition({238 * float(next % kColumns) + 143, -92 * float(next / kColumns) - 62});
            rect.SetSize({226, 80});
            auto& label = *button.Find("Label")->Get<Text>();
            label.size = 28;
            label.SetContent(clip);
            button.Get<Button>()->clicked.Subscribe(this, [this, clip] { source->PlayOneShot(clip); });
            if (next++ == 0) source->PlayOneShot(clip);
        }
    }

    void Update() override {
        if (hasEnded || source->IsPlaying()) return;
        hasEnded = true;
        Say("sound playing=no");
    }

private:
    Ref<SoundSource> source;
    bool hasEnded = false;
};

const RegisterPage<SoundsPage> kPage("sounds", 80);

}  // namespace

}  // namespace Corvane::Engine
