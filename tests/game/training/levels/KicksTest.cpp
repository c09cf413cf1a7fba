// Levels that start with a kick of a resting ball, and the chain of passes.

#include <set>

#include "engine/scene/Camera.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

class KicksTest : public LevelWorld {
protected:
    /// Starts the next attempt as if the ball was about to be kicked from this position.
    void StartKickFrom(Vec3 position) {
        host->Data()->Restart(false);
        isWon.reset();
        host->Data()->Next();
        ball->PlaceAt(position);
    }
};

TEST_F(KicksTest, EveryTryUsesTheNextCorner) {
    struct Corner {
        float x, z;  // signs
        float yaw;
    };
    constexpr Corner kCorners[] = {
        {1, -1, -112.5f}, {1, 1, 112.5f}, {-1, -1, -67.5f}, {-1, 1, 67.5f}, {1, -1, -112.5f}};
    Enter(15);
    PratciseData& level = *host->Data();
    const Vec3 attacker{86, 0, -5}, opponent{94, 0, -3};
    for (const Corner& corner : kCorners) {
        const Vec3 mirror(corner.x, 0, -corner.z);
        EXPECT_LT(glm::distance(Flat(ball->Position()), Vec3(99 * corner.x, 0, 59 * corner.z)), 0.1f);
        EXPECT_LT(glm::distance(Flat(Footballer(1).Position()), attacker * mirror), 0.1f);
        EXPECT_LT(glm::distance(Flat(Opponent(0).Position()), opponent * mirror), 0.1f);
        const Vec3 aim = host->penaltyArrow->DirectionAt(0);
        EXPECT_NEAR(glm::dot(aim, YawRotation(corner.yaw) * kRight), 1, 0.001f);
        level.Restart(false);
    }
    level.Restart(true);
    EXPECT_GT(ball->Position().x, 0) << "restarting the level also starts with the first corner again";
    EXPECT_LT(ball->Position().z, 0);
}

TEST_F(KicksTest, FirstTouchShotsAreAimedAtTheGoalFromEveryCorner) {
    constexpr int kCorners = 4;
    const auto hold = [this](float seconds) {
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Shoot", isDown}}});
            Run(isDown ? seconds : 0.05f);
        }
    };
    for (int corner = 0; corner < kCorners; ++corner) {
        SCOPED_TRACE(corner);
        Open(15);
        for (int before = 0; before < corner; ++before) host->Data()->Restart(false);
        Run(0.5f);
        hold(0.28f);
        RunUntil([this] { return !ball->HasOwner(); }, 2);
        Run(0.6f);
        hold(0.15f);
        const float side = std::copysign(1.0f, ball->Position().x);
        for (const bool hasBall : {true, false}) {
            ASSERT_TRUE(RunUntil([&] { return ball->HasOwner() == hasBall; }, 5));
        }
        EXPECT_GT(ball->Target().x * side, 100);
        EXPECT_LT(std::abs(ball->Target().z), 5);
    }
}

TEST_F(KicksTest, MarkerShowsWhereACornerComesDown) {
    constexpr int kCorners = 4;
    const auto press = [this](bool isDown) {
        world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Shoot", isDown}}});
        Run(0.5f);
    };
    for (int corner = 0; corner < kCorners; ++corner) {
        SCOPED_TRACE(corner);
        Open(15);
        for (int before = 0; before < corner; ++before) host->Data()->Restart(false);
        Run(0.5f);
        const Object& marker = *world->FindObject("TapPointer");
        const Vec3 nearest = marker.Position();
        press(true);
        EXPECT_TRUE(marker.IsActive());
        const Vec3 marked = marker.Position(), spot = ball->Position();
        EXPECT_GT(glm::distance(marked, spot), glm::distance(nearest, spot) + 5) << "it follows the power bar";
        for (int i = 0; i < 4; ++i) {  // nobody intercepts the ball
            if (i > 0) Footballer(i).GetObject().SetActive(false);
            Opponent(i).GetObject().SetActive(false);
        }
        press(false);
        for (const bool isHigh : {true, false}) {
            ASSERT_TRUE(RunUntil([&] { return (ball->Position().y > 1) == isHigh; }, 4));
        }
        EXPECT_LT(glm::distance(Flat(ball->Position()), Flat(marked)), 2);
    }
}

