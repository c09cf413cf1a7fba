// Levels that begin with a kick of a resting ball.

#include "engine/content/Content.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

class KicksTest : public SavedWorld {
protected:
    /// Somebody plays by himself.
    PratciseGame& Open(int drill, bool isSwipe = false) {
        StoredSettings::ToggleSwipe(isSwipe);
        world->isWatched = true;
        world->Use<Content>();
        GameInfo::Instance().SetPratciseGame(drill);
        world->scenes.Load("level");
        EXPECT_TRUE(RunUntil([] { return PratciseGame::Instance() && PratciseGame::Instance()->IsReady(); }, 5));
        return *PratciseGame::Instance();
    }
    bool RunUntil(const std::function<bool()>& isDone, float seconds) {
        for (int frames = int(seconds * 60); frames > 0 && !isDone(); --frames) world->RunFrame();
        return isDone();
    }
};

TEST_F(KicksTest, EachCornerIsTakenAtTheNextEndOfTheGoalLines) {
    struct Corner {
        float x, z;  // signs
        float yaw;
    };
    constexpr Corner kCorners[] = {
        {1, -1, -112.5f}, {1, 1, 112.5f}, {-1, -1, -67.5f}, {-1, 1, 67.5f}, {1, -1, -112.5f}};
    PratciseGame& host = Open(15);
    PratciseData& level = *host.Data();
    const Vec3 attacker{86, 0, -5}, opponent{94, 0, -3};
    for (const Corner& corner : kCorners) {
        const Vec3 mirror(corner.x, 0, -corner.z);
        EXPECT_LT(glm::distance(Flat(host.ball->Position()), Vec3(99 * corner.x, 0, 59 * corner.z)), 0.1f);
        EXPECT_LT(glm::distance(Flat(level.teamA->GetPlayer(1)->Position()), attacker * mirror), 0.1f);
        EXPECT_LT(glm::distance(Flat(level.teamB->GetPlayer(0)->Position()), opponent * mirror), 0.1f);
        const Vec3 aim = host.penaltyArrow->Pointing(0);
        EXPECT_NEAR(glm::dot(aim, AroundY(corner.yaw) * kRight), 1, 0.001f);
        level.Restart(false);
    }
}

TEST_F(KicksTest, TheComputerShootsTwoSecondsAfterTheWhistleAndOnlyOnce) {
    PratciseGame& host = Open(14);
    PratciseData& level = *host.Data();
    const double whistle = world->clock.Time();
    level.Play();
    ASSERT_TRUE(RunUntil([&] { return !host.canShoot; }, 3));
    EXPECT_NEAR(world->clock.Time() - whistle, 2, 0.05);
    SoccerPlayer& taker = *level.teamA->GetPlayer(0);
    ASSERT_TRUE(RunUntil([&] { return !host.ball->HasOwner(); }, 3));
    taker.ShootBall();
    EXPECT_EQ(taker.State(), PlayerState::Idle);
}

TEST_F(KicksTest, TimeStandsStillUntilTheFirstDiveAndNeverAfterATry) {
    PratciseGame& host = Open(14, true);
    PratciseData& level = *host.Data();
    level.Play();
    EXPECT_FALSE(host.gameControls->inputEnabled);
    ASSERT_TRUE(RunUntil([&] { return world->clock.scale == 0; }, 5));
    EXPECT_TRUE(host.gameControls->inputEnabled);
    EXPECT_FALSE(RunUntil([&] { return world->clock.scale != 0; }, 5));
    level.Restart(true);
    EXPECT_EQ(world->clock.scale, 1);

    host.UpdateObjectives(1);
    level.Restart(false);
    EXPECT_TRUE(host.gameControls->inputEnabled);
    EXPECT_FALSE(RunUntil([&] { return world->clock.scale == 0; }, 5));
}

}  // namespace

}  // namespace Corvane::KeldarFootball
