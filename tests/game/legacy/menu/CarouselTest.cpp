// Two teams are chosen with carousels. The preview only plays the next match of a mode.

#include "engine/base/Text.h"
#include "engine/device/Input.h"
#include "game/foundation/texts/Loc.h"
#include "game/legacy/menu/TeamSelectMenu.h"
#include "game/modes/TeamDisplay.h"
#include "game/modes/tournament/TournamentProgress.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

// Works the carousels as a player would, by clicks and touches that pass through the input
// service, and reads the result from the strip or the selected team.
class CarouselTest : public MenuFixture {
protected:
    static void Press(const Object& object, std::string_view button) {
        object.FindDescendant(button)->Get<Button>()->Click();
    }
    // A touch that begins, moves and ends at one point, so a tap takes the same path as a drag.
    void Tap(const Object& thing) { Drag(thing, Vec2(0)); }
    // One phase per frame with the same finger, then half a second for the strip to settle. `by`
    // is in screen units.
    void Drag(const Object& thing, Vec2 by) {
        const Vec2 from = LocalToScreen(thing, Vec2(0));
        const std::pair<TouchPhase, Vec2> steps[] = {
            {TouchPhase::Began, from}, {TouchPhase::Moved, from + by * 0.5f}, {TouchPhase::Ended, from + by}};
        for (const auto& [phase, at] : steps) {
            world->GetService<Input>().QueueEvents({.touches = {{0, phase, at}}});
            world->RunFrame();
        }
        Run(0.5f);
    }
    /// The name in the middle of a side's strip, after it has stopped moving.
    std::string NameOn(const Object& side) {
        Run(0.5f);
        const Object& window = *side.FindDescendant("Names");
        for (const Object* name : window.Children()) {
            // The middle of the window is its local x = 0. A strip that is still moving may have
            // no name within 1 of it, hence the wait above.
            if (std::abs(window.PointToLocal(name->Position()).x) < 1) return name->Get<Text>()->Content();
        }
        return "none";
    }
    // The id must exist in the database, as the result is dereferenced unchecked.
    static std::string NameOf(int id) { return TeamDisplay::NameOf(*Database::Get<TeamDatabase>().GetTeamById(id)); }
};

TEST_F(CarouselTest, WrapsAroundInTheOrderOfTheNames) {
    const Object& side = *Open("legacy/carousel").FindDescendant("Home");
    auto& carousel = *side.Get<TeamSelectMenu>();
    constexpr int kFirst = 150, kLast = 136, kAustralia = 145, kAustria = 116, kBelgium = 108;
    struct {
        // The order follows the translated names: after Australia comes Austria in English, but
        // Belgium in German, where Austria is Österreich. The first row steps over the end of the
        // list.
        const char* language;
        int before, after;
    } const neighbours[] = {{"en", kLast, kFirst}, {"en", kAustralia, kAustria}, {"de", kAustralia, kBelgium}};
    for (const auto& [language, before, after] : neighbours) {
        // The language changes before the team is selected, so that the neighbours are those of
        // the new order.
        Loc::ChangeLanguage(language, false);
        EXPECT_TRUE(carousel.SelectTeamById(before));
        Press(side, "Next");
        EXPECT_EQ(NameOn(side), NameOf(after)) << language;
        Press(side, "Previous");
        EXPECT_EQ(NameOn(side), NameOf(before)) << language;
    }
    Loc::ChangeLanguage("en", false);
    // The last row left Australia selected in German, so this also shows that the selection
    // follows the team and not its place in the list.
    EXPECT_EQ(NameOn(side), NameOf(kAustralia)) << "the selected team stays the same in another language";
}

TEST_F(CarouselTest, TapAffectsTheTouchedSide) {
    const Object& window = Open("legacy/carousel");
    const Object &home = *window.FindDescendant("Home"), &away = *window.FindDescendant("Away");
    const auto teamOf = [](const Object& side) { return side.Get<TeamSelectMenu>()->SelectedTeam()->id; };
    const int ours = teamOf(home), theirs = teamOf(away);
    // The home side is the active one at first, so this tap must move the activity across without
    // changing either team.
    Tap(*away.Find("Badge"));
    EXPECT_EQ(teamOf(away), theirs) << "a tap on an inactive carousel only activates it";
    EXPECT_TRUE(away.FindDescendant("Next")->IsActive());
    EXPECT_FALSE(home.FindDescendant("Next")->IsActive());
    // The same tap again: now that the side is active, it changes the team.
    Tap(*away.Find("Badge"));
    EXPECT_NE(teamOf(away), theirs);
    EXPECT_EQ(teamOf(home), ours);

    const int tapped = teamOf(away);
    Drag(*away.FindDescendant("Names"), {-500, 0});
    EXPECT_NE(teamOf(away), tapped);
    // The home side became inactive with the first tap. The same drag that has just changed the
    // other team must do nothing here.
    Drag(*home.FindDescendant("Names"), {-500, 0});
    EXPECT_EQ(teamOf(home), ours) << "an inactive carousel can't be dragged";
}

