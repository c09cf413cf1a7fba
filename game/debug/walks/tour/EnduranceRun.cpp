// The scene "tour/evening" plays for four hours, to find problems that only appear in long sessions. Each step is a
// random level, match or menu screen.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/catalogue/modes/CareerDatabase.h"
#include "game/catalogue/modes/DailyChallengeDatabase.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/debug/walks/tour/TourStats.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

class EnduranceRun final : public Component {
public:
    static void Describe(Type<EnduranceRun>&) {}

    void OnCreate() override { MenuScreenLauncher::UseSeparateSaves(GetWorld(), "evening", true); }
    void OnStart() override {
        MenuScreenLauncher::CompleteBasicTraining();
        GetWorld().MakePersistent(GetObject());
        GetWorld().GetService<DefaultRunTime>().seconds = 0;
        navigator.shouldPlayEveryMatch = true;
        StartRoutine(PlayForHours());
    }
    void Update() override { stats.RecordFrame(); }

private:
    Routine PlayForHours() {
        constexpr double kHalfHour = 1800, kHours = 4;
        co_await navigator.LoadMenu();
        stats.BeginSection();
        const double startTime = GetWorld().clock.RealTime();
        for (int halves = 1; halves <= int(kHours * 2);) {
            co_await RunRandomActivity();
            for (; GetWorld().clock.RealTime() >= startTime + halves * kHalfHour; ++halves) {
                stats.PrintStats(Format("{0:0.0}", double(halves) / 2));
                stats.BeginSection();
            }
        }
        GetWorld().Quit();
    }

    Routine RunRandomActivity() {
        constexpr int kKinds = 3;
        switch (GetWorld().random.Range(0, kKinds)) {
            case 0:
                return PlayLevel();
            case 1:
                return PlayMatch();
            default:
                return OpenRandomScreen();
        }
    }

    template <class Levels>
    int RandomIdOf(const Levels& levels) const {
        return levels[size_t(GetWorld().random.Range(0, int(levels.size())))].id;
    }

    Routine PlayLevel() {
        co_await navigator.OpenScreen("home");
        GameInfo& next = GameInfo::Instance();
        next.ResetGame();
        if (GetWorld().random.Range(0, 2) == 0) {
            next.SetPratciseGame(RandomIdOf(TrainingLevels()));
        } else {
            next.SetChallengeGame(RandomIdOf(Database::Get<DailyChallengeDatabase>().AllLevels()), SpecialMode::None);
        }
        MainMenu::Instance()->PlayPratciseClicked(false);
        co_await navigator.PlayPendingMatch();
    }
    static std::vector<CareerDefinition> TrainingLevels() {
        std::vector<CareerDefinition> levels = Database::Get<CareerDatabase>().AllLevels();
        std::erase_if(levels, [](const CareerDefinition& node) {
            const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(node.pratciseId);
            return node.type != CareerNodeType::Pratcise || !drill || drill->matchId != 0;
        });
        return levels;
    }

    Routine PlayMatch() {
        co_await navigator.OpenScreen("quick-match");
        co_await navigator.PlayMatchFromPreview();
    }

    Routine OpenRandomScreen() {
        static constexpr std::string_view kWindows[] = {"settings",     "events", "training", "trophies",
                                                        "achievements", "quests", "shop",     "team-editor"};
        co_await navigator.OpenScreen(kWindows[GetWorld().random.Range(0, int(std::size(kWindows)))]);
    }

    TourNavigator navigator{*this};
    TourStats stats;
};

const ComponentRegistration<EnduranceRun> kEnduranceRun;

}  // namespace

}  // namespace Corvane::KeldarFootball
