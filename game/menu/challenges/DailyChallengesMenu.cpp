// The menu entry for the daily challenges.

#include "game/menu/app/MenuEntry.h"
#include "game/menu/challenges/DailyChallengesUI.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

class DailyChallengesMenu final : public MenuMode {
public:
    DailyChallengesMenu() {
        name = "challenges", titleKey = "gamemode_challenges", backScreenName = "events";
        gameType = GameType::DailyChallenge;
        newlyUnlockedSaveKey = "unlockDailyChallenges";
    }

    void LoadSavedProgress() override {
        if (Store().Prepare()) Store().ResetStreakIfExpired();
    }
    void OnScreenLoaded(GameMode& screen) override { static_cast<DailyChallengesUI&>(screen).Setup(Store()); }
    /// Changes the kit for the training, which is also worn in the daily challenges.
    void SetKit(KitType kit, int kitId) override { FindMode(GameType::Pratcise)->SetKit(kit, kitId); }
    /// 1 if the player has to enter a name or new challenges are available, otherwise 0.
    int NewItemCount() override { return !Store().HasName() || Store().SecondsLeft() <= 0 ? 1 : 0; }

    /// The reminders for the daily challenges. The reminder for inactive players is omitted during the training, which
    /// schedules its own.
    std::vector<MenuReminder> Reminders() override {
        if (!Store().LoadProgress()) return {};
        std::vector<MenuReminder> reminders;
        CareerProgress& career = CareerProgress::Instance();
        if (career.LoadProgress() && career.LastTrophyIsClaimed()) {
            reminders.push_back(
                {ReminderId::Inactivity, MenuReminder::kInactivityDelay, "notification_inactivity_challenges"});
        }
        const int64_t secondsLeft = Store().HasName() ? Store().SecondsLeft() : 0;
        if (secondsLeft <= 0) return reminders;
        const bool isPromoted =
            Store().HasWonTrophy() && Store().Division() < DailyChallengeProgressLadder::kMaxDivision;
        reminders.push_back({ReminderId::NewCycle, secondsLeft,
                             isPromoted ? "notification_challenges_promotion" : "notification_challenges_ready"});
        if (Store().CycleIsComplete()) return reminders;
        reminders.push_back({ReminderId::UnfinishedCycle, secondsLeft * 3 / 4, "notification_challenges_back", true});
        return reminders;
    }

private:
    static DailyChallengeProgress& Store() { return DailyChallengeProgress::Instance(); }
};

const Registration<MenuMode, DailyChallengesMenu> kDailyChallengesMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
