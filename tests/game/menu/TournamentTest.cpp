// The bracket, which shows two stages at a time, and what the end of a tournament counts for.

#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/modes/tournament/TournamentProgress.h"
#include "tests/game/menu/MenuFixture.h"
#include "tests/game/modes/CountedEvents.h"

using namespace Corvane::KeldarFootball;

namespace {

class TournamentTest : public MenuFixture {
protected:
    static constexpr int kNation = 109;

    const Object& Open() {
        CompleteBasics();
        TournamentProgress::Start(kNation, KitType::Home, 0);
        Enter().OpenEntry(FindMode(GameType::Tournament));
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "tournament" && Menu().IsAcceptingInput(); }));
        return Menu().FindScreen("tournament")->GetObject();
    }
    void Drag(Vec2 by, Vec2 from = {960, 600}) {
        const std::pair<TouchPhase, Vec2> steps[] = {{TouchPhase::Began, from},
                                                     {TouchPhase::Moved, from + by * 0.5f},
                                                     {TouchPhase::Moved, from + by},
                                                     {TouchPhase::Ended, from + by}};
        for (const auto& [phase, at] : steps) {
            World::Get().GetService<Input>().QueueEvents({.touches = {{0, phase, at}}});
            World::Get().RunFrame();
        }
        for (int frames = 0; frames < 60; ++frames) World::Get().RunFrame();
    }
};

TEST_F(TournamentTest, HorizontalSwipesChangeTheStage) {
    const Object& window = Open();
    const auto stage = [&] { return window.FindDescendant("First")->Get<Text>()->Content(); };
    EXPECT_EQ(stage(), Loc::Get("tournament_stage0"));
    Drag({-400, 20});
    EXPECT_EQ(stage(), Loc::Get("tournament_stage1"));
    Drag({20, 400});
    EXPECT_EQ(stage(), Loc::Get("tournament_stage1")) << "vertical swipes scroll the list";
    Drag({400, 0});
    Drag({400, 0});
    EXPECT_EQ(stage(), Loc::Get("tournament_stage0")) << "there is no stage before the first";
}

TEST_F(TournamentTest, BubbleExplainsTheNextMatchUntilThePlayerTouchesTheScreen) {
    const auto& bubble = *Open().FindDescendant("Bubble")->Get<PratciseBubble>();
    ASSERT_TRUE(RunUntil([&] { return !bubble.IsHidden(); }, 1));
    std::string text = bubble.GetCurrentText();
    std::ranges::replace(text, '\n', ' ');
    EXPECT_EQ(text, Loc::Get("tournament_info_1"));
    Drag({20, 400});
    EXPECT_TRUE(bubble.IsHidden());
}

TEST_F(TournamentTest, TieShowsBothLegs) {
    const Object& window = Open();
    auto& progress = TournamentProgress::Instance();
    const Object* tie = nullptr;
    window.ForEach<Button>([&](const Button& button) {
        const Object* play = button.GetObject().Find("Play");
        if (button.GetObject().Name() == "Tie" && play->IsActive()) tie = &button.GetObject();
    });
    const bool isFirst = progress.NextMatch()->firstTeamID == kNation;
    const auto goals = [&](const char* leg) {
        const auto of = [&](const char* team) { return tie->Find(team)->Find(leg)->Get<Text>()->Content(); };
        return isFirst ? of("First") + " " + of("Second") : of("Second") + " " + of("First");
    };
    progress.ContinueProgress(0, 3, 1, {});
    Menu().FindScreen("tournament")->UpdateTexts();
    EXPECT_EQ(goals("Goals1"), "3 1");
    progress.ContinueProgress(0, 0, 3, false);
    Menu().FindScreen("tournament")->UpdateTexts();
    EXPECT_EQ(goals("Goals2"), "0 3p");
}

TEST_F(TournamentTest, TileNamesTheStage) {
    Open();
    Menu().GoTo("events");
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "events"; }));
    EXPECT_EQ(Read(Menu().FindScreen("events")->GetObject(), "Content/tournament/Note"), Loc::Get("tournament_stage0"));
}

TEST_F(TournamentTest, ReachedStageAndEndCountForAchievements) {
    Open();
    CountedEvents counted;
    auto& progress = TournamentProgress::Instance();
    MenuMode& mode = *FindMode(GameType::Tournament);
    for (int leg = 0; leg < 2; ++leg) progress.ContinueProgress(0, 1, 0, {});
    mode.Open(true);
    EXPECT_EQ(counted.Take(), std::multiset{Core::AchievementTournamentReachQuarterfinalsId});

    const auto end = [&](int mine, bool hasLost) {
        TournamentProgress::Start(kNation, KitType::Home, 0);
        while (const auto* next = progress.NextMatch()) progress.ContinueProgress(next->stage, mine, 1, {});
        world->GetService<Preferences>().SetInt("tournamentMatchLost", hasLost);
        ResultTexts announced;
        EXPECT_TRUE(mode.GetResultTexts(announced));
        EXPECT_EQ(announced.isWon, mine > 1);
        counted.Take();
        mode.UpdateResultAchievements(Core::TypeTournament);
        return counted.Take();
    };
    EXPECT_EQ(end(2, false), (std::multiset{Core::AchievementTournamentCompleteId, Core::AchievementTournamentNoLossId,
                                            Core::AchievementTournamentDifferentTeamId}));
    EXPECT_EQ(end(0, true), std::multiset{Core::AchievementTournamentCompleteId}) << "with the same team";
}

TEST_F(TournamentTest, TappingThePlayersTieOpensTheMatch) {
    const Object& window = Open();
    std::vector<const Object*> ties;
    window.ForEach<Button>([&](const Button& button) {
        if (button.GetObject().Name() == "Tie") ties.push_back(&button.GetObject());
    });
    const auto own =
        std::ranges::find_if(ties, [](const Object* tie) { return tie->Find("Play")->IsActive(); }) - ties.begin();
    const auto flagOf = [&](ptrdiff_t tie) { return LocalToScreen(*ties[size_t(tie)]->Find("First/Flag"), Vec2(0)); };
    const Object& neighbour = *ties[size_t(own ^ 1)];
    for (const float height : {-0.45f, 0.0f, 0.45f}) {
        Drag({0, 0}, LocalToScreen(neighbour, {0, height * neighbour.GetLayoutRect()->Size().y}));
        EXPECT_EQ(Menu().CurrentScreenName(), "tournament") << "a tie between other teams, tapped at " << height;
    }
    Drag({-400, 0}, flagOf(own));
    Drag({400, 0});
    EXPECT_EQ(Menu().CurrentScreenName(), "tournament") << "swipes do not open the match";
    Drag({0, 0}, flagOf(own));
    EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "quick-match"; }));
}

}  // namespace
