// Gallery page that shows how the aspect ratio affects the UI layout and the view of the pitch.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "engine/scene/Camera.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

namespace {

class ScreenPage : public GalleryPage {
public:
    static void Describe(Type<ScreenPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "The yellow line marks the visible and touchable area. Tablets show as much of the pitch as phones.";
    }

    void OnCreate() override {
        ground = GetWorld().FindObject("Ground");
        ground->SetActive(false);
        GetWorld().Spawn("pitch/stadium", &GetObject());
        AimCamera({0, 0, -6}, 52, 28);
        safeArea = GetWorld().Spawn("gallery/screen", &FullScreenArea());
    }
    void OnStart() override { ReportLine("screen " + Measure()); }
    void Update() override { safeArea->Find("Figures/Text")->Get<Text>()->SetContent(Measure()); }
    void OnDestroy() override {
        if (safeArea) safeArea->Destroy();
        if (ground) ground->SetActive(true);
    }

private:
    std::string Measure() const {
        const auto size = [](const Object& object) {
            const Vec2 units = glm::round(object.GetLayoutRect()->Size());
            return Format("{0}x{1}", int(units.x), int(units.y));
        };
        return Format("canvas={0} safe={1} view={2:0.0}", size(FullScreenArea()), size(*safeArea),
                      Camera::Main(GetWorld())->EffectiveFieldOfView());
    }

    Ref<Object> safeArea;
    Ref<Object> ground;  // the gallery's own ground, which overlaps with the pitch
};

const GalleryPageRegistration<ScreenPage> kScreenPage("screen", 137);

}  // namespace

}  // namespace Corvane::KeldarFootball
