// Shows all icons in content. The icons are white, so that they can be tinted.

#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

class PicturesPage : public GalleryPage {
public:
    static void Describe(Type<PicturesPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Icons are drawn as shapes and rasterised as large as they are needed.";
    }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        constexpr int kColumns = 8;
        constexpr float kCell = 118;
        constexpr std::string_view kColors[] = {"white", "gold", "green", "highlight"};
        Object& panel = *GetWorld().Spawn("gallery/icons", &UiArea());
        int index = 0;
        for (const std::string& address : GetWorld().GetService<Content>().ListFiles("pictures/icons", ".svg")) {
            Object& icon = GetWorld().Create("Icon", &panel);
            LayoutRect& rect = icon.AddLayoutRect();
            rect.SetAnchor({0, 1});
            rect.SetPosition({kCell * float(index % kColumns) + 87, -kCell * float(index / kColumns) - 87});
            rect.SetSize({86, 86});
            auto& image = icon.Add<Image>();
            image.SetSprite(std::string_view(address).substr(std::string_view("pictures/").size()));
            image.color = *ParseColor(kColors[index % 4]);
            ++index;
        }
    }
};

const GalleryPageRegistration<PicturesPage> kPicturesPage("pictures", 65);

}  // namespace

}  // namespace Corvane::Engine
