// "tour" plays the whole game in one run, from the splash screen to the last trophy.

#include <fstream>

#include "engine/app/App.h"
#include "engine/app/Screenshots.h"
#include "engine/base/Format.h"
#include "engine/device/DataFolder.h"
#include "engine/device/Preferences.h"
#include "game/catalogue/modes/Cups.h"
#include "game/debug/ReportText.h"
#include "game/debug/thumbs/RandomInterruptions.h"
#include "game/debug/walks/MenuVisit.h"
#include "game/debug/walks/TourGuide.h"
#include "game/debug/walks/tour/TourStats.h"
#include "game/debug/walks/tour/UnusedContent.h"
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

/// The splash screen, followed by the first level or, later, the menu.
class FirstLevelStop final : public TourStop {
public:
    FirstLevelStop() { name = "first-level"; }
    bool IsDone() const override { return CareerProgress::Instance().IsCompleted(1); }
    /// Continues from the splash screen. Taps again if the next scene couldn't be loaded.
    Routine Step(TourGuide& guide) override {
        constexpr const char* kTap = "Splash/Tap";
        bool isThere = false;
        while (!isThere) {
            const auto load = World::Get().scenes.Load("splash");
            co_await load;
            isThere = load->Succeeded();
        }
        while (!MainMenu::Instance()) {
            co_await RealSeconds(1);
            if (guide.Touches().CanTouch(kTap)) co_await guide.Touches().Tap(kTap);
        }
    }
};
const Registration<TourStop, FirstLevelStop> kFirstLevelStop;

/// "tour" plays through the game. "tour/short" plays the basic training in full, but only begins each of the other
/// stops. So does a run with the option "disturbed". In "tour/failing", 30 % of all loads fail. If a run is killed, the
/// next one continues it.
class Tour final : public Component {
public:
    static void Describe(Type<Tour>&) {}

    void OnCreate() override {
        const std::filesystem::path ended = GetWorld().GetService<DataFolder>().Path() / "tour" / kEnded;
        MenuVisit::UseSeparateSaves(GetWorld(), "tour", std::filesystem::exists(ended));
    }

    void OnStart() override {
        const std::string& option = GetObject().GetScene()->detail;
        isShort = option == "short" || GetWorld().FindFirst<RandomInterruptions>();
        if (option == "failing") {
            constexpr float kFailing = 0.3f;
            GetWorld().loads.shouldFail = [this](const std::string&) {
                return GetWorld().visualRandom.Value() < kFailing;
            };
        }
        GetWorld().MakePersistent(GetObject());
        GetWorld().GetService<DefaultRunTime>().seconds = 0;
        CommitWriter::Saved.Subscribe<&Tour::OnSaved>(this);
        StartRoutine(PlayThrough());
    }
    void OnDestroy() override {
        GetWorld().loads.shouldFail = nullptr;
        CommitWriter::Saved.Unsubscribe<&Tour::OnSaved>(this);
    }

    /// Ends the run if nothing has been saved for half an hour, because the game must be hanging.
    void Update() override {
        constexpr double kPatience = 1800;
        record.CountFrame();
        if (GetWorld().clock.RealTime() < lastSave + kPatience) return;
        if (!isHanging) PrintStuck();
        if (std::exchange(isHanging, true)) End(false);
    }

private:
    static constexpr const char* kEnded = "ended";

    Preferences& GetPreferences() const { return GetWorld().GetService<Preferences>(); }

    Routine PlayThrough() {
        GetWorld().clock.SkipWallTime(std::max(GetPreferences().GetInt(TourGuide::kClockOffsetKey), 0));
        if (CommitWriter::Instance().CommitNumber() > 0) {
            CareerProgress::Instance().Prepare();
            PrintProgress("found");
            co_await Find("first-level")->Step(guide);
        }
        const std::vector<std::string_view> stops = Stops();
        for (size_t next = size_t(GetPreferences().GetInt(kStopKey)); next < stops.size(); ++next) {
            stop = Find(stops[next]);
            co_await PlayStop();
            GetPreferences().SetInt(kStopKey, int(next) + 1);
            GetPreferences().Flush();
        }
        std::ofstream(GetWorld().GetService<DataFolder>().Path() / kEnded);
        if (!isShort) unused.PrintUnused();
        End(true);
    }
    static TourStop* Find(std::string_view name) {
        return Registry<TourStop>::Find([name](const TourStop& each) { return each.name == name; });
    }

    Routine PlayStop() {
        constexpr int kTries = 40, kFew = 3;
        record.BeginSection();
        guide.BeginStop();
        const bool takesAll = !isShort || stop->name == "basics";
        int tries = 0, steps = 0, commit = CommitWriter::Instance().CommitNumber();
        while (!stop->IsDone() && tries < kTries) {
            guide.SaveClockOffset();
            co_await stop->Step(guide);
            ++tries;
            if (std::exchange(commit, CommitWriter::Instance().CommitNumber()) == commit) continue;
            tries = 0;
            if (!takesAll && (guide.HasPlayed() || ++steps == kFew)) break;
        }
        if (tries == kTries) {
            PrintStuck();
            co_await guide.Enter();
        }
        co_await guide.DismissNotices();
        record.PrintStats(stop->name);
    }

    void PrintStuck() {
        ++stuck;
        GetWorld().GetService<Screenshots>().Request("stuck");
        const MainMenu* menu = MainMenu::Instance();
        Report(Format("stuck at={0} shows={1}", stop ? stop->name : "splash",
                      menu ? menu->CurrentScreenName() : "no menu"));
    }
    void End(bool isWhole) {
        RandomInterruptions::PrintCounts();
        Report(Format("tour end={0} trophies={1} stuck={2} errors={3}", YesNo(isWhole), TourStats::CountTrophies(),
                      stuck, record.ErrorCount()));
        GetWorld().Quit();
    }

    void OnSaved() {
        lastSave = GetWorld().clock.RealTime();
        PrintProgress("saved");
    }
    static void PrintProgress(std::string_view what) {
        Report(Format("{0} commit={1} trophies={2} coins={3}", what, CommitWriter::Instance().CommitNumber(),
                      TourStats::CountTrophies(), Currency::Instance().Coins()));
    }

    TourGuide guide{*this};
    TourStats record;
    UnusedContent unused;
    bool isShort = false;
    TourStop* stop = nullptr;
    int stuck = 0;
    bool isHanging = false;
    double lastSave = 0;
};

const ComponentRegistration<Tour> kTour;

}  // namespace

}  // namespace Corvane::KeldarFootball
