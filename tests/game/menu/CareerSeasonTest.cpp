// The club career: the end of a season, the beginning of the next one, and what the club can buy.

#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/career/RealCareerCosmetic.h"
#include "game/menu/career/RealCareerUI.h"
#include "game/menu/home/MainMenuButtonsWindow.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class CareerSeasonTest : public MenuFixture {
protected:
    static constexpr int kClub = 3;

    /// Wins all matches, and reaches the given number of objectives.
    void PlaySeason(int reached) {
        const SaveTransaction together;
        ASSERT_TRUE(RealCareer::Start(kClub));
        WinAllMatches();
        for (auto& [place, objective] : RealCareerProgress::Instance().SeasonObjectives()) {
            objective.completed = place < reached;
            objective.failed = !objective.completed;
        }
        RealCareer::Save();
    }
    static void WinAllMatches() {
        while (const SeasonScheduleGame* game = RealCareerSchedule::Instance().NextGame()) {
            MatchReport report{.gameType = GameType::RealCareer, .round = game->round};
            report.homeTeamId = game->homeTeamId, report.awayTeamId = game->awayTeamId;
            report.playerSide = game->homeTeamId == kClub ? TeamSide::Home : TeamSide::Away;
            report.scoreWithoutShootout.GoalsOf(report.playerSide) = 1;
            PeriodSummary end;
            ASSERT_TRUE(RealCareer::RecordResult(report, end));
        }
    }
    const Object& Dialog(const char* name) { return *Menu().FindScreen("career")->GetObject().FindDescendant(name); }
    bool IsUp(const char* dialog) { return Dialog(dialog).Get<RealCareerPopupUI>()->IsUp(); }
    static void Press(const Object& dialog, const char* button) {
        dialog.FindDescendant(button)->Get<Button>()->Click();
    }
};

TEST_F(CareerSeasonTest, ObjectiveRewardsAreShownAndThenCounted) {
    CompleteBasics();
    for (const int reached : {3, 0}) {
        SCOPED_TRACE(reached);
        PlaySeason(reached);
        GameInfo::Instance().coinsToAdd = 0;
        const int before = Currency::Instance().Coins(), paid = reached * 200;
        Enter();
        ASSERT_TRUE(RunUntil(
            [&] { return Menu().CurrentScreenName() == "career" && IsUp("Ended") && Menu().IsAcceptingInput(); }));
        Press(Dialog("Ended"), "Next");
        ASSERT_TRUE(RunUntil([&] { return IsUp("Rewards"); }));
        EXPECT_EQ(Currency::Instance().Coins(), before + paid) << "they are not lost if the player leaves now";
        const Object& told = *Dialog("Rewards").FindDescendant("Paid");
        EXPECT_EQ(told.IsActive(), reached > 0);
        EXPECT_EQ(told.Find("Coins")->Get<Text>()->Content(), Format("+{0}", paid));
        const auto paidIn = [&](const char* league) {
            std::string rewards;
            for (const Text* text : Dialog("Rewards").FindDescendant(league)->GetAllInChildren<Text>()) {
                rewards += text->Content() + (text->GetObject().Name() == "Text" ? " " : ", ");
            }
            return rewards;
        };
        EXPECT_TRUE(paidIn("Old").starts_with("League 10, Victory 10, ")) << paidIn("Old");
        EXPECT_EQ(paidIn("New"),
                  "League 9, Victory 12, Draw 6, Defeat 4, Goals 5, Clean sheet 4, Home match 22, Man of the match 12, "
                  "Season objective 250, ");
        Menu().BackClicked(true);
        Run(3);
        EXPECT_TRUE(IsUp("Rewards"));
        EXPECT_EQ(CoinCounter(), FormatNumber(before)) << "the dialog hides the header";
        Press(Dialog("Rewards"), "Continue");
        Run(3);
        EXPECT_EQ(CoinCounter(), FormatNumber(before + paid));
    }
}

TEST_F(CareerSeasonTest, MainPageShowsTheResultOfEachObjective) {
    CompleteBasics();
    ASSERT_TRUE(RealCareer::Start(kClub));
    auto& objectives = RealCareerProgress::Instance().SeasonObjectives();
    objectives.Find(0)->completed = objectives.Find(0)->claimed = objectives.Find(1)->completed = true;
    objectives.Find(2)->failed = true;
    RealCareer::Save();
    Enter().OpenEntry(FindMode(GameType::RealCareer));
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "career" && Menu().IsAcceptingInput(); }));
    std::vector<std::string> icons;
    for (const Object* state : Dialog("Pages/Objectives/States").Children()) {
        const Object& result = *state->Find("Result");
        icons.push_back(result.IsActive() ? result.Find("Icon")->Get<Image>()->Sprite().Address() : "");
    }
    EXPECT_EQ(icons, (std::vector<std::string>{"icons/check", "", "icons/close", ""}));
    EXPECT_TRUE(Dialog("Pages/Objectives/Mark").IsActive()) << "the second reward can be claimed";
}

