// What the menu knows of the daily challenges.

#include "game/menu/app/MenuEntry.h"
#include "game/menu/challenges/DailyChallengesUI.h"

namespace Corvane::KeldarFootball {

namespace {

class DailyChallengesMenu final : public MenuMode {
public:
    DailyChallengesMenu() {
        name = "challenges", title = "gamemode_challenges", behind = "events";
        game = GameType::DailyChallenge;
        unlock = "unlockDailyChallenges";
    }

    void Prepare() override {
        if (Store().Prepare()) Store().CheckStreak();
    }
    void SetUp(GameMode& window) override { static_cast<DailyChallengesUI&>(window).Setup(Store()); }
    /// A name is wanted, or a cycle is over.
    int News() override { return !Store().HasName() || Store().SecondsLeft() <= 0 ? 1 : 0; }

private:
    static DailyChallengeProgress& Store() { return DailyChallengeProgress::Instance(); }
};

const Joins<MenuMode, DailyChallengesMenu> kDailyChallengesMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
