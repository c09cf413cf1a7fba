// A life in one run: from the splash to the last trophy.

#include <chrono>
#include <fstream>

#include <unistd.h>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/DataFolder.h"
#include "engine/device/Preferences.h"
#include "game/catalogue/TrophyDatabase.h"
#include "game/debug/Words.h"
#include "game/debug/walks/MenuVisit.h"
#include "game/debug/walks/TourGuide.h"
#include "game/foundation/saves/Commits.h"
#include "game/foundation/saves/Currency.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr std::string_view kStops[] = {"first-level",  "basics",   "settings",   "quick-match", "team-editor",
                                       "season",       "training", "challenges", "quests",      "copa",
                                       "euro",         "loc",      "qatar",      "tournament",  "career",
                                       "achievements", "shop",     "trophies"};
constexpr std::string_view kStopKey = "tourStop";

int CountTrophies() {
    const auto& trophies = Database::Get<TrophyDatabase>().trophies;
    return int(std::ranges::count_if(
        trophies, [](const auto& trophy) { return CareerProgress::Instance().IsTrophyClaimed(trophy.id); }));
}

int MegabytesInMemory() {
    int64_t reserved = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return int(resident * sysconf(_SC_PAGESIZE) >> 20);
}

int KilobytesOnDisk(const std::filesystem::path& folder) {
    uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.is_regular_file()) bytes += file.file_size();
    }
    return int((bytes + 1023) / 1024);
}

/// The splash, and what it leads to: the first level, else the menu.
class FirstLevelStop final : public TourStop {
public:
    FirstLevelStop() { name = "first-level"; }
    bool IsDone() const override { return CareerProgress::Instance().IsCompleted(1); }
    Routine Step(TourGuide&) override {
        const auto load = World::Get().scenes.Load("splash");
        co_await load;
        co_await Until([] { return MainMenu::Instance() != nullptr; });
    }
};
const Joins<TourStop, FirstLevelStop> kFirstLevel;

class Tour final : public Component {
public:
    static void Describe(Type<Tour>&) {}

    void OnCreate() override {
        const std::filesystem::path ended = GetWorld().Use<DataFolder>().Path() / "tour" / kEnded;
        MenuVisit::UseOwnData(GetWorld(), "tour", std::filesystem::exists(ended));
    }

    void OnStart() override {
        const std::string& words = GetObject().GetScene()->detail;
        isShort = words == "short";
        if (words == "failing") {
            constexpr float kFailing = 0.3f;
            GetWorld().loads.fails = [this](const std::string&) { return GetWorld().random.Value() < kFailing; };
        }
        GetWorld().Keep(GetObject());
        GetWorld().Use<UnwatchedRun>().seconds = 0;
        Commits::Saved.Subscribe<&Tour::OnSaved>(this);
        listener = Log::Listen([this](const LogLine& line) { errors += line.level == LogLevel::Error; });
        StartRoutine(Live());
    }
    void OnDestroy() override {
        Commits::Saved.Unsubscribe<&Tour::OnSaved>(this);
        Log::StopListening(listener);
    }

    void Update() override {
        const Moment now = std::chrono::steady_clock::now();
        longest = std::max(longest, std::chrono::duration<float, std::milli>(now - lastFrame).count());
        lastFrame = now;
    }

private:
    using Moment = std::chrono::steady_clock::time_point;
    static constexpr const char* kEnded = "ended";

    Preferences& Memory() const { return GetWorld().Use<Preferences>(); }

    Routine Live() {
        GetWorld().clock.SkipWall(std::max(Memory().GetInt(TourGuide::AwayKey), 0));
        if (Commits::Instance().Number() > 0) {
            CareerProgress::Instance().Prepare();
            TellSaved("found");
            co_await Stop("first-level")->Step(guide);
        }
        for (int stop = Memory().GetInt(kStopKey); stop < int(std::size(kStops)); ++stop) {
            co_await Spend(*Stop(kStops[stop]));
            Memory().SetInt(kStopKey, stop + 1);
            Memory().Flush();
        }
        std::ofstream(GetWorld().Use<DataFolder>().Path() / kEnded);
        Report(Format("tour end=yes trophies={0} stuck={1} errors={2}", CountTrophies(), stuck, errors));
        GetWorld().Quit();
    }
    static TourStop* Stop(std::string_view name) {
        return Joined<TourStop>::Find([name](const TourStop& each) { return each.name == name; });
    }

    // ---- A stop ----

    Routine Spend(TourStop& stop) {
        constexpr int kTries = 40, kFew = 3;
        const Moment began = lastFrame = std::chrono::steady_clock::now();
        const double simulated = GetWorld().clock.RealTime();
        const int errorsBefore = errors;
        longest = 0;
        guide.ArriveAtStop();
        const bool takesAll = !isShort || stop.name == "basics";
        int tries = 0, steps = 0, commit = Commits::Instance().Number();
        while (!stop.IsDone() && tries < kTries) {
            guide.RememberClock();
            co_await stop.Step(guide);
            ++tries;
            if (std::exchange(commit, Commits::Instance().Number()) == commit) continue;
            tries = 0;
            if (!takesAll && (guide.HasPlayed() || ++steps == kFew)) break;
        }
        if (tries == kTries) {
            ++stuck;
            Report(Format("stuck at={0} shows={1}", stop.name, MainMenu::Instance()->Shown()));
            co_await guide.Enter();
        }
        co_await guide.ReadNotices();
        const std::chrono::duration<double> took = std::chrono::steady_clock::now() - began;
        Report(
            Format("tour at={0} seconds={1:0} took={2:0.0} longest={3:0.0} memory={4} files={5} trophies={6} "
                   "errors={7}",
                   stop.name, GetWorld().clock.RealTime() - simulated, took.count(), longest, MegabytesInMemory(),
                   KilobytesOnDisk(GetWorld().Use<DataFolder>().Path()), CountTrophies(), errors - errorsBefore));
    }

    // ---- What is on the disk ----

    void OnSaved() { TellSaved("saved"); }
    static void TellSaved(std::string_view what) {
        Report(Format("{0} commit={1} trophies={2} coins={3}", what, Commits::Instance().Number(), CountTrophies(),
                      Currency::Instance().Coins()));
    }

    TourGuide guide{*this};
    bool isShort = false;  ///< after the basics he only begins at each stop
    int stuck = 0, errors = 0, listener = 0;
    float longest = 0;  // frame, in real milliseconds
    Moment lastFrame;
};

const Register<Tour> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
