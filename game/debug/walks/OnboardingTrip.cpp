// "menu/onboarding" shows how home welcomes a new player. Each tap continues; headless, the taps are simulated.

#include "game/debug/walks/MenuTrip.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/SaveTogether.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/home/Onboarding.h"
#include "game/modes/Tally.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kReads = 1.5f;

class OnboardingTrip final : public MenuTrip {
public:
    OnboardingTrip() { name = "onboarding", isWalk = false; }

    /// Counts the trophy of the basics for the achievements, as claiming it would.
    void Prepare() override {
        const SaveTogether together;
        Tally::UpdateAchiev(Core::AchievementBasicsClaimVictoriaId);
    }
    Routine Go(MenuGuide& guide, std::string) override {
        World& world = World::Get();
        Onboarding::Owe(world);
        MainMenu::Instance()->ResetWindows(false);
        co_await Until([&] { return world.FindFirst<Onboarding>() != nullptr; });
        while (!world.isWatched) {
            co_await Seconds(kReads);
            if (!world.FindFirst<Onboarding>()) co_return;
            co_await guide.Hands().Tap(Vec2(0, -300));
        }
    }
};

const Joins<MenuTrip, OnboardingTrip> kOnboardingTrip;

}  // namespace

}  // namespace Corvane::KeldarFootball
