// Gallery page with UI animations: effects, a glowing button, loading indicators and help.

#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"
#include "game/foundation/widgets/Effects.h"
#include "game/foundation/windows/HelpWindow.h"
#include "game/foundation/windows/LoadingAnim.h"
#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

namespace {

class MotionPage : public GalleryPage {
public:
    static void Describe(Type<MotionPage>& type) {
        type.Base<GalleryPage>();
        type.Action("Pulse", &MotionPage::Pulse);
    }
    std::string_view Description() const override {
        return "The trophy pulses, the ball spins, the star fades. Press the glowing button, or one of the buttons "
               "below.";
    }
    float DisplayTime() const override { return 7; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& page = *GetWorld().Spawn("gallery/motion", &UiArea());
        effects = page.Find("Fades")->Get<Effects>();
        Object& screen = FullScreenArea();
        loadingWheel = Add("ui/loading", screen).Get<LoadingAnimBase>();
        loadingRings = Add("ui/loading_rings", screen).Get<LoadingAnimBase>();
        loadingRings->Hide();
        helpWindow = Add("dialogs/help", screen).Get<HelpWindow>();
        bubble = Add("dialogs/help_bubble", screen).Get<PratciseBubble>();

        Object& buttons = *page.Find("Buttons");
        constexpr Vec2 kCell{226, 110};
        AddGridButton(buttons, "Loading", kCell, [this] { StartRoutine(Load(*loadingWheel)); });
        AddGridButton(buttons, "LoadingScreen", kCell, [this] { StartRoutine(Load(*loadingRings)); });
        AddGridButton(buttons, "Help", kCell, [this] {
            helpWindow->Show();
            helpWindow->Setup(HelpWindowContext::Season);
        });
        AddGridButton(buttons, "Bubble", kCell, [this] { TapBubble(); });
        bubbleButton = buttons.Children().back();
    }
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(ShowAll());
    }
    void OnDestroy() override {
        for (const Ref<Object>& object : spawnedObjects) {
            if (object) object->Destroy();
        }
    }

    void Pulse() {
        effects->AlphaLerp(0, 1);
        effects->SetScale(2);
    }

private:
    Object& Add(std::string_view address, Object& screen) {
        Object& object = *GetWorld().Spawn(address, &screen);
        spawnedObjects.emplace_back(&object);
        return object;
    }
    void TapBubble() {
        if (bubble->IsHidden()) {
            const Vec2 position = bubble->PositionForTarget(*bubbleButton);
            bubble->Setup("Press the button again and I am gone", position, PratciseBubbleDirection::BottomRight);
        }
        bubble->Clicked();
    }
    Routine Load(LoadingAnimBase& indicator) {
        indicator.Show();
        const double end = GetWorld().clock.RealTime() + 1.5;
        while (GetWorld().clock.RealTime() < end) {
            indicator.UpdateLoading(GetWorld().clock.RealDeltaTime());
            co_await NextFrame();
        }
        indicator.Hide();
    }
    Routine ShowAll() {
        Pulse();
        co_await RealSeconds(0.6f);
        co_await Load(*loadingWheel);
        co_await Load(*loadingRings);
        ReportLine("motion loading=over");
        helpWindow->Show();
        helpWindow->Setup(HelpWindowContext::Season);
        co_await RealSeconds(1);
        helpWindow->Cancel();
        co_await Until([this] { return helpWindow->IsHidden(); });
        TapBubble();
        co_await RealSeconds(1);
        TapBubble();
        co_await Until([this] { return bubble->IsHidden(); });
        ReportLine("motion help=over");
    }

    Ref<Effects> effects;
    Ref<LoadingAnimBase> loadingWheel, loadingRings;
    Ref<HelpWindow> helpWindow;
    Ref<PratciseBubble> bubble;
    Ref<Object> bubbleButton;
    std::vector<Ref<Object>> spawnedObjects;
};

const GalleryPageRegistration<MotionPage> kMotionPage("motion", 135);

}  // namespace

}  // namespace Corvane::KeldarFootball