TEST_F(CareerSeasonTest, EndNamesThePositionAndTheNextLeague) {
    CompleteBasics();
    PlaySeason(0);
    RealCareer::StartNewSeason();
    WinAllMatches();
    Enter();
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "career" && IsUp("Ended"); }));
    const Object& dialog = Dialog("Ended");
    const std::vector<int> clubs = RealCareerProgress::Instance().MyLeague().ClubIds();
    const struct {
        size_t position;
        const char* nextLeague;
    } cases[] = {{1, "Promoted to League 8"}, {4, "You’re staying in the same league"}, {8, "Relegated to League 10"}};
    for (const auto& [position, nextLeague] : cases) {
        GameData::SetInt(Core::SelectedRealCareerTeamIDKey, clubs[position - 1]);
        dialog.Get<RealCareerSeasonEndedUI>()->ShowSeasonResult();
        EXPECT_EQ(Read(dialog, "Position"), PlaceToFullText(int(position)));
        EXPECT_EQ(Read(dialog, "Description"), nextLeague);
    }
    const auto styleOf = [&](size_t position) {
        return dialog.FindDescendant("Content")->Children()[position - 1]->Get<Panel>()->StyleName();
    };
    EXPECT_EQ(styleOf(1), "row promoted");
    EXPECT_EQ(styleOf(10), "row relegated");
}

TEST_F(CareerSeasonTest, PagesShowTheSeasonSoFar) {
    using enum RealCareerSeasonObjectiveType;
    CompleteBasics();
    ASSERT_TRUE(RealCareer::Start(kClub));
    auto& objectives = RealCareerProgress::Instance().SeasonObjectives();
    objectives[0].completed = true;
    objectives[1].failed = true;
    objectives[2] = {.id = Core::SeasonObjectiveWinXMatches, .type = Match};
    Enter().OpenEntry(FindMode(GameType::RealCareer));
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "career" && Menu().IsAcceptingInput(); }));
    const Object& main = Dialog("Layers/Main");
    EXPECT_EQ(Read(main, "Match/Week"), "Match 1");
    EXPECT_EQ(Read(main, "League/Head") + " " + Read(main, "League/Value"), "League 10");
    EXPECT_EQ(Read(main, "Place/Head") + " " + Read(main, "Place/Value"),
              Format("Place {0}", RealCareerProgress::Instance().GetPosition(kClub)));

    Menu().FindScreen<RealCareerUI>("career")->OpenSubscene(RealCareerSubscenes::SeasonObjectives);
    const Object& cards = Dialog("Layers/Objectives");
    EXPECT_EQ(Read(cards, "1/Open/Reward/Coins") + " " + Read(cards, "1/Open/State"), "200 -") << "can be claimed";
    EXPECT_EQ(Read(cards, "2/Open/State"), "Missed");
    EXPECT_EQ(Read(cards, "3/Open/State"), "In progress");
    EXPECT_TRUE(Read(cards, "3/Open/Description").starts_with("0/")) << Read(cards, "3/Open/Description");
}

TEST_F(CareerSeasonTest, ShopReturnsToTheTeamPageThatWasOpen) {
    CompleteBasics();
    ASSERT_TRUE(RealCareer::Start(kClub));
    Enter().OpenEntry(FindMode(GameType::RealCareer));
    const auto reaches = [&](std::string_view screen) {
        return RunUntil([&] { return Menu().CurrentScreenName() == screen && Menu().IsAcceptingInput(); });
    };
    ASSERT_TRUE(reaches("career"));
    const auto page = [&]() -> const Object& { return Dialog("Layers/Team"); };
    const auto open = [&] {
        Menu().FindScreen<RealCareerUI>("career")->OpenSubscene(RealCareerSubscenes::TeamManagement);
    };
    const auto isChosen = [&](const char* category) {
        return page().FindDescendant(category)->Get<Panel>()->StyleName() == "cell chosen";
    };
    const auto showsPlayers = [&] { return page().FindDescendant("Players")->Get<Canvas>()->IsEnabled(); };
    open();
    for (const char* button : {"Categories/Ball", "Edit"}) {
        SCOPED_TRACE(button);
        Press(page(), button);
        Run(1);
        Menu().ShopClicked(1);
        ASSERT_TRUE(reaches("shop"));
        Menu().DeviceBackClicked();
        ASSERT_TRUE(reaches("career"));
        EXPECT_TRUE(isChosen("Categories/Ball"));
        EXPECT_EQ(showsPlayers(), button == std::string_view("Edit"));
    }
    Menu().FindScreen<RealCareerUI>("career")->OpenSubscene(RealCareerSubscenes::Main);
    open();
    EXPECT_TRUE(isChosen("Categories/Badge")) << "otherwise it starts from the beginning";
    EXPECT_FALSE(showsPlayers());
    Press(page(), "Categories/Home");
    std::string kits;
    world->ForEach<RealCareerCosmetic>([&](const RealCareerCosmetic& kit) {
        const Object* place = kit.GetObject().Find("Place");
        if (place->IsActive()) kits += Format("{0} {1}, ", kit.Def().id, place->GetInChildren<Text>()->Content());
    });
    EXPECT_EQ(kits, "1 Home, 2 Away, ");
}

