// The screens after a match or level: first a trophy, then the end of a competition, then the mode itself.

#include "engine/ui/Widgets.h"
#include "game/modes/ProgressEvents.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class FinishedSeason final : public MenuMode {
public:
    FinishedSeason() {
        name = "test-season", titleKey = "menu_season";
        gameType = GameType::Season;
        teamIdSaveKey = "testSeasonTeam";  // the game's own season uses another key
        resultTypes = {Core::TypeSeason};
    }
    bool GetResultTexts(ResultTexts& texts) override {
        texts.title = hasTexts ? "Third" : "";
        return hasTexts;
    }
    bool hasTexts = true;
};

class Counter final : public ProgressTracker {
public:
    void UpdateAchiev(int id, float) override { counted.push_back(id); }
    std::vector<int> counted;
};

class ReturnScreensTest : public MenuFixture {
protected:
    ReturnScreensTest() {
        for (const char* mode : {"test-season", "training"}) AddScreen(mode, "GameMode");
        CompleteBasics();
    }
    /// Clicks a button of the screen.
    void Click(std::string_view button) {
        Menu().FindScreen(Menu().CurrentScreenName())->GetObject().FindDescendant(button)->Get<Button>()->Click();
    }
    int PendingNotices() const {
        const auto& preferences = world->GetService<Preferences>();
        return preferences.GetInt("finished") + preferences.GetInt("reward");
    }

    const Registration<MenuMode, FinishedSeason> season;
    const Registration<ProgressTracker, Counter> tally;
};

TEST_F(ReturnScreensTest, AppearInOrder) {
    struct Case {
        std::string_view what;
        int finished, reward;
        bool hasTexts;
        std::vector<std::string_view> shows;
    };
    const Case cases[] = {
        {"the basics", Core::TypePratcise, 0, true, {"finished", "home"}},
        {"a season", Core::TypeSeason, 0, true, {"finished", "test-season"}},
        {"a season that was won, with its trophy",
         Core::TypeSeason,
         Core::TypeSeason,
         true,
         {"reward", "finished", "test-season"}},
        {"only its trophy", 0, Core::TypeSeason, true, {"reward", "test-season"}},
        {"a season without texts", Core::TypeSeason, 0, false, {"test-season"}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        season->SetTeamId(5);
        season->hasTexts = each.hasTexts;
        world->GetService<Preferences>().SetInt("finished", each.finished);
        world->GetService<Preferences>().SetInt("reward", each.reward);
        Enter();
        for (const std::string_view screen : each.shows) {
            EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == screen && Menu().IsAcceptingInput(); }))
                << screen << ", not " << Menu().CurrentScreenName();
            if (screen == "reward") Click("Shade");
            if (screen == "finished") Click("Continue");
        }
        EXPECT_EQ(PendingNotices(), 0);
    }
}

TEST_F(ReturnScreensTest, EndOfTheBasicsShowsTheirLastTrophy) {
    Enter().CupFinished(Core::TypePratcise);
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "finished"; }));
    const Object& screen = Menu().FindScreen("finished")->GetObject();
    EXPECT_EQ(screen.FindDescendant("Trophy")->Get<Image>()->Sprite().Address(), "trophies/victoria");
    EXPECT_FALSE(screen.FindDescendant("Disc")->IsActive());
}

TEST_F(ReturnScreensTest, TrophyIsClaimedByTheFirstTapAfterItsAnimation) {
    Enter().RewardScreen(Core::LastBasicsTrophyId);
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "reward"; }));
    Button& anywhere = *Menu().FindScreen("reward")->GetObject().FindDescendant("Shade")->Get<Button>();
    const Image& trophy = *Menu().FindScreen("reward")->GetObject().FindDescendant("Trophy")->Get<Image>();
    Run(0.5f);
    anywhere.Click();
    EXPECT_EQ(trophy.Sprite().Address(), "trophies/victoria_locked");
    EXPECT_EQ(Read(Menu().FindScreen("reward")->GetObject(), "Name"), "Victoria");
    EXPECT_TRUE(RunUntil([&] { return Menu().IsAcceptingInput(); }));
    EXPECT_EQ(trophy.Sprite().Address(), "trophies/victoria");
    EXPECT_TRUE(tally->counted.empty());
    anywhere.Click();
    anywhere.Click();
    EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "home"; }));
    EXPECT_EQ(tally->counted, std::vector{Core::AchievementBasicsClaimVictoriaId});
}

}  // namespace
