// Choosing a team for a mode, and the overview of a running competition.

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/MapScreen.h"
#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"
#include "game/menu/pieces/teams/TeamList.h"
#include "game/modes/CosmeticsProgress.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

constexpr int kClubNode = 5, kAmerican = 51;

/// A competition that can be quit. It offers the nations of a cup.
class TestCup final : public MenuMode {
public:
    TestCup() {
        name = "test-cup", titleKey = "menu_tournament", backScreenName = "events";
        gameType = GameType::Tournament;
        teamIdSaveKey = Core::SelectedTournamentTeamIDKey;
        teamType = TeamType::Nation, cup = &Cup::Get(GameType::Euro);
    }
    void Open(bool level) override {
        MainMenu& menu = *MainMenu::Instance();
        if (TeamId() == 0) return menu.SelectTeam(*this);
        level ? MenuMode::Open(true) : menu.ShowCompetitionOverview(*this);
    }
    bool GetOverview(ModeOverview& overview) override {
        overview = {.teamId = TeamId(),
                    .stage = "Final",
                    .wins = 3,
                    .draws = 2,
                    .losses = 1,
                    .quitQuestion = ConfirmWindowContext::Tournament,
                    .quitCompetition = [this] { SetTeamId(0); }};
        return true;
    }
};

class TeamChoiceTest : public MenuFixture {
protected:
    static MenuMode& Training() { return *FindMode(GameType::Pratcise); }
    const Object& Screen() { return Menu().FindScreen("team-selection")->GetObject(); }
    TeamList& List() { return *Screen().GetInChildren<TeamList>(); }
    QuickMatchPlayerModel& Model() { return *Screen().GetInChildren<QuickMatchPlayerModel>(); }
    void Press(const char* button) {
        Screen().FindDescendant(button)->Get<Button>()->Click();
        Run(0.6f);
    }
    std::string TextOf(const char* place) { return Screen().FindDescendant(place)->GetInChildren<Text>()->Content(); }

    /// A new player who may choose his club now. The map is still his first screen.
    void OpenClubNode() {
        CareerProgress& progress = CareerProgress::Instance();
        progress.Prepare();
        progress.GetProgressById(kClubNode)->open = true;
        progress.SaveProgress();
        Enter();
        Choose();
    }
    void Choose() {
        Menu().SelectTeam(Training());
        EXPECT_TRUE(
            RunUntil([&] { return Menu().CurrentScreenName() == "team-selection" && Menu().IsAcceptingInput(); }));
        EXPECT_TRUE(RunUntil([&] { return !Model().KitLoading(); }));
    }
};

TEST_F(TeamChoiceTest, OnlyAcceptingATeamCompletesTheNode) {
    OpenClubNode();
    const int before = Training().TeamId();
    List().ShowTeam(kAmerican);
    Run(0.3f);
    const auto& club = *Database::Get<TeamDatabase>().GetTeamById(kAmerican);
    EXPECT_EQ(Read(Screen(), "Team/Rating/Overall"), std::to_string(club.stats.Overall()));
    int captains = 0;
    for (const Text* name : Screen().FindDescendant("Roster")->GetAllInChildren<Text>()) {
        captains += name->Content().find("(C)") != std::string::npos;
    }
    EXPECT_EQ(captains, 1);
    Model().CycleKitType();
    Menu().DeviceBackClicked();
    Run(0.6f);
    EXPECT_EQ(Menu().CurrentScreenName(), "training");
    EXPECT_FALSE(CareerProgress::Instance().IsCompleted(kClubNode)) << "Back does not accept the team";
    EXPECT_EQ(Training().TeamId(), before);
    EXPECT_EQ(Training().CurrentTeamChoice().kitType, KitType::Home);

    Choose();
    EXPECT_EQ(List().SelectedTeam()->id, before) << "the discarded selection is forgotten";
    List().ShowTeam(kAmerican);
    Run(0.2f);
    Model().SetCurrentKit(KitType::Away);
    Press("Accept");
    EXPECT_EQ(Menu().CurrentScreenName(), "training");
    Restart();
    UseContent();
    CareerProgress::Instance().Prepare();
    EXPECT_TRUE(CareerProgress::Instance().IsCompleted(kClubNode));
    EXPECT_EQ(Training().TeamId(), kAmerican);
    EXPECT_EQ(Training().CurrentTeamChoice().kitType, KitType::Away);

    Enter();
    Choose();
    EXPECT_EQ(List().Region(), TeamTypeFlag::America) << "the list shows the chosen club";
    EXPECT_EQ(List().SelectedTeam()->id, kAmerican);
    EXPECT_EQ(Model().CurrentKitType(), KitType::Away);
}

