#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/draw/Models.h"
#include "game/debug/bots/BotStrategy.h"
#include "game/debug/bots/MatchOptions.h"
#include "game/debug/bots/MatchReporter.h"
#include "game/debug/bots/TackleCounter.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/match/crew/replay/ReplayManager.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/Sipka.h"
#include "tests/game/debug/MatchScene.h"

namespace Corvane::KeldarFootball {

namespace {

class MatchBotTest : public testing::Test, protected MatchScene {};

TEST_F(MatchBotTest, PlaysToTheLastPenaltyWithBothControlSchemes) {
    for (const char* words : {"from-87-1-1/person", "from-87-1-1/person/child/swipes", "from-120-1-1/person/swipes"}) {
        const bool swipedBefore = StoredSettings::Swipe();
        Load(std::string("match/knockout/") + words);
        int ours = 0, passesOfSteered = 0;
        match->PenaltyTaken.Subscribe(
            this, [&](SoccerPlayer& taker, bool) { ours += taker.ParentTeam() == &match->TeamA(); });
        match->PassPlayed.Subscribe(this, [&](TeamSide side) { passesOfSteered += side == match->TeamA().teamSide; });
        EXPECT_TRUE(RunUntil([&] { return lines->GetStats().isOver; }, 500)) << words;
        EXPECT_EQ(lines->GetStats().stuckIncidentCount, 0) << words;
        EXPECT_TRUE(ours >= 3 || !match->isPenaltyShootout) << words;
        EXPECT_TRUE(match->TeamA().isPlayerControlled) << "the player's team should not be controlled by the AI";
        world.scenes.Load("gallery");
        RunUntil([&] { return !Game::Instance(); }, 5);
        EXPECT_EQ(StoredSettings::Swipe(), swipedBefore) << words;
    }
}

TEST_F(MatchBotTest, ClosesWhatAMissedTapHasOpened) {
    Load("match/person");
    ASSERT_TRUE(RunUntilPlay());
    world.FindFirst<ReplayManager>()->ReplayMode(true);
    ASSERT_TRUE(RunUntil([&] { return world.IsFrozen(); }, 1));
    EXPECT_TRUE(RunUntil([&] { return !world.IsFrozen(); }, 2));
    match->PauseClicked();
    ASSERT_TRUE(match->IsPaused());
    EXPECT_TRUE(RunUntil([&] { return !match->IsPaused(); }, 2));
}

// ---- What the bot sees ----

/// A scorer sprints to the corner. During play, a second arrow would show that.
TEST_F(MatchBotTest, ArrowIsHiddenDuringACelebration) {
    Load("match/person");
    const auto isSeen = [&] {
        int seen = 0;
        world.FindFirst<Sipka>()->GetObject().ForEach<Model>([&](const Model& arrow) { seen += arrow.IsActive(); });
        return seen > 0;
    };
    ASSERT_TRUE(RunUntilPlay());
    EXPECT_TRUE(isSeen());
    match->TeamA().GetPlayer(9)->GiveBall(BallController::Instance());
    match->Goal(&match->TeamA(), false);
    EXPECT_FALSE(RunUntil(isSeen, 4));
    ASSERT_TRUE(RunUntilPlay());
    EXPECT_TRUE(isSeen());
}

TEST_F(MatchBotTest, SeesWithADelayAndOnlyWhatIsInView) {
    Load("match");
    ASSERT_TRUE(RunUntil([&] { return match->IsPlaying() && !match->lockedByKickoff; }, 30));
    BotVision sight;
    sight.perceptionDelay = 0.25f;
    const auto look = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            world.RunFrame();
            sight.Update(*match);
        }
    };
    look(60);
    EXPECT_LT(sight.CurrentView().footballers.size(), 21u) << "the goalkeepers should be out of view";
    SoccerPlayer& thief = *match->TeamB().GetPlayer(6);
    thief.SetPosition(BallController::Instance()->Position());
    thief.GiveBall(BallController::Instance());
    const auto seen = sight.PerceivedPossession();
    look(13);
    EXPECT_EQ(sight.PerceivedPossession(), seen);
    look(4);
    EXPECT_EQ(sight.PerceivedPossession(), PitchView::Possession::Opponent);
}

// ---- What the bot decides ----

constexpr Vec3 kGoal{100, 0, 0};

PitchView::Footballer Teammate(Vec3 at) { return {.position = at, .isTeammate = true}; }
PitchView::Footballer Opponent(Vec3 at) { return {.position = at}; }

