// A bot opens every screen of the menu and returns home.

#include <regex>

#include "engine/base/Log.h"
#include "game/debug/walks/MenuNavigator.h"
#include "tests/game/menu/MenuFixture.h"

namespace Corvane::KeldarFootball {

namespace {

class MenuWalkthroughTest : public MenuFixture {
protected:
    const int kLeast = 2 * (14 + int(Cup::All().size()));  // screens, opened and left in two ways
    static int Count(const std::string& printed, const std::string& line) {
        const std::regex wanted(line);
        return int(std::distance(std::sregex_iterator(printed.begin(), printed.end(), wanted), {}));
    }
};

TEST_F(MenuWalkthroughTest, OpensEveryScreenAndReturns) {
    const std::string printed = Print("menu");
    EXPECT_EQ(Count(printed, "menu shows=home"), 1) << printed;
    EXPECT_EQ(Count(printed, "window name=events shown=yes after=0[.0-9]+ back=header presses=1"), 1) << printed;
    EXPECT_GE(Count(printed, "window name="), kLeast);
    EXPECT_EQ(Count(printed, "walk windows=\\d+ .*failed=0 stuck=0"), 1) << printed;
}

TEST_F(MenuWalkthroughTest, DoesNotGetStuckWhenMostLoadsFail) {
    int failed = 0;
    for (const uint64_t seed : {1, 2, 3}) {
        Restart();
        for (const char* mode : {"quick-match", "training"}) AddScreen(mode, "GameMode");
        UseContent();
        world->random.Seed(seed);
        const std::string printed = Print("menu/failing");
        failed += Count(printed, "shown=no");
        EXPECT_GE(Count(printed, "window name="), kLeast);
        EXPECT_EQ(Count(printed, "walk windows=\\d+ .*stuck=0"), 1) << printed;
    }
    EXPECT_GT(failed, 0);
}

TEST_F(MenuWalkthroughTest, EveryReturnFromAMatchOpensTheRightScreen) {
    for (const char* mode : {"quick-match", "training"}) AddScreen(mode, "GameMode");
    const std::string printed = Print("menu/returns");
    constexpr const char* kEntryStates[] = {
        "open game=Unknown finished=0 reward=0 shows=training",
        "open game=QuickMatch finished=0 reward=0 shows=training",
        "done game=Unknown finished=0 reward=0 shows=home",
        "done game=QuickMatch finished=0 reward=0 shows=quick-match",
        "done game=Pratcise finished=0 reward=0 shows=training",
        "done game=Pratcise finished=4 reward=0 shows=finished\\+home",
        "done game=Unknown finished=11 reward=0 shows=home",
        "done game=Unknown finished=3 reward=3 shows=home",
    };
    for (const std::string line : kEntryStates) {
        EXPECT_EQ(Count(printed, "return basics=" + line + " left=0 after=[.0-9]+ took="), 1) << line << "\n"
                                                                                              << printed;
    }
}

class Guest : public Component {
public:
    static void Describe(Type<Guest>&) {}
    MenuNavigator guide{*this};
};

TEST_F(MenuWalkthroughTest, MatchesCanBeSkipped) {
    AddScreen("quick-match", "GameMode");
    CompleteBasics();
    Object& object = world->Create("Guest");
    world->MakePersistent(object);
    Guest& guest = object.Add<Guest>();
    Enter();
    GameInfo::Instance().SetQuickMatchGame(TeamType::Nation);
    Menu().PlayClicked();
    bool isStored = false;
    const auto play = guest.StartRoutine(guest.guide.PlayPendingMatch([&] { isStored = true; }));
    EXPECT_TRUE(RunUntil([&] { return !play; }, 20));
    EXPECT_TRUE(isStored);
    EXPECT_EQ(Menu().CurrentScreenName(), "quick-match") << "the menu should open as it does after a match";
}

TEST_F(MenuWalkthroughTest, WarnsOnlyAboutAMatchThatNeverEnds) {
    int warnings = 0;
    const int listener = Log::AddListener([&](const LogLine& line) { warnings += line.level == LogLevel::Warning; });
    Guest& guest = world->Create("Guest").Add<Guest>();
    guest.StartRoutine(guest.guide.WaitForMenu());
    Run(15 * 60);
    EXPECT_EQ(warnings, 0);
    Run(20 * 60);
    EXPECT_EQ(warnings, 1);
    Log::RemoveListener(listener);
}

TEST_F(MenuWalkthroughTest, TouchesLeadThroughTheCareerGuide) {
    EXPECT_EQ(Count(Print("menu/career/guide"), "guide steps=19 stuck=0"), 1);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
