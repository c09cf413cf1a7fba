// Demonstrates text in different sizes, styles and languages, with tags.

#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

class TextsPage : public GalleryPage {
public:
    static void Describe(Type<TextsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "One typeface in three styles, sharp at every size. Named colours are defined in content/styles.";
    }
    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        GetWorld().Spawn("gallery/texts", &UiArea());
    }
};

const GalleryPageRegistration<TextsPage> kTextsPage("texts", 70);

}  // namespace

}  // namespace Corvane::Engine