TEST(PersonChoice, WeighsRunsPassesAndShots) {
    using Deed = BotDecision::Action;
    const BotProfile expert{.shootingRange = 50, .estimatedLongShotScoringChance = 0.03f, .choosesBestAction = true};
    const BotProfile runner{.shootingRange = 36, .shotProbability = 1};
    struct Case {
        const char* what;
        BotProfile skill;
        Vec3 me;
        std::vector<PitchView::Footballer> men;
        Deed deed;
    };
    const Case cases[] = {
        {"nobody in front of him", expert, {0, 0, 0}, {Teammate({-10, 0, 20})}, Deed::Run},
        {"surrounded, with a free teammate ahead",
         expert,
         {0, 0, 0},
         {Opponent({4, 0, 0}), Opponent({1, 0, 5}), Opponent({1, 0, -5}), Teammate({18, 0, 18})},
         Deed::Pass},
        {"surrounded, and so is the teammate",
         expert,
         {0, 0, 0},
         {Opponent({6, 0, 0}), Teammate({18, 0, 18}), Opponent({17, 0, 17})},
         Deed::Run},
        {"in front of goal", expert, {80, 0, 3}, {}, Deed::Shoot},
        {"too far away for an expert", expert, {60, 0, 0}, {}, Deed::Run},
        {"a runner passes to nobody",
         runner,
         {0, 0, 0},
         {Opponent({4, 0, 0}), Opponent({1, 0, 5}), Opponent({1, 0, -5}), Teammate({18, 0, 18})},
         Deed::Run},
        {"a runner who is near", runner, {70, 0, 0}, {}, Deed::Shoot},
    };
    Random random;
    for (const Case& now : cases) {
        const PitchView view{.footballers = now.men,
                             .controlledFootballer = Teammate(now.me),
                             .possession = PitchView::Possession::Self};
        EXPECT_EQ(BotDecision::Choose(view, now.skill, kGoal, random).action, now.deed) << now.what;
    }
}

TEST_F(MatchBotTest, FollowsTheStrategyInTheSceneName) {
    using Deed = BotDecision::Action;
    Load("match/person/passes-1/to-1/shoots-30");
    StrategyActionSelector habit(BotStrategy::FromOptions(*world.FindFirst<MatchOptions>()).value());
    const char ahead = 0, behind = 0;  // two teammates
    PitchView view{.footballers = {Teammate({40, 0, 9}), Teammate({9, 0, 9})},
                   .possession = PitchView::Possession::Self};
    view.footballers[0].id = &ahead;
    const auto choose = [&](const void* carrier, Vec3 at) {
        view.controlledFootballer = Teammate(at);
        view.controlledFootballer->id = carrier;
        habit.Update(view, 0);
        return habit.ChooseAction(view, kGoal);
    };
    for (int attack = 0; attack < 2; ++attack) {
        const BotDecision first = choose(&behind, {0, 0, 0});
        EXPECT_EQ(first.action, Deed::Pass);
        EXPECT_EQ(first.receiver, &ahead);
        EXPECT_EQ(choose(&ahead, {40, 0, 9}).action, Deed::Run) << "the bot should pass only once";
        EXPECT_EQ(choose(&ahead, {75, 0, 9}).action, Deed::Shoot);
        view.possession = PitchView::Possession::Opponent;
        habit.Update(view, 0);
        view.possession = PitchView::Possession::Self;
    }
}

// ---- What is counted ----

TEST_F(MatchBotTest, CountsTacklesOnceAndSlidesNever) {
    Load("match");
    ASSERT_TRUE(RunUntil([&] { return match->IsPlaying() && !match->lockedByKickoff; }, 30));
    SoccerPlayer& dribbler = *match->TeamB().GetPlayer(6);
    SoccerPlayer& tackler = *match->TeamA().GetPlayer(6);
    for (const bool slides : {true, false}) {
        for (Team* team : {&match->TeamA(), &match->TeamB()}) {
            for (SoccerPlayer* player : team->Players()) player->SetPosition(player->Position() + Vec3(0, 0, 200));
        }
        dribbler.SetPosition({0, 0, 0});
        dribbler.GiveBall(BallController::Instance());
        TackleCounter count;
        tackler.SetPosition({-3, 0, 0});
        tackler.SetAngle(90);
        tackler.SetTackleTarget(&dribbler);
        tackler.TacklePlayer(slides);
        for (int frame = 0; frame < 45; ++frame) {
            world.RunFrame();
            count.Update(*match);
        }
        EXPECT_EQ(count.ownTeam.attempted, slides ? 0 : 1);
        EXPECT_EQ(count.opponents.attempted, 0);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
