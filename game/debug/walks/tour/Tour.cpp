// The scene "tour" plays the whole game in one run, from the splash screen to the last trophy.

#include <fstream>

#include "engine/app/App.h"
#include "engine/app/ScreenshotQueue.h"
#include "engine/base/Format.h"
#include "engine/device/DataFolder.h"
#include "engine/device/Preferences.h"
#include "game/catalogue/modes/Cups.h"
#include "game/debug/ReportText.h"
#include "game/debug/thumbs/RandomInterruptions.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/debug/walks/tour/ContentUsageTracker.h"
#include "game/debug/walks/tour/TourStats.h"
#include "game/foundation/saves/CommitWriter.h"
#include "game/foundation/saves/Currency.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

std::vector<std::string_view> Stops() {
    std::vector<std::string_view> stops{"first-level", "basics",   "settings",   "quick-match", "team-editor",
                                        "season",      "training", "challenges", "quests"};
    for (const Cup& cup : Cup::All()) stops.push_back(cup.name);
    stops.insert(stops.end(), {"tournament", "career", "achievements", "shop", "trophies"});
    return stops;
}
constexpr std::string_view kStopKey = "tourStop";

/// The first stop of the tour. Starts the game at the splash screen, which takes new players to their first level.
class FirstLevelStop final : public TourStop {
public:
    FirstLevelStop() { name = "first-level"; }
    bool IsDone() const override { return CareerProgress::Instance().IsCompleted(1); }
    /// Taps the splash screen until the menu is open. Repeats the tap, because loading the next scene may fail.
    Routine TakeStep(TourNavigator& navigator) override {
        constexpr const char* kTap = "Splash/Tap";
        bool isThere = false;
        while (!isThere) {
            const auto load = World::Get().scenes.Load("splash");
            co_await load;
            isThere = load->Succeeded();
        }
        while (!MainMenu::Instance()) {
            co_await RealSeconds(1);
            if (navigator.Touches().CanTouch(kTap)) co_await navigator.Touches().Tap(kTap);
        }
    }
};
const Registration<TourStop, FirstLevelStop> kFirstLevelStop;

/// Plays all parts of the game in order, as an automated test. If a run is killed, the next run continues where it
/// stopped. An option in the scene's name changes the tour:
///
///     tour/short      plays the basic training in full, but only begins the other parts
///     tour/failing    30 % of all loads fail
///
/// The tour is always short if the scene contains RandomInterruptions.
class Tour final : public Component {
public:
    static void Describe(Type<Tour>&) {}

    void OnCreate() override {
        const std::filesystem::path ended = GetWorld().GetService<DataFolder>().Path() / "tour" / kEnded;
        MenuScreenLauncher::UseSeparateSaves(GetWorld(), "tour", std::filesystem::exists(ended));
    }

    void OnStart() override {
        const std::string& option = GetObject().GetScene()->options;
        isShort = option == "short" || GetWorld().FindFirst<RandomInterruptions>();
        if (option == "failing") {
            constexpr float kFailureRate = 0.3f;
            GetWorld().loadQueue.shouldLoadFail = [this](const std::string&) {
                return GetWorld().visualRandom.NextFloat() < kFailureRate;
            };
        }
        GetWorld().MakePersistent(GetObject());
        GetWorld().GetService<DefaultRunTime>().seconds = 0;
        CommitWriter::CommitSaved.Subscribe<&Tour::OnSaved>(this);
        StartRoutine(PlayThrough());
    }
    void OnDestroy() override {
        GetWorld().loadQueue.shouldLoadFail = nullptr;
        CommitWriter::CommitSaved.Unsubscribe<&Tour::OnSaved>(this);
    }

    /// Ends the run if nothing has been saved for half an hour, because the tour is then probably stuck.
    void Update() override {
        constexpr double kMaxIdleTime = 1800;
        stats.RecordFrame();
        if (GetWorld().clock.RealTime() < lastSaveTime + kMaxIdleTime) return;
        if (!isHanging) PrintStuck();
        if (std::exchange(isHanging, true)) EndRun(false);
    }

private:
    static constexpr const char* kEnded = "ended";

    Preferences& GetPreferences() const { return GetWorld().GetService<Preferences>(); }

    Routine PlayThrough() {
        GetWorld().clock.SkipWallTime(std::max(GetPreferences().GetInt(TourNavigator::kClockOffsetKey), 0));
        if (CommitWriter::Instance().CurrentCommitNumber() > 0) {
            CareerProgress::Instance().Prepare();
            PrintProgress("found");
            co_await FindStop("first-level")->TakeStep(navigator);
        }
        const std::vector<std::string_view> stops = Stops();
        for (size_t next = size_t(GetPreferences().GetInt(kStopKey)); next < stops.size(); ++next) {
            currentStop = FindStop(stops[next]);
            co_await PlayStop();
            GetPreferences().SetInt(kStopKey, int(next) + 1);
            GetPreferences().Save();
        }
        std::ofstream(GetWorld().GetService<DataFolder>().Path() / kEnded);
        if (!isShort) contentUsageTracker.PrintUnused();
        EndRun(true);
    }
    static TourStop* FindStop(std::string_view name) {
        return Registry<TourStop>::Find([name](const TourStop& each) { return each.name == name; });
    }

    Routine PlayStop() {
        constexpr int kMaxTries = 40, kShortStepCount = 3;
        stats.BeginSection();
        navigator.BeginSection();
        const bool takesAll = !isShort || currentStop->name == "basics";
        int tries = 0, steps = 0, commit = CommitWriter::Instance().CurrentCommitNumber();
        while (!currentStop->IsDone() && tries < kMaxTries) {
            navigator.SaveClockOffset();
            co_await currentStop->TakeStep(navigator);
            ++tries;
            if (std::exchange(commit, CommitWriter::Instance().CurrentCommitNumber()) == commit) continue;
            tries = 0;
            if (!takesAll && (navigator.HasPlayedMatch() || ++steps == kShortStepCount)) break;
        }
        if (tries == kMaxTries) {
            PrintStuck();
            co_await navigator.LoadMenu();
        }
        co_await navigator.DismissRewardScreens();
        stats.PrintStats(currentStop->name);
    }

    void PrintStuck() {
        ++stuckCount;
        GetWorld().GetService<ScreenshotQueue>().Request("stuck");
        const MainMenu* menu = MainMenu::Instance();
        Report(Format("stuck at={0} shows={1}", currentStop ? currentStop->name : "splash",
                      menu ? menu->CurrentScreenName() : "no menu"));
    }
    void EndRun(bool isComplete) {
        RandomInterruptions::PrintCounts();
        Report(Format("tour end={0} trophies={1} stuck={2} errors={3}", YesNo(isComplete),
                      TourStats::CountClaimedTrophies(), stuckCount, stats.ErrorCount()));
        GetWorld().Quit();
    }

    void OnSaved() {
        lastSaveTime = GetWorld().clock.RealTime();
        PrintProgress("saved");
    }
    static void PrintProgress(std::string_view what) {
        Report(Format("{0} commit={1} trophies={2} coins={3}", what, CommitWriter::Instance().CurrentCommitNumber(),
                      TourStats::CountClaimedTrophies(), Currency::Instance().Coins()));
    }

    TourNavigator navigator{*this};
    TourStats stats;
    ContentUsageTracker contentUsageTracker;
    bool isShort = false;
    TourStop* currentStop = nullptr;
    int stuckCount = 0;
    bool isHanging = false;
    double lastSaveTime = 0;
};

const ComponentRegistration<Tour> kTour;

}  // namespace

}  // namespace Corvane::KeldarFootball
