// Running levels: what may be touched on the way to the finish, and what the next try resets.

#include <set>

#include "engine/physics/Collider.h"
#include "game/training/host/Target.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kFloorIsLava = 17, kInvaders = 23, kMovementCareer2 = 41, kMovementCareer3 = 42, kDeathOfWall = 44;

class CoursesTest : public LevelWorld {
protected:
    /// The open zone with this number, or null.
    PratciseCheckpoint* ZoneWith(int number) const {
        PratciseCheckpoint* found = nullptr;
        host->Data()->GetObject().ForEach<PratciseCheckpoint>([&](PratciseCheckpoint& zone) {
            if (zone.intData == number && zone.CanBeEntered()) found = &zone;
        });
        return found;
    }
};

TEST_F(CoursesTest, ZonesReactToTheRunnerNotTheBall) {
    struct Case {
        const char* what;
        int node;
        const char* where;
        bool isWon;
    };
    const Case cases[] = {
        {"a border", kMovementCareer2, "Border1", false}, {"the finish", kMovementCareer2, "Finish", true},
        {"a border", kMovementCareer3, "Border1", false}, {"an opponent", kMovementCareer3, "Zone3", false},
        {"the finish", kMovementCareer3, "Finish", true}, {"the finish", kInvaders, "Finish", true},
        {"an opponent", kDeathOfWall, "Zone2", false},    {"the wall", kDeathOfWall, "Wall", false},
        {"the finish", kDeathOfWall, "Finish", true},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(std::string(each.what) + " of " + std::to_string(each.node));
        Open(each.node);
        Footballer().GiveBall(nullptr);
        ball->PlaceOnGround(Part(each.where).Position());
        Run(0.1f);
        EXPECT_FALSE(isWon) << "zones ignore the ball";
        Footballer().PlaceOnGround(Part(each.where).Position());
        Run(0.1f);
        EXPECT_EQ(isWon, each.isWon);
    }
}

TEST_F(CoursesTest, OncomingOpponentsAppearOutsideTheView) {
    constexpr float kSeen = 60;
    for (const float x : {-20.0f, 10.0f, 25.0f, 45.0f}) {
        SCOPED_TRACE(x);
        Open(kMovementCareer2);
        Run(0.1f);
        Footballer().GetObject().Get<Collider>()->SetEnabled(false);  // so that nobody stops him
        Footballer().PlaceOnGround({x, 0, 0});
        std::set<const SoccerPlayer*> known;
        for (int frame = 0; frame < 8 * 60; ++frame) {
            host->Data()->GetObject().ForEach<SoccerPlayer>([&](const SoccerPlayer& man) {
                if (!man.GetObject().IsActive() || !known.insert(&man).second || frame == 0) return;
                EXPECT_GT(man.Position().x - x, kSeen) << "after " << frame << " frames";
            });
            world->RunFrame();
        }
    }
}

TEST_F(CoursesTest, OpponentsAreRemovedBeforeTheNextTry) {
    for (const auto& [node, number] : {std::pair(kMovementCareer2, 2), std::pair(kInvaders, 1)}) {
        Open(node);
        Run(4);
        ASSERT_TRUE(ZoneWith(number));
        const Vec3 place = Part("Finish").Position();
        Footballer().PlaceOnGround(ZoneWith(number)->GetObject().Position());
        Run(0.2f);
        ASSERT_EQ(isWon, false);
        Footballer().PlaceOnGround(place);
        Run(0.2f);
        EXPECT_EQ(isWon, false) << "only one result counts";
        Tap();
        Run(0.05f);
        EXPECT_FALSE(isWon);
        int left = 0;
        host->Data()->GetObject().ForEach<PratciseCheckpoint>(
            [&](const PratciseCheckpoint& zone) { left += zone.intData == number && zone.CanBeEntered(); });
        EXPECT_LE(left, 2) << "of " << node;
    }
}

TEST_F(CoursesTest, TouchedDummiesFallAndStandAgainInTheNextTry) {
    Open(kDeathOfWall);
    const Object& dummy = Part("Panak2").GetInChildren<Target>()->GetObject();
    const Vec3 place = dummy.Position();
    Footballer().PlaceOnGround(place - Vec3(0.8f, 0, 0));
    Run(0.3f);
    EXPECT_EQ(isWon, false);
    EXPECT_GT(dummy.Position().x, place.x + 1) << "the dummy should fall away from the runner";
    Tap();
    Run(0.2f);
    EXPECT_LT(glm::distance(dummy.Position(), place), 0.1f);
    EXPECT_FALSE(isWon);
}

TEST_F(CoursesTest, WallMovesOnceHeHasRunForASecond) {
    Open(kDeathOfWall);
    const Object& wall = Part("Wall");
    const float start = wall.Position().x;
    Run(2);
    EXPECT_EQ(wall.Position().x, start);
    Footballer().MoveAndChangeState({-55, 0, 0});
    Run(0.8f);
    EXPECT_EQ(wall.Position().x, start);
    Run(1.2f);
    EXPECT_GT(wall.Position().x, start);
}

TEST_F(CoursesTest, LavaEndsTheTry) {
    Open(kFloorIsLava);
    Run(4.5f);
    EXPECT_FALSE(isWon);
    Run(0.7f);
    EXPECT_EQ(isWon, false) << "the first tile has melted below him";
    Tap();

    Footballer().PlaceOnGround(ZoneWith(-1)->GetObject().Position());
    Run(0.1f);
    EXPECT_EQ(isWon, false) << "leaving the path should end the attempt";
}

TEST_F(CoursesTest, LastTileCountsOnlyAfterAllOthers) {
    Open(kFloorIsLava);
    int last = 0;
    while (ZoneWith(last + 1)) ++last;
    Footballer().PlaceOnGround(ZoneWith(last)->GetObject().Position());
    Run(0.1f);
    EXPECT_FALSE(isWon);
    for (int tile = 1; tile <= last; ++tile) {
        Footballer().PlaceOnGround(ZoneWith(tile)->GetObject().Position());
        Run(0.05f);
    }
    EXPECT_EQ(isWon, true);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