TEST_F(KicksTest, CornerEndsOnceTheOpponentsHaveClearedTheBall) {
    struct Case {
        const char* what;
        bool isOurs;
        float x;
        std::optional<bool> result;
    };
    const Case cases[] = {
        {"cleared to an opponent", false, 10, false},
        {"an opponent in front of his goal", false, 80, {}},
        {"a teammate has fetched it", true, 10, {}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        Open(15);
        host->Data()->Next();
        SoccerPlayer& man = each.isOurs ? Footballer(3) : Opponent(1);
        man.PlaceOnGround({each.x, 0, 0});
        ball->Owner()->GiveBall(nullptr);
        man.GiveBall(ball);
        EXPECT_EQ(Result(0.2f), each.result);
    }
}

TEST_F(KicksTest, SwipesOfAnyLengthScoreInTheFirstFreeKicks) {
    constexpr int kFrames = 15;
    for (const float share : {0.4f, 1.0f, 1.6f}) {
        SCOPED_TRACE(share);
        Open(6, true);
        Run(0.5f);
        const Camera& eye = *Camera::Main(*world);
        const Vec2 from = eye.WorldToScreen(ball->Position()), way = Vec2(eye.WorldToScreen({100, 2, 0})) - from;
        for (int frame = 0; frame <= kFrames; ++frame) {
            const TouchPhase phase = frame == 0        ? TouchPhase::Began
                                     : frame < kFrames ? TouchPhase::Moved
                                                       : TouchPhase::Ended;
            const Vec2 point = from + way * share * (float(frame) / kFrames);
            world->GetService<Input>().QueueEvents({.touches = {{0, phase, point}}});
            world->RunFrame();
        }
        EXPECT_EQ(Result(5), true);
    }
}

TEST_F(KicksTest, GoalCountsIfTheSideNetStopsTheBallRightBehindTheLine) {
    Open(6);
    for (int i = 0; i < 20; ++i) {  // the ball crosses the line at a different moment within the frame
        const float x = 98 + 0.05f * float(i);
        SCOPED_TRACE(x);
        StartKickFrom({x, 1.5f, 6});
        ball->FreeKickShoot(5, 0.5f, Normalized(Vec3(2.5f, 0, 1.5f)));
        EXPECT_EQ(Result(2), true);
    }
}

TEST_F(KicksTest, AttemptFailsBeforeTheBallStopsOnTheLine) {
    Open(6);
    for (int i = 0; i < 20; ++i) {
        const float x = 95 + 0.1f * float(i);  // the ball stops between 99.8 and 101.7
        SCOPED_TRACE(x);
        StartKickFrom({x, Core::BallZeroY, 0});
        ball->NudgePass(0, 0.3f, kRight);
        const bool isGoal = Result(5) == true;
        EXPECT_TRUE(ball->IsMoving());
        Run(2);
        EXPECT_EQ(isGoal, ball->Position().x > 100.65f);
    }
}

TEST_F(KicksTest, HandShowsSwipersWhereToTapUntilTheFirstSuccess) {
    constexpr int kLongKick = 46;
    for (const bool isSwipe : {false, true}) {
        SCOPED_TRACE(isSwipe);
        Open(kLongKick, isSwipe);
        EXPECT_EQ(host->tutorialHand->IsActive(), isSwipe);
        host->Data()->Next();
        EXPECT_FALSE(host->tutorialHand->IsActive()) << "the ball is in the air";
        host->UpdateObjectives(1);
        host->Data()->Restart(false);
        EXPECT_FALSE(host->tutorialHand->IsActive());
    }
}

TEST_F(KicksTest, HandShowsHowToAimPastTheWallUntilTheFirstGoal) {
    constexpr int kWall = 12;
    Open(kWall);
    const TutorialHand& hand = *host->tutorialHand;
    const Vec3 from = ball->Position();
    const auto aimAt = [&](float z) {
        host->SetShootingArrow(Yaw(Vec3(100, 0, z) - Flat(from)) - 90, 12);
        Run(0.1f);
        return hand.State();
    };
    for (const float z : {0.0f, 6.0f}) EXPECT_EQ(aimAt(z), HandState::Swipe) << "the kick would hit the wall";
    EXPECT_EQ(aimAt(6.6f), HandState::TapAndHold);
    EXPECT_EQ(aimAt(9), HandState::Swipe) << "the kick would miss the goal";
    EXPECT_EQ(aimAt(-6.6f), HandState::TapAndHold) << "the other corner is free, too";
    host->Data()->Next();
    Run(0.1f);
    EXPECT_FALSE(hand.IsActive()) << "the ball is in the air";
    host->UpdateObjectives(1);
    host->Data()->Restart(false);
    EXPECT_EQ(aimAt(0), HandState::None) << "no more help after the first goal";
}

TEST_F(KicksTest, ArrowSeemsToPointToWhereThePenaltyGoes) {
    constexpr int kPenalties = 13;
    constexpr float kHalfGoalHeight = 2.5f;
    Open(kPenalties);
    const auto onScreen = [this](Vec3 point) { return Vec2(Camera::Main(*world)->WorldToScreen(point)); };
    for (const float z : {-6.0f, 6.0f}) {
        SCOPED_TRACE(z);
        host->SetShootingArrow(Yaw(Vec3(100, 0, z) - Flat(ball->Position())) - 90, 15);
        const Object& arrow = *host->penaltyArrow->GetObject().Find("Arrow");
        const Vec2 tail = onScreen(arrow.Position()), tip = onScreen(arrow.PointToWorld(kRight));
        const Vec2 target = onScreen({100, kHalfGoalHeight, z});
        const float seenX = tail.x + (tip.x - tail.x) * (target.y - tail.y) / (tip.y - tail.y);
        const float unit = glm::distance(target, onScreen({100, kHalfGoalHeight, z + 1}));
        EXPECT_LT(std::abs(seenX - target.x) / unit, 0.5f);
    }
}

TEST_F(KicksTest, AiShootsOnceTwoSecondsAfterTheWhistle) {
    Enter(14);
    PratciseData& level = *host->Data();
    const double whistle = world->clock.Time();
    level.Play();
    ASSERT_TRUE(RunUntil([&] { return !host->canShoot; }, 3));
    EXPECT_NEAR(world->clock.Time() - whistle, 2, 0.05);
    SoccerPlayer& taker = Footballer();
    ASSERT_TRUE(RunUntil([&] { return !ball->HasOwner(); }, 3));
    taker.ShootBall();
    EXPECT_EQ(taker.State(), PlayerState::Idle);
}

TEST_F(KicksTest, TimeStopsOnlyForTheFirstDive) {
    Enter(14, true);
    PratciseData& level = *host->Data();
    level.Play();
    EXPECT_FALSE(host->gameControls->inputEnabled);
    ASSERT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 5));
    EXPECT_TRUE(host->gameControls->inputEnabled);
    EXPECT_FALSE(RunUntil([&] { return !IsTimeStopped(); }, 5));
    host->SetPaused(true);
    level.Restart(true);
    EXPECT_TRUE(IsTimeStopped()) << "the pause menu is still open";
    host->SetPaused(false);
    EXPECT_FALSE(IsTimeStopped());

    host->UpdateObjectives(1);
    level.Restart(false);
    EXPECT_TRUE(host->gameControls->inputEnabled);
    EXPECT_FALSE(RunUntil([&] { return IsTimeStopped(); }, 5));
}

