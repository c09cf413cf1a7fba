#include "game/debug/walks/TourGuide.h"

#include "engine/device/Preferences.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/walks/DrawnMatch.h"
#include "game/foundation/basics/Core.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/NodeMap.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kTapTimeout = 1, kReadTime = 0.5f;  // seconds

/// What to touch to close each notice.
constexpr const char* kNotices[] = {"Reward/Shade",        "Finished/Continue", "LevelUp/Continue",
                                    "DivisionUp/Continue", "Ended/Next",        "Rewards/Continue"};

}  // namespace

bool TourGuide::IsAt(std::string_view screen) const {
    return MainMenu::Instance() && Menu().CurrentScreenName() == screen;
}

Routine TourGuide::ReadNotices() {
    bool isNew = true;
    while (isNew) {
        isNew = false;
        co_await WaitUntilReady();
        for (const char* notice : kNotices) {
            if (!Touches().CanTouch(notice)) continue;
            co_await Touches().Tap(notice, kTapTimeout);
            co_await RealSeconds(kReadTime);
            isNew = true;
        }
    }
}

Routine TourGuide::Visit(std::string_view screen) {
    co_await ReadNotices();
    if (IsAt(screen)) co_return;
    if (!IsAt("home")) co_await GoHome(Back::Header);
    co_await ReadNotices();
    if (!IsAt(screen)) co_await GoTo(screen);
    co_await ReadNotices();
}

Routine TourGuide::VisitMode(std::string_view mode, int team) {
    co_await Visit(mode);
    if (!IsAt("team-selection")) co_return;
    if (Touches().CanTouch("Info/Continue")) {
        co_await Touch("Info/Continue");
    } else if (Touches().Find("Page/Teams")) {
        co_await TakeTeam(team);
    }
    co_await ReadNotices();
}

Routine TourGuide::TakeNode(const NodeMap& map, int id) {
    const NodeMapNode* node = map.GetNodeById(id);
    if (!node) co_return;
    if (map.Selected() != node) {
        if (!Touches().CanTouch(node)) co_await Touches().Reveal(node);
        co_await Touches().Tap(node, kTapTimeout);
        co_await WaitUntilReady();
    }
    co_await Touches().Tap("Details/Play", kTapTimeout);
}

Routine TourGuide::Touch(std::string_view control) {
    co_await Touches().Tap(control, kTapTimeout);
    co_await WaitUntilReady();
}

Routine TourGuide::PlayPreview() {
    co_await WaitUntilReady();
    co_await Touches().Tap("QuickMatch/Play", kTapTimeout);
    if (Touches().HasSucceeded()) co_await Play();
}

// ---- The player's clock ----

void TourGuide::RememberClock(double extraSeconds) const {
    World& world = World::Get();
    const double ahead = double(world.clock.UtcSeconds()) - Clock::MachineTime().utc;
    world.Use<Preferences>().SetInt(AwayKey, int(ahead + extraSeconds));
}

/// Saves the clock at once, so that a run that is killed meanwhile doesn't return to an earlier day.
void TourGuide::StayAway(double seconds) {
    RememberClock(seconds);
    World::Get().Use<Preferences>().Flush();
    MenuNavigator::StayAway(seconds);
}

// ---- Playing and simulating ----

Routine TourGuide::Play(std::function<void()>) {
    const Ref<MainMenu> previousMenu(MainMenu::Instance());
    World& world = World::Get();
    const bool isSimulated = !playsAll && hasPlayed;
    std::optional<BotBlocker> noBots;
    if (isSimulated) noBots.emplace();
    const double requestTime = world.clock.RealTime();
    co_await Until([&] {
        return !previousMenu ||
               (previousMenu->IsAcceptingInput() && world.clock.RealTime() > requestTime + kTapTimeout);
    });
    if (previousMenu) co_return;
    if (isSimulated) {
        co_await DrawNext();
    } else {
        hasPlayed = true;
        co_await AwaitReturn();
    }
    co_await ReadNotices();
}

Routine TourGuide::DrawNext() {
    constexpr float kWinRate = 0.7f;
    World& world = World::Get();
    const bool isWon = world.random.Value() < kWinRate;
    if (world.scenes.Find(Core::ScenePratcise)) {
        SimulateLevel(isWon ? world.random.Range(1, 4) : 0);
    } else {
        SimulateMatch(isWon);
    }
    co_await Enter();
}

}  // namespace Corvane::KeldarFootball