TEST_F(CarouselTest, RestoresTheTeamsOfTheLastMatch) {
    constexpr int kOurs = 49, kTheirs = 4;
    CompleteBasics();
    Enter();
    // Stands for an earlier match between clubs; the window must be opened after it to pick up
    // both teams.
    GameInfo::Instance().SetTeams(kOurs, kTheirs, kOurs);
    GameInfo::Instance().SetQuickMatchGame(TeamType::Club);
    const Object& window = Open("legacy/carousel");
    EXPECT_EQ(NameOn(*window.FindDescendant("Home")), NameOf(kOurs));
    EXPECT_EQ(NameOn(*window.FindDescendant("Away")), NameOf(kTheirs));
    EXPECT_FALSE(window.FindDescendant("Home")->Get<TeamSelectMenu>()->SelectTeamById(1))
        << "a nation isn't in the list of clubs";

    // Switches the lists from clubs to nations, so the restored clubs can't remain selected.
    Press(window, "Teams");
    // Read before Play is pressed, so that the game can be compared with what was shown.
    const int nation = window.FindDescendant("Home")->Get<TeamSelectMenu>()->SelectedTeam()->id;
    EXPECT_EQ(Database::Get<TeamDatabase>().GetTeamById(nation)->type, TeamType::Nation);
    Press(window, "Play");
    const GameInfo& next = GameInfo::Instance();
    EXPECT_EQ(next.gameType, GameType::QuickMatch);
    EXPECT_EQ(next.type, TeamType::Nation);
    EXPECT_EQ(next.homeTeamId, nation);
    EXPECT_TRUE(next.homeTeamIsPc);
    EXPECT_FALSE(next.awayTeamIsPc);
}

TEST_F(CarouselTest, PreviewPlaysTheNextMatchOfTheOpenMode) {
    CompleteBasics();
    TournamentProgress::Start(109, KitType::Home, 0);
    // After this result the next match is the second leg, in which the teams swap sides:
    // secondTeamID is at home in the checks below.
    TournamentProgress::Instance().ContinueProgress(0, 2, 1, {});
    Enter();
    // No mode is open yet, so the request must end at the home screen.
    Menu().GoTo("legacy/carousel-preview");
    Run(0.5f);
    EXPECT_EQ(Menu().CurrentScreenName(), "home") << "the preview only opens within a mode";
    Menu().OpenEntry(FindMode(GameType::Tournament));
    // The screen's name may change before the menu takes input, so both are awaited before going
    // on.
    EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "tournament" && Menu().IsAcceptingInput(); }));
    Open("legacy/carousel-preview");
    Menu().DeviceBackClicked();
    EXPECT_EQ(Menu().CurrentScreenName(), "tournament");

    const Object& window = Open("legacy/carousel-preview");
    // A copy, so that the expected teams don't depend on what Play does to the progress.
    const TournamentProgressMatch tie = *TournamentProgress::Instance().NextMatch();
    const auto nameOn = [&](const char* side) {
        return window.FindDescendant(side)->FindDescendant("Name")->Get<Text>()->Content();
    };
    EXPECT_EQ(nameOn("Home"), ToUpper(NameOf(tie.secondTeamID), "en")) << "the second leg is played away";
    EXPECT_EQ(nameOn("Away"), ToUpper(NameOf(tie.firstTeamID), "en"));
    // Clears the game first; the values checked below must then come from Play and not from an
    // earlier step.
    GameInfo::Instance().ResetGame();
    Press(window, "Play");
    const GameInfo& next = GameInfo::Instance();
    EXPECT_EQ(next.gameType, GameType::Tournament);
    EXPECT_EQ(next.homeTeamId, tie.secondTeamID);
    // The tournament was started with team 109, so the flag must be set exactly when that team is
    // at home.
    EXPECT_EQ(next.homeTeamIsPc, tie.secondTeamID == 109);
    EXPECT_TRUE(Menu().BlockButtons()) << "buttons are blocked while the match is loading";
}

}  // namespace