TEST_F(TeamChoiceTest, ShopReturnsWithThePurchasedKit) {
    constexpr int kBought = 1;
    OpenClubNode();
    List().ShowTeam(kAmerican);
    ASSERT_TRUE(VisitShop());
    ASSERT_TRUE(RunUntil([&] { return Model().CycleKitType(), Model().IsOnLockedKit(); }));
    CosmeticsProgress::Instance().SetCosmetic(*Database::Get<ShopDatabase>().GetKitById(kBought), true);
    Training().SetKit(KitType::Alternative, kBought);
    ASSERT_TRUE(VisitShop()) << "also works the second time";
    EXPECT_EQ(List().SelectedTeam()->id, kAmerican);
    EXPECT_EQ(Model().GetAlternativeKitId(), kBought);
    Press("Accept");
    EXPECT_EQ(Training().TeamId(), kAmerican);
    EXPECT_TRUE(CareerProgress::Instance().IsCompleted(kClubNode));
}

TEST_F(TeamChoiceTest, MapSelectsTheNextLevelAfterALanguageChange) {
    constexpr int kClub = 3;  // also the ID of a level
    OpenClubNode();
    List().ShowTeam(kClub);
    Run(0.2f);
    Press("Accept");
    Open("settings");
    Loc::ChangeLanguage("de", true);
    Menu().BackClicked(true);
    const auto& map = *Menu().FindScreen<MapScreen>("training");
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "training" && map.SelectedNode(); }));
    EXPECT_EQ(map.SelectedNode()->Id(), 1);
}

TEST_F(TeamChoiceTest, MissingTeamIsReplaced) {
    OpenClubNode();
    Training().SetTeamId(9999);
    Choose();
    EXPECT_EQ(List().Region(), TeamTypeFlag::Europe);
    EXPECT_NE(List().SelectedTeam(), nullptr);
}

TEST_F(TeamChoiceTest, RunningModeShowsItsProgress) {
    const Registration<MenuMode, TestCup> joined;
    CompleteBasics();
    AddScreen("test-cup", "GameMode");
    Enter();
    MenuMode& cup = *FindMode(GameType::Tournament);
    cup.SetTeamId(0);
    const auto open = [&](const char* canvas) { return Screen().FindDescendant(canvas)->Get<Canvas>()->IsEnabled(); };
    Menu().OpenEntryWithOverview(&cup);
    Run(1);
    EXPECT_TRUE(open("Choice") && !open("Info"));
    EXPECT_EQ(List().CurrentTeamType(), TeamType::Nation);
    EXPECT_EQ(List().TeamCount(), 24) << "the teams of the cup's groups";
    const int nation = List().SelectedTeam()->id;
    Press("Accept");
    EXPECT_EQ(Menu().CurrentScreenName(), "test-cup");
    EXPECT_EQ(cup.TeamId(), nation);

    Menu().ResetWindows(false);
    Run(0.5f);
    Menu().OpenEntryWithOverview(&cup);
    Run(1);
    EXPECT_TRUE(open("Info") && !open("Choice"));
    EXPECT_EQ(TextOf("Round"), "Final");
    EXPECT_EQ(Screen().FindDescendant("Losses")->Find("Value")->Get<Text>()->Content(), "1");
    Press("Continue");
    EXPECT_EQ(Menu().CurrentScreenName(), "test-cup");

    Menu().ShowCompetitionOverview(cup);
    Run(1);
    Menu().DeviceBackClicked();
    Run(1);
    EXPECT_EQ(Menu().CurrentScreenName(), "events");

    Menu().ShowCompetitionOverview(cup);
    Run(1);
    Press("Quit");
    auto& question = *world->FindFirst<ConfirmWindow>();
    EXPECT_TRUE(RunUntil([&] { return question.IsUp(); }));
    Run(0.6f);
    question.Confirm();
    Run(1);
    EXPECT_EQ(cup.TeamId(), 0);
    EXPECT_TRUE(open("Choice")) << "a new competition can be started";
}

}  // namespace
