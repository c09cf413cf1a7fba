// Whoever starts the game when nobody watches: he accepts what he is asked, and taps.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/thumbs/Thumbs.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

namespace {

/// The scene "splash" switches him on. He tells each step that a player would see, and goes when the game has opened.
class StartVisitor final : public Component {
public:
    static void Describe(Type<StartVisitor>&) {}

    void OnStart() override {
        if (GetWorld().isWatched) return GetObject().Destroy();
        GetWorld().Keep(GetObject());
        GetWorld().scenes.sceneLoaded.Subscribe<&StartVisitor::OnLoaded>(this);
        StartRoutine(Visit());
    }

private:
    void Tell(std::string_view step) const {
        Report(Format("start step={0} after={1:0.00}", step, GetWorld().clock.RealTime()));
    }

    /// While the question comes or goes it takes no answer: he taps again.
    Routine Visit() {
        constexpr const char *kAccept = "ConfirmWindow/Yes", *kStart = "Tap";
        Tell("splash");
        co_await Until([&] { return thumbs.CanTouch(kAccept) || thumbs.CanTouch(kStart); });
        if (!thumbs.CanTouch(kStart)) Tell("consent");
        while (!thumbs.CanTouch(kStart)) {
            if (thumbs.CanTouch(kAccept)) co_await thumbs.Tap(kAccept);
            co_await NextFrame();
        }
        Tell("tap");
        co_await thumbs.Tap(kStart);
    }

    void OnLoaded(Scene& scene) {
        if (scene.name == "splash") return;
        Tell(scene.name == "main_menu" ? "menu" : "level");
        GetObject().Destroy();
    }

    Thumbs thumbs{*this};
};

const Register<StartVisitor> kStartVisitor;

}  // namespace

}  // namespace Corvane::KeldarFootball
