// The scene "menu/onboarding" shows the introduction that new players see on the home screen. Each tap continues. In
// headless runs, the taps are simulated.

#include "game/debug/walks/MenuScenario.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/home/Onboarding.h"
#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kReadTime = 1.5f;

class OnboardingScenario final : public MenuScenario {
public:
    OnboardingScenario() { name = "onboarding", quitsWhenDone = false; }

    /// Adds progress to the achievement for winning the trophy of the basic training, as if the player had just claimed
    /// it.
    void Prepare() override {
        const SaveTransaction together;
        ProgressEvents::UpdateAchiev(Core::AchievementBasicsClaimVictoriaId);
    }
    Routine Run(MenuNavigator& navigator, std::string) override {
        World& world = World::Get();
        Onboarding::Request(world);
        MainMenu::Instance()->ResetWindows(false);
        co_await Until([&] { return world.FindFirst<Onboarding>() != nullptr; });
        while (!world.hasWindow) {
            co_await Seconds(kReadTime);
            if (!world.FindFirst<Onboarding>()) co_return;
            co_await navigator.Touches().Tap(Vec2(0, -300));
        }
    }
};

const Registration<MenuScenario, OnboardingScenario> kOnboardingScenario;

}  // namespace

}  // namespace Corvane::KeldarFootball
