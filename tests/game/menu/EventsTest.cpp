// The list of events: the order of the tiles, their texts, and how a newly opened mode is shown.

#include "game/menu/events/ModesUI.h"
#include "game/menu/events/ModesUIComparer.h"
#include "game/modes/challenges/DailyChallengeProgress.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

// Types outside all namespaces are sorted first, so these come before the modes of the game.
class Copa final : public MenuMode {
public:
    Copa() {
        name = "copa", titleKey = "gamemode_copa", backScreenName = "events",
        newlyUnlockedSaveKey = "unlockTest";  // the cup of the game has its own key
        gameType = GameType::Copa;
    }
    bool IsComplete() override { return isComplete; }
    bool isComplete = false;
};

class EventsTest : public MenuFixture {
protected:
    EventsTest() {
        for (const char* mode : {"training", "copa"}) AddScreen(mode, "GameMode");
        CompleteBasics();
    }

    ModesUI& OpenEvents() {
        Menu().GoTo("events");
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "events"; }));
        return *Menu().FindScreen<ModesUI>("events");
    }
    static std::vector<std::string> Names(const ModesUI& events) {
        std::vector<std::string> names;
        for (const CareerMode* tile : events.Tiles()) names.push_back(tile->GetObject().Name());
        return names;
    }
    static CareerMode& Tile(const ModesUI& events, std::string_view name) {
        for (CareerMode* tile : events.Tiles()) {
            if (tile->GetObject().Name() == name) return *tile;
        }
        throw std::out_of_range(std::string(name));
    }

    const Registration<MenuMode, Copa> copa;
};

TEST_F(EventsTest, CompleteModesAreListedLast) {
    struct Case {
        bool basicsAreComplete;
        std::vector<std::string> complete, order;
    };
    const std::vector<std::string> listed{"training", "season", "copa", "loc", "tournament"};
    const Case cases[] = {
        {false, {}, listed},
        {false, {"loc", "copa"}, {"training", "season", "tournament", "copa", "loc"}},
        {true, {"training"}, {"season", "copa", "loc", "tournament", "training"}},
        {true, {"training", "tournament"}, {"season", "copa", "loc", "tournament", "training"}},
        {true, {"training", "copa"}, {"season", "loc", "tournament", "copa", "training"}},
    };
    for (const Case& each : cases) {
        const ModesUIComparer comesFirst(each.basicsAreComplete);
        const auto mode = [&](const std::string& name) {
            return ModesUIComparer::Mode{size_t(std::ranges::find(listed, name) - listed.begin()), name == "training",
                                         std::ranges::count(each.complete, name) > 0};
        };
        auto order = each.order;
        std::ranges::reverse(order);
        std::ranges::sort(order, comesFirst, mode);
        EXPECT_EQ(order, each.order);
    }
}

TEST_F(EventsTest, TileMovesWhenItsModeIsCompleted) {
    Enter();
    ModesUI& events = OpenEvents();
    const auto before = Names(events);
    EXPECT_EQ(before.back(), "training") << "its trophy is claimed";
    Menu().ResetWindows(false);
    Run(0.5f);
    copa->isComplete = true;
    OpenEvents();
    EXPECT_TRUE(events.BlockInput());
    EXPECT_TRUE(RunUntil([&] { return !events.BlockInput(); }, 3));
    const auto after = Names(events);
    EXPECT_EQ(after[after.size() - 2], "copa");
    float last = 0;
    for (const CareerMode* tile : events.Tiles()) {
        const float x = tile->GetObject().GetLayoutRect()->Position().x;
        EXPECT_GT(x, last);
        last = x;
    }
    EXPECT_FLOAT_EQ(events.Tiles().front()->GetObject().GetLayoutRect()->Position().x, 40 + 480 / 2);

    // After the match that completed the mode, its tile is already in the new place.
    Enter();
    EXPECT_EQ(Names(OpenEvents()), after);
}

TEST_F(EventsTest, NewlyOpenedModeIsHighlightedOnce) {
    auto& preferences = world->GetService<Preferences>();
    preferences.SetInt("unlockTest", 1);
    DailyChallengeProgress::Instance().Prepare();
    DailyChallengeProgress::Instance().EnterName("Kicker");  // otherwise the screen asks for a name
    Enter();
    EXPECT_EQ(MainMenu::NewItemCount("events"), 1);
    ModesUI& events = OpenEvents();
    CareerMode& tile = Tile(events, "copa");
    const Object& lock = *tile.GetObject().Find("Lock");
    Run(2);
    EXPECT_TRUE(lock.IsActive()) << "the animation waits until the tip is closed";
    world->FindFirst<MainMenuTutorial>()->Hide();
    Run(0.05f);
    EXPECT_TRUE(lock.IsActive());
    tile.OnPointerClick({});
    EXPECT_EQ(Menu().CurrentScreenName(), "events") << "taps are ignored during the animation";
    EXPECT_TRUE(RunUntil([&] { return !events.BlockInput(); }, 4));
    EXPECT_FALSE(lock.IsActive());
    EXPECT_EQ(preferences.GetInt("unlockTest"), 0);
    EXPECT_EQ(MainMenu::NewItemCount("events"), 0);
    tile.OnPointerClick({});
    EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "copa"; }));
}

TEST_F(EventsTest, TrainingShowsItsProgressUntilItIsCompleted) {
    Enter();
    const Text& note = *Tile(OpenEvents(), "training").GetObject().Find("Note")->Get<Text>();
    auto& progress = CareerProgress::Instance();
    int total = 0, completed = 0;
    ASSERT_FALSE(progress.GetStats(total, completed));
    EXPECT_EQ(note.Content(), std::to_string(completed) + "/" + std::to_string(total));
    for (const CareerDefinition& node : Database::Get<CareerDatabase>().AllLevels()) {
        if (CareerProgressNode* known = progress.GetProgressById(node.id)) known->open = known->completed = true;
    }
    Menu().UpdateBadges();
    EXPECT_EQ(note.Content(), "Completed");
}

}  // namespace
