// "menu/onboarding" shows how the home screen welcomes a new player. Each tap continues. In headless runs, the taps are
// simulated.

#include "game/debug/walks/MenuTrip.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/home/Onboarding.h"
#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kReads = 1.5f;

class OnboardingTrip final : public MenuTrip {
public:
    OnboardingTrip() { name = "onboarding", endsRun = false; }

    /// Counts the basic training trophy towards the achievements, as claiming it would.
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
            co_await Seconds(kReads);
            if (!world.FindFirst<Onboarding>()) co_return;
            co_await navigator.Touches().Tap(Vec2(0, -300));
        }
    }
};

const Registration<MenuTrip, OnboardingTrip> kOnboardingTrip;

}  // namespace

}  // namespace Corvane::KeldarFootball
