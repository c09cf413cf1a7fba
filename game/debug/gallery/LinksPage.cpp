// Gallery page with a text that contains links, one of which spans two lines.

#include "engine/gallery/Gallery.h"
#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/foundation/widgets/InfoText.h"

namespace Corvane::KeldarFootball {

namespace {

class LinksPage : public GalleryPage {
public:
    static void Describe(Type<LinksPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Yellow words are links. Each one opens a web page, even if it spans two lines.";
    }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        text = GetWorld().Spawn("gallery/links", &UiArea())->GetInChildren<InfoText>();
    }
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(TouchAll());
    }

private:
    Routine TouchAll() {
        const Vec2 middle = GetWorld().GetService<Screen>().size / 2.0f;
        const float scale = text->GetObject().GetInParents<Canvas>()->ScaleFactor();
        co_await NextFrame();
        for (const InfoText::LinkArea& box : text->LinkAreas()) {
            const Vec2 point = LocalToScreen(text->GetObject(), box.bounds.Center());
            co_await touches.Tap((point - middle) / scale, 1);
        }
    }

    Ref<InfoText> text;
    SimulatedTouches touches{*this};
};

const GalleryPageRegistration<LinksPage> kLinksPage("links", 122);

}  // namespace

}  // namespace Corvane::KeldarFootball
