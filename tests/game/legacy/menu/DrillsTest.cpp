// The drill menus: which drills are open, and how one is chosen.

#include "engine/device/Input.h"
#include "game/foundation/saves/GameData.h"
#include "game/legacy/menu/PracticeSelect.h"
#include "game/modes/DrillList.h"
#include "game/modes/TrainingNodes.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

// Progress is set through the drill list, the career or the saved number directly; the menus are
// then opened and must agree with it.
class DrillsTest : public MenuFixture {
protected:
    static std::string TextOf(const Object& object, std::string_view place) {
        return object.FindDescendant(place)->Get<Text>()->Content();
    }
};

TEST_F(DrillsTest, OnlyTheOpenDrillOpensTheNext) {
    const auto drills = DrillList::AllDrills();
    ASSERT_GT(drills.size(), 3u);
    for (const PratciseDefinition* drill : drills) EXPECT_LT(drill->id, 101) << "mini-games are not listed";
    // Only the first drill is open at the start, so completing the second must be ignored.
    DrillList::CompleteDrill(drills[1]->id);
    EXPECT_EQ(DrillList::CompletedCount(), 0) << "a locked drill can't be completed";
    CareerProgress::Instance().Prepare();
    const CareerDefinition& node = *Database::Get<CareerDatabase>().GetCareerByPratcise(drills[0]->id);
    // Two wins at the same node still count as one completed drill.
    for (int wins = 0; wins < 2; ++wins) CompleteTrainingNode(node);
    EXPECT_EQ(DrillList::CompletedCount(), 1) << "a drill won on the map counts as completed";
    // Goes in the order of the list, as each completed drill opens the next. The first is already
    // completed, and the last is completed once more afterwards; neither may be counted twice.
    for (const PratciseDefinition* drill : drills) DrillList::CompleteDrill(drill->id);
    DrillList::CompleteDrill(drills.back()->id);
    EXPECT_EQ(DrillList::CompletedCount(), int(drills.size()));
}

TEST_F(DrillsTest, CategoryOpensOnceAllBeforeItAreFinished) {
    const auto countOf = [](int category) {
        return int(Database::Get<PratciseDatabase>().GetPratcisesByCategory(category).size());
    };
    const int first = countOf(0), second = countOf(1);
    // The saved number counts finished drills across categories. With 10 drills in the first
    // category it would be 11: the first is full, the second has one finished, and the third stays
    // locked.
    GameData::SetInt(Core::MaxFinishedPracticeIDKey, first + 1);
    const Object& menu = Open("legacy/drills");
    struct {
        const char* name;
        int completed, count;
        bool isLocked;
    } const categories[] = {
        {"Movement", first, first, false}, {"Shots", 1, second, false}, {"Passes", 0, countOf(2), true}};
    for (const auto& [name, completed, count, isLocked] : categories) {
        const Object& category = *menu.FindDescendant(name);
        EXPECT_EQ(TextOf(category, "Count"), std::to_string(completed) + "/" + std::to_string(count)) << name;
        EXPECT_EQ(category.Find("Locked")->IsActive(), isLocked) << name;
    }
    menu.FindDescendant("Passes")->Get<Button>()->Click();
    Run(0.5f);
    EXPECT_EQ(Menu().CurrentScreenName(), "legacy/drills") << "a locked category doesn't open";
    menu.FindDescendant("Shots")->Get<Button>()->Click();
    ASSERT_TRUE(
        RunUntil([&] { return Menu().CurrentScreenName() == "legacy/drill-list" && Menu().IsAcceptingInput(); }));
    const Object& list = Menu().FindScreen("legacy/drill-list")->GetObject();
    // Indices start at 0, so first + 1 is the second drill of Shots: the one after the last
    // finished drill, and thus the open one.
    EXPECT_EQ(TextOf(list, "Description/Title"), DrillList::AllDrills()[size_t(first + 1)]->Title());
}

