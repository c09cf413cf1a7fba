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

    Routine Visit() {
        Tell("splash");
        co_await Until([this] { return thumbs.CanTouch("ConfirmWindow/Yes") || thumbs.CanTouch("Tap"); });
        if (thumbs.Find("ConfirmWindow/Yes")) {
            Tell("consent");
            co_await thumbs.Tap("ConfirmWindow/Yes");
            co_await thumbs.Await("Tap");
        }
        Tell("tap");
        co_await thumbs.Tap("Tap");
    }

    void OnLoaded(Scene& scene) {
        const std::string_view menu = "main_menu";
        Tell(scene.name == menu ? "menu" : "level");
        GetObject().Destroy();
    }

    Thumbs thumbs{*this};
};

const Register<StartVisitor> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
