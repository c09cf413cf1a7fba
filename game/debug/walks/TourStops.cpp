// Stops of the tour that need only a few touches per step.

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/debug/bots/MatchOptions.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/MapScreen.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/career/RealCareer.h"
#include "game/modes/season/SeasonProgress.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

bool IsWon(GameType mode) {
    return CareerProgress::Instance().IsTrophyClaimed(Database::Get<TrophyDatabase>().GetTrophyByType(mode)->id);
}

// ---- The training map ----

class MapStop : public TourStop {
public:
    explicit MapStop(std::string_view stop) { name = stop; }
    bool IsDone() const override { return !NextNode(); }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen("training");
        const auto* map = dynamic_cast<MapScreen*>(FindMode(GameType::Pratcise)->ModeScreen());
        const CareerDefinition* node = NextNode();
        if (!navigator.IsScreenOpen("training") || !map || !node) co_return;
        co_await navigator.PlayMapNode(*map, node->id);
        if (node->type == CareerNodeType::Interactive) {
            co_await navigator.WaitUntilScreenReady();
            if (navigator.IsScreenOpen("team-selection")) co_await navigator.ChooseTeam(kTestClubId);
        } else if (node->type != CareerNodeType::Reward) {
            co_await navigator.PlayPendingMatch();
        }
    }

private:
    /// The first unlocked node that isn't completed, or nullptr.
    const CareerDefinition* NextNode() const {
        const CareerProgress& store = CareerProgress::Instance();
        for (const CareerDefinition& node : Database::Get<CareerDatabase>().AllLevels()) {
            const CareerProgressNode* known = store.GetProgressById(node.id);
            if (known && known->open && !known->completed) return &node;
        }
        return nullptr;
    }
};

struct TrainingStop final : MapStop {
    TrainingStop() : MapStop("training") {}
};
/// Plays the basic training until its last trophy is claimed, which unlocks the home screen.
struct BasicsStop final : MapStop {
    BasicsStop() : MapStop("basics") {}
    bool IsDone() const override { return CareerProgress::Instance().LastTrophyIsClaimed(); }
};

// ---- Competitions ----

class SeasonStop final : public TourStop {
public:
    SeasonStop() { name = "season"; }
    bool IsDone() const override { return IsWon(GameType::Season); }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenGameMode(name, kTestClubId);
        if (!navigator.IsScreenOpen(name)) co_return;
        if (SeasonSchedule::Instance().NextGame()) {
            co_await navigator.TapAndWait("Season/Play");
            co_await navigator.PlayMatchFromPreview();
        } else {
            co_await navigator.TapAndWait("Season/StartNew");
            co_await navigator.TapAndWait("ConfirmWindow/Yes");
        }
    }
};

class TournamentStop final : public TourStop {
public:
    TournamentStop() { name = "tournament"; }
    bool IsDone() const override { return IsWon(GameType::Tournament); }

    /// Plays the next match of the tournament. If the tournament is over, first quits it and starts a new one.
    Routine TakeStep(TourNavigator& navigator) override {
        if (TournamentProgress::PlayerTeamId() > 0 && !TournamentProgress::Instance().NextMatch()) {
            if (!navigator.IsScreenOpen("home")) co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
            co_await navigator.OpenScreen(name);
            co_await navigator.TapAndWait("Info/Quit");
            co_await navigator.TapAndWait("ConfirmWindow/Yes");
        }
        co_await navigator.OpenGameMode(name, kTestNationId);
        if (!navigator.IsScreenOpen(name)) co_return;
        co_await navigator.TapAndWait("Tie/Play");
        co_await navigator.PlayMatchFromPreview();
    }
};

class CareerStop final : public TourStop {
public:
    CareerStop() { name = "career"; }
    bool IsDone() const override { return IsWon(GameType::RealCareer); }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenGameMode(name, kTestClubId);
        if (!navigator.IsScreenOpen(name)) co_return;
        if (RealCareerSchedule::Instance().NextGame()) {
            co_await navigator.TapAndWait("Match/Play");
            co_await navigator.PlayMatchFromPreview();
        } else {
            co_await navigator.TapAndWait("Match/StartNew");
        }
    }
};

// ---- Screens ----

/// Changes each setting and restores it, and cycles through all languages once.
class SettingsStop final : public SingleVisitStop {
public:
    SettingsStop() { name = "settings"; }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        if (!navigator.IsScreenOpen(name)) co_return;
        for (const char* row : {"Sounds/Value", "Music/Value", "Controls/Value"}) {
            co_await navigator.TapAndWait(row);
            co_await navigator.TapAndWait(row);
        }
        for (size_t i = 0; i < Loc::Localizations().size(); ++i) co_await navigator.TapAndWait("Language/Next");
        hasVisited = true;
    }
};

/// Plays a quick match with a bot that uses the touch controls, because some quests and achievements only count touch
/// input.
class QuickMatchStop final : public SingleVisitStop {
public:
    QuickMatchStop() { name = "quick-match"; }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        if (!navigator.IsScreenOpen(name)) co_return;
        const MatchOptions::ScopedOptionOverride byTouch("person/tricks/length-4");
        co_await navigator.PlayMatchFromPreview();
        hasVisited = navigator.Touches().HasSucceeded();
    }
};

const Registration<TourStop, BasicsStop> kBasicsStop;
const Registration<TourStop, TrainingStop> kTrainingStop;
const Registration<TourStop, SeasonStop> kSeasonStop;
const Registration<TourStop, TournamentStop> kTournamentStop;
const Registration<TourStop, CareerStop> kCareerStop;
const Registration<TourStop, SettingsStop> kSettingsStop;
const Registration<TourStop, QuickMatchStop> kQuickMatchStop;

}  // namespace

}  // namespace Corvane::KeldarFootball