TEST_F(CareerSeasonTest, BadgeOfAHigherLeagueNamesThatLeagueEvenWithoutCoins) {
    CompleteBasics();
    ASSERT_TRUE(RealCareer::Start(kClub));
    Currency::Instance().UpdateByValue(-Currency::Instance().Coins());
    Enter().OpenEntry(FindMode(GameType::RealCareer));
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "career" && Menu().IsAcceptingInput(); }));
    Menu().FindScreen<RealCareerUI>("career")->OpenSubscene(RealCareerSubscenes::TeamManagement);
    const auto touch = [&](int badge) {
        world->ForEach<RealCareerCosmetic>([&](RealCareerCosmetic& tile) {
            if (tile.GetObject().IsActive() && tile.Def().id == badge) tile.ButtonClicked.Raise(tile);
        });
        Run(0.5f);
        return std::pair(world->FindFirst<NotEnoughMoney>(true)->IsHidden(),
                         Dialog("Buy").Get<RealCareerBuyUI>()->IsUp());
    };
    constexpr int kForAll = 2, kHigher = 9;
    EXPECT_EQ(touch(kHigher), std::pair(true, true));
    const std::string& condition = Dialog("Buy").FindDescendant("Condition")->Get<Text>()->Content();
    EXPECT_TRUE(condition.ends_with(Format(Loc::Get("label_league_x"), 8))) << condition;
    Press(Dialog("Buy"), "No");
    Run(0.5f);
    EXPECT_EQ(touch(kForAll), std::pair(false, false));
}

TEST_F(CareerSeasonTest, SecondTapOfADoubleTapDoesNotAffectTheNextScreen) {
    constexpr float kBetweenTaps = 0.15f, kLater = 1;
    CompleteBasics();
    ASSERT_TRUE(RealCareer::Start(kClub));
    Currency::Instance().UpdateByValue(1000 - Currency::Instance().Coins());
    Enter();
    Run(kLater);
    const auto middle = [](const Object& thing) {
        return LocalToScreen(thing, thing.GetLayoutRect()->LocalRect().Center());
    };
    const auto tap = [&](Vec2 at, float pause) {
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            world->GetService<Input>().QueueEvents({.touches = {{0, phase, at}}});
            world->RunFrame();
        }
        Run(pause);
    };
    const Vec2 tile = middle(*world->FindFirst<MainMenuButtonsWindow>()->GetObject().FindDescendant("career"));
    tap(tile, kBetweenTaps);
    tap(tile, kLater);
    ASSERT_EQ(Menu().CurrentScreenName(), "career");
    const RealCareerUI& career = *Menu().FindScreen<RealCareerUI>("career");
    EXPECT_EQ(career.CurrentSubscene(), RealCareerSubscenes::Main) << "a tile of the career is in the same place";

    const Vec2 team = middle(*career.GetObject().FindDescendant("Pages/Team"));
    tap(team, kBetweenTaps);
    tap(team, kLater);
    EXPECT_EQ(career.CurrentSubscene(), RealCareerSubscenes::TeamManagement);
    EXPECT_FALSE(IsUp("Buy")) << "a badge is in the same place";

    world->ForEach<RealCareerCosmetic>([&](RealCareerCosmetic& badge) {
        if (!badge.GetObject().IsActive() || badge.Def().id != 2) return;
        EXPECT_EQ(Read(badge.GetObject(), "Button/Price/Amount"), "300");
        badge.ButtonClicked.Raise(badge);
    });
    const Vec2 yes = middle(*Dialog("Buy").FindDescendant("Yes"));
    EXPECT_EQ(Read(Dialog("Buy"), "Yes/Price/Amount"), "300");
    tap(yes, kLater);
    EXPECT_TRUE(IsUp("Buy")) << "the player cannot have read the question yet";
    tap(yes, kLater);
    EXPECT_EQ(Currency::Instance().Coins(), 700);
}

}  // namespace
