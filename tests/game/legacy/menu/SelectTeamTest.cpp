// The strip on which a team is chosen for a mode.

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/legacy/menu/SelectTeamWindow.h"
#include "game/modes/TeamDisplay.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class SelectTeamTest : public MenuFixture {
protected:
    SelectTeamTest() {
        CompleteBasics();
        Enter();
    }
    ~SelectTeamTest() override { SelectTeamMenu::Entry().SetRequestingMode(nullptr); }

    void Open(MenuMode* mode) {
        SelectTeamMenu::Entry().SetRequestingMode(mode);
        Menu().GoTo("legacy/select-team");
        EXPECT_TRUE(
            RunUntil([&] { return Menu().CurrentScreenName() == "legacy/select-team" && Menu().IsAcceptingInput(); }));
    }
    bool Arrives(std::string_view screen) {
        return RunUntil([&] { return Menu().CurrentScreenName() == screen && Menu().IsAcceptingInput(); });
    }

    Object& Screen() { return Menu().FindScreen("legacy/select-team")->GetObject(); }
    SelectTeamScrollRect& Strip() { return *Screen().GetInChildren<SelectTeamScrollRect>(); }
    std::string TextOf(const char* place) { return Screen().FindDescendant(place)->Get<Text>()->Content(); }
    /// The team whose name and ratings are shown.
    const TeamDefinition* Shown() {
        for (const TeamDefinition& team : Database::Get<TeamDatabase>().AllTeams()) {
            const auto& [attack, midfield, defense] = team.stats;
            if (TeamDisplay::NameOf(team) == TextOf("Team/Name") && TextOf("Attack/Value") == std::to_string(attack) &&
                TextOf("Midfield/Value") == std::to_string(midfield) &&
                TextOf("Defense/Value") == std::to_string(defense)) {
                return &team;
            }
        }
        return nullptr;
    }
    void Press(const char* button) { Screen().FindDescendant(button)->Get<Button>()->Click(); }
};

TEST_F(SelectTeamTest, TeamInTheMiddleIsShownAndChosen) {
    Open(nullptr);
    std::vector<const TeamDefinition*> passed{Shown()};
    Strip().SelectCellByIndex(2, false, 0.4f);
    for (int frames = 0; frames < 30; ++frames) {
        world->RunFrame();
        if (Shown() != passed.back()) passed.push_back(Shown());
    }
    ASSERT_EQ(passed.size(), 3u) << "each team that passes the middle is shown";
    for (const TeamDefinition* team : passed) {
        ASSERT_NE(team, nullptr);
        EXPECT_EQ(team->type, TeamType::Nation);
        EXPECT_TRUE(team->HasType(TeamTypeFlag::Europe));
    }
    Press("Accept");
    EXPECT_TRUE(Arrives("tournament"));
    EXPECT_EQ(FindMode(GameType::Tournament)->CurrentTeamChoice().teamId, passed.back()->id);
}

template <GameType cup>
bool HasGroup(const TeamDefinition& team) {
    return Cup::Get(cup).Groups().GetGroupForTeam(team.id);
}

TEST_F(SelectTeamTest, EachModeOffersItsOwnTeams) {
    struct {
        GameType game;
        TeamType type;
        bool (*takesPart)(const TeamDefinition& team);
        const char* behind;
    } const cases[] = {{GameType::Season, TeamType::Club,
                        [](const auto& team) { return team.HasType(TeamTypeFlag::Europe); }, "events"},
                       {GameType::Copa, TeamType::Nation, &HasGroup<GameType::Copa>, "copa"},
                       {GameType::LoC, TeamType::Club, &HasGroup<GameType::LoC>, "loc"}};
    for (const auto& [game, type, takesPart, behind] : cases) {
        SCOPED_TRACE(behind);
        MenuMode& mode = *FindMode(game);
        const int before = mode.TeamId();
        Open(&mode);
        for (int place = 0; place < Strip().CellCount(); ++place) {
            Strip().SelectCellByIndex(place, false, 0);
            ASSERT_NE(Shown(), nullptr);
            EXPECT_TRUE(Shown()->type == type && takesPart(*Shown())) << TextOf("Team/Name");
        }
        Menu().DeviceBackClicked();
        EXPECT_TRUE(Arrives(behind));
        EXPECT_EQ(mode.TeamId(), before) << "going back changes nothing";
    }
    Open(nullptr);
    Menu().DeviceBackClicked();
    EXPECT_TRUE(Arrives("home")) << "no mode has asked for a team";
}

TEST_F(SelectTeamTest, ChosenNationStaysInAnotherLanguage) {
    Open(nullptr);
    int moved = 0;
    for (int place = 0; place < Strip().CellCount(); place += 5) {
        Loc::ChangeLanguage("en", false);
        Strip().SelectCellByIndex(place, false, 0);
        const TeamDefinition* chosen = Shown();
        ASSERT_NE(chosen, nullptr);
        Loc::ChangeLanguage("de", false);
        Run(0.1f);
        EXPECT_EQ(Shown(), chosen);
        moved += Strip().SelectedIndex() != place;
    }
    EXPECT_GT(moved, 0) << "the teams are sorted again";
}

}  // namespace