TEST_F(DrillsTest, FinishedAndOpenDrillsCanBePlayed) {
    const auto drills = DrillList::AllDrills();
    const auto isOf = [](const PratciseDefinition* drill) { return drill->matchId == 49; };
    const int match = int(std::ranges::find_if(drills, isOf) - drills.begin());
    // With as many drills finished as come before this one, it is the open drill, and the list has
    // to offer it without any scrolling.
    GameData::SetInt(Core::MaxFinishedPracticeIDKey, match);
    Open("legacy/drill-list").FindDescendant("Description/Play")->Get<Button>()->Click();
    const GameInfo& next = GameInfo::Instance();
    EXPECT_EQ(next.gameType, GameType::Pratcise);
    // The game stores the id of the career entry that belongs to the drill, so the expected value
    // is looked up there.
    EXPECT_EQ(next.pratciseId, Database::Get<CareerDatabase>().GetCareerByPratcise(49)->id);
    EXPECT_NE(next.homeTeamId, 0) << "teams are set even if no club has been chosen";
    EXPECT_NE(next.homeTeamId, next.awayTeamId);
}

TEST_F(DrillsTest, TapMovesADrillToTheMiddle) {
    const Object& list = Open("legacy/drill-list");
    auto& strip = *list.GetInChildren<SelectTeamScrollRect>();
    std::vector<int> passed;
    // Records each cell that reaches the middle, which also shows the ones passed on the way.
    strip.CellCentered.Subscribe(&strip, [&](int item) { passed.push_back(item); });
    // Finds the cell by the item it shows, not by its place among the children, and skips inactive
    // ones.
    const auto cellOf = [&](int item) -> const Object& {
        for (const Object* child : strip.GetObject().Children()) {
            const auto* cell = child->Get<SelectTeamScrollCell>();
            if (cell && cell->Index() == item && child->IsActive()) return *child;
        }
        ADD_FAILURE() << "no cell shows " << item;
        // A reference must be returned even on failure. The failure is already recorded, and the
        // test goes on with the list itself.
        return list;
    };
    EXPECT_EQ(strip.SelectedIndex(), 0);
    const Object& third = cellOf(2);
    // Cells are 274 apart and the selected one is at 0, so the third starts at 548.
    EXPECT_NEAR(third.GetLayoutRect()->Position().x, 2 * 274, 1);
    third.Get<Button>()->Click();
    Run(0.5f);
    EXPECT_EQ(strip.SelectedIndex(), 2);
    // The strip scrolls through the second cell instead of jumping, and the first isn't reported,
    // as it was already in the middle.
    EXPECT_EQ(passed, (std::vector{1, 2}));
    EXPECT_NEAR(cellOf(2).GetLayoutRect()->Position().x, 0, 1);
    EXPECT_EQ(TextOf(list, "Description/Title"), DrillList::AllDrills()[2]->Title());
    EXPECT_FALSE(list.FindDescendant("Description/Play")->Get<Button>()->IsInteractable())
        << "a locked drill can't be played";
}

TEST_F(DrillsTest, StripCanBeDraggedAndThrown) {
    const Object& list = Open("legacy/drill-list");
    auto& strip = *list.GetInChildren<SelectTeamScrollRect>();
    // Touches are in screen units, so the width of a cell is scaled by the canvas: at a factor of
    // 0.5 it would be 137.
    const float cell = 274 * strip.GetObject().GetInParents<Canvas>()->ScaleFactor();
    const Vec2 middle = LocalToScreen(strip.GetObject(), Vec2(0));
    // Moves the finger by a number of cells in equal steps, one per frame. `rests` adds frames in
    // which it stays down without moving, so that it has no speed left when it lets go.
    const auto drag = [&](float cells, int frames, int rests) {
        const auto feed = [&](TouchPhase phase, float share) {
            world->GetService<Input>().QueueEvents({.touches = {{0, phase, middle + Vec2(cells * cell * share, 0)}}});
            world->RunFrame();
        };
        feed(TouchPhase::Began, 0);
        for (int i = 1; i <= frames; ++i) feed(TouchPhase::Moved, float(i) / float(frames));
        for (int i = 0; i < rests; ++i) feed(TouchPhase::Still, 1);
        feed(TouchPhase::Ended, 1);
        Run(1);
    };
    // A drag to the left leads to later drills, so -2 cells select index 2.
    drag(-2, 30, 20);
    EXPECT_EQ(strip.SelectedIndex(), 2) << "it rests where the finger let go";
    // Fast and without a rest. The finger alone would only lead from 2 to 3, so the remainder must
    // come from the throw.
    drag(-1, 5, 0);
    EXPECT_GT(strip.SelectedIndex(), 4) << "a throw scrolls further";
    drag(9, 30, 20);
    EXPECT_EQ(strip.SelectedIndex(), 0) << "no further than the first";
}

}  // namespace
