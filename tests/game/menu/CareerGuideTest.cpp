// The guide through the club career, from its button to its end.

#include "game/foundation/saves/GameData.h"
#include "game/menu/career/RealCareerTutorialManager.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class CareerGuideTest : public MenuFixture {
protected:
    void Open() {
        CompleteBasics();
        EXPECT_TRUE(RealCareer::Load() || RealCareer::Start(3));
        Enter().OpenEntry(FindMode(GameType::RealCareer));
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "career" && Menu().IsAcceptingInput(); }));
    }
    RealCareerUI& Career() { return *Menu().FindScreen<RealCareerUI>("career"); }
    RealCareerTutorialManager& Guide() { return *Career().FindSubscene<RealCareerTutorialManager>(); }
    /// Skips to a step.
    void GoTo(int step) {
        Guide().ResetTutorial();
        while (Guide().CurrentStepNumber() < step) Guide().NextTutorial();
        Run(0.5f);
    }
};

TEST_F(CareerGuideTest, IsOfferedButNotForced) {
    Open();
    EXPECT_EQ(Guide().CurrentStepNumber(), 0);
    EXPECT_FALSE(Career().BlocksInput());
    Career().ShowAboutPopup();
    EXPECT_TRUE(Career().GetObject().FindDescendant("About")->FindDescendant("Guide")->IsActive());
}

TEST_F(CareerGuideTest, BackLeadsFromTheEditorToTheNextMatch) {
    Open();
    for (const int step : {4, 5, 6, 7}) {
        GoTo(step);
        EXPECT_EQ(Career().CurrentSubscene(), RealCareerSubscenes::TeamManagement) << step;
        Menu().BackClicked(true);
        EXPECT_EQ(Guide().CurrentStepNumber(), 8) << step;
        EXPECT_EQ(Career().CurrentSubscene(), RealCareerSubscenes::Main) << step;
    }
}

TEST_F(CareerGuideTest, ContinuesAfterARestart) {
    struct {
        int left, goesOn;
    } const cases[] = {{2, 2}, {5, 8}, {12, 12}, {17, 17}};
    for (const auto& [left, goesOn] : cases) {
        Open();
        GoTo(left);
        Restart();
        Open();
        EXPECT_EQ(Guide().CurrentStepNumber(), goesOn) << left;
    }
}

TEST_F(CareerGuideTest, RealButtonReappears) {
    Open();
    const Object& tile = *Career().GetObject().FindDescendant("Main")->FindDescendant("Pages")->Find("Team");
    GoTo(2);
    EXPECT_FALSE(tile.IsActive());
    Guide().NextTutorial();
    EXPECT_TRUE(tile.IsActive());
    GoTo(19);
    Guide().NextTutorial();
    EXPECT_EQ(Guide().CurrentStepNumber(), 0);
    EXPECT_EQ(GameData::GetIntOr(Core::RealCareerTutorialCurrent, -1), 0);
    EXPECT_FALSE(Career().BlocksInput());
}

}  // namespace