TEST_F(KicksTest, KeeperDropsTheBallAfterASavedPenalty) {
    Open(14);
    SoccerPlayer& keeper = Opponent(0);
    ball->Owner()->GiveBall(nullptr);
    keeper.GiveBall(ball, true);
    Run(0.5f);
    ASSERT_TRUE(ball->Movement()->InAir());
    host->PratciseSuccess();
    EXPECT_FALSE(keeper.HasBall());
    EXPECT_TRUE(RunUntil([this] { return !ball->Movement()->InAir(); }, 2));
}

TEST_F(KicksTest, WallFollowsTheBallAfterTheFirstPass) {
    Enter(45);
    PratciseData& level = *host->Data();
    const Object& wall = Part("Wall");
    const auto give = [&](int man) {
        ball->Owner()->GiveBall(nullptr);
        Footballer(man).GiveBall(ball);
        Run(1);
    };
    const float start = wall.Position().x;
    level.Play();
    give(0);
    EXPECT_EQ(wall.Position().x, start);
    give(1);
    EXPECT_NEAR(wall.Position().x, start + 5, 0.2f);
    EXPECT_FALSE(isWon);
    give(level.teamA->PlayerCount() - 1);
    EXPECT_EQ(isWon, true);
    level.Restart(false);
    EXPECT_EQ(wall.Position().x, start);
}

TEST_F(KicksTest, RowsOfDummiesVaryTheirStartAndKeepTheirGaps) {
    struct Case {
        int level;
        size_t rows;
        float gap;
    };
    for (const Case& each : {Case{31, 6, 16}, Case{32, 5, 20}, Case{45, 6, 16}}) {
        SCOPED_TRACE(each.level);
        Enter(each.level);
        std::set<float> firsts;
        for (int i = 0; i < 5; ++i) {
            host->Data()->Restart(false);
            std::set<float> rows;
            for (const Object* part : Part("Row0").Parent()->Children()) {
                if (part->Name().starts_with("Row")) rows.insert(part->LocalPosition().x);
            }
            ASSERT_EQ(rows.size(), each.rows);
            for (auto row = rows.begin(); std::next(row) != rows.end(); ++row)
                EXPECT_NEAR(*std::next(row) - *row, each.gap, 0.01f);
            firsts.insert(*rows.begin());
        }
        EXPECT_EQ(firsts.size(), 5u);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
