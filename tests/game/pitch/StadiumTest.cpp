/*
 * Loads each of the two shipped stadiums into a new world and compares its anchors, goals,
 * corners, areas and ball events with fixed coordinates. The pitch is centred on the origin, with
 * goal lines at x ±100, side lines at z ±60 and the left half at negative x. The fixture's
 * constructor loads the scene, then looks up the stadium and spawns the ball that the tests work
 * on. Many checks loop over both sides and mirror x by a sign, so one expected value covers both
 * halves. Teams and footballers are created only in the tests that need them.
 */
#include "FootballerFixture.h"
#include "game/foundation/basics/Database.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr FieldSide kSides[] = {FieldSide::Left, FieldSide::Right};

/// A shipped stadium with a ball.
class StadiumTest : public testing::TestWithParam<const char*> {
protected:
    // Frames have to run until the load reports done, because the stadium is looked up only once
    // its scene is there. One more frame passes after the ball is spawned, before the test body
    // starts. GoogleTest constructs the fixture anew for each test and parameter, so teams or ball
    // movement from one test never reach another.
    StadiumTest() {
        world.GetService<Content>();
        const auto load = world.scenes.Load(GetParam());
        while (!load->IsDone()) world.RunFrame();
        stadium = Stadium::Instance();
        ball = world.Spawn("pitch/ball")->Get<BallController>();
        world.RunFrame();
    }

    /// The sign of x on this side.
    static float Outward(FieldSide side) { return side == FieldSide::Right ? 1.0f : -1.0f; }
    // Left is always the home team here, which is why a ball in the left goal is expected as a
    // goal for away.
    Team& AddTeam(FieldSide side) {
        Team& team = world.Create("Team").Add<Team>();
        team.teamSide = side == FieldSide::Left ? TeamSide::Home : TeamSide::Away;
        team.fieldSide = side;
        return team;
    }
    // Slot 0 is the goalkeeper and slots 1 to 10 are field players; tests address them by this
    // index through GetPlayer(). Repeated calls add further teams and leave the earlier ones in
    // the world.
    Team& AddEleven(FieldSide side) {
        Team& team = AddTeam(side);
        std::vector<SoccerPlayer*> players;
        for (int slot = 0; slot < 11; ++slot) {
            Object& object = world.Create("Footballer");
            object.Add<ActingController>();
            auto& player = object.Add<TestFootballer>();
            player.SetType(slot ? FieldObjectType::FieldPlayer : FieldObjectType::Goalkeeper);
            players.push_back(&player);
        }
        team.SetPlayers(players);
        return team;
    }

    // Declared before the pointers into it, which stay null until the constructor body has loaded
    // the scene.
    World world;
    Stadium* stadium = nullptr;
    BallController* ball = nullptr;
};

// The generator puts the scene name into the test name, so a failure shows which stadium is wrong.
INSTANTIATE_TEST_SUITE_P(Ships, StadiumTest, testing::Values("stadium_kingdom", "stadium_druhy"),
                         [](const auto& info) { return std::string(info.param); });

TEST_P(StadiumTest, AnchorsHaveTheirPositions) {
    struct Case {
        const char* name;
        // A member pointer lets one loop call six different accessors that share this signature.
        Object* (Stadium::*anchor)(FieldSide) const;
        Vec3 left;
        float yaw = -1;  ///< heading on the left half; -1: not checked
    };
    // The list type is spelled out because a range-for cannot deduce it from nested braces.
    for (const Case& c : std::initializer_list<Case>{
             {"tunnel", &Stadium::StadiumEntryPosition, {-6, 0, 85}, 180},
             {"entry", &Stadium::FieldEntryPosition, {-6, 0, 64}, 180},
             {"celebration", &Stadium::CelebrationSpot, {-84, 0, -48}},
             {"penalty ball", &Stadium::BallPenaltyPoint, {-81, 0, 0}},
             {"aim", &Stadium::GoalShootPoint, {-100, 1.5f, 0}},
             {"goal kick", &Stadium::KickinPositionBall, {-90, 0, 8}},
         }) {
        for (const FieldSide side : kSides) {
            const Object& anchor = *(stadium->*c.anchor)(side);
            // The expected values are for the left. There -Outward() is 1 and keeps them; on the
            // right it is -1, so the tunnel's x of -6 becomes 6 while y and z stay.
            EXPECT_LT(glm::distance(anchor.Position(), c.left * Vec3(-Outward(side), 1, 1)), 1e-3f) << c.name;
            if (c.yaw < 0) continue;
            // Headings of 180 and -180 are the same direction, so the difference is taken with
            // DeltaAngle() instead of a subtraction.
            EXPECT_NEAR(std::abs(DeltaAngle(anchor.Heading(), -Outward(side) * c.yaw)), 0, 0.01f) << c.name;
        }
    }
}

TEST_P(StadiumTest, KickersDoNotHideTheAimingArrow) {
    for (const FieldSide side : kSides) {
        const float intoPitch = stadium->StartRotation(side);
        struct Case {
            const Object *ball, *kicker;
            float heading;
        };
        // The penalty ball is turned towards the goal, half a turn from the direction into the
        // pitch, while the goal kick ball looks into the pitch.
        for (const Case& c : std::initializer_list<Case>{
                 {stadium->BallPenaltyPoint(side), stadium->PlayerPenaltyPoint(side), intoPitch + 180},
                 {stadium->KickinPositionBall(side), stadium->KickinPositionGoalie(side), intoPitch},
             }) {
            EXPECT_NEAR(DeltaAngle(c.ball->Heading(), c.heading), 0, 0.01f);
            // In the ball's own frame the kicker stands 2.8 behind and 2.8 to the left, about 4
            // away diagonally. That keeps him off the line along which the ball is aimed.
            EXPECT_LT(glm::distance(c.ball->PointToLocal(c.kicker->Position()), Vec3(-2.8f, 0, -2.8f)), 1e-3f);
            EXPECT_NEAR(DeltaAngle(c.ball->Heading(), c.kicker->Heading()), 45, 0.01f);  // towards the ball
        }
    }
}

TEST_P(StadiumTest, GoalsStandOnTheLinesAndFaceThePitch) {
    for (const FieldSide side : kSides) {
        const float way = Outward(side);
        const Branka& goal = *stadium->GetBranka(side);
        EXPECT_EQ(goal.fieldSide, side);
        EXPECT_LT(glm::distance(goal.GetObject().Position(), Vec3(way * 100, 0, 0)), 1e-3f);
        EXPECT_LT(glm::distance(goal.Forward(), Vec3(-way, 0, 0)), 1e-3f);
        // The object's own forward axis runs along the goal line, so direction into the pitch must
        // come from Branka::Forward(), not from the transform.
        EXPECT_NEAR(std::abs(goal.GetObject().Forward().z), 1, 1e-3f);
        EXPECT_LT(glm::distance(goal.BrankarSpot(), Vec3(way * 95, 0, 0)), 1e-3f);
        EXPECT_NEAR(goal.BrankarAngle(), stadium->StartRotation(side), 0.01f);
        EXPECT_NEAR(goal.GetGkReactionRange(), 64, 1e-3f);

        // The frames on the side lines are rotated, not mirrored.
        const Branka& frame = *stadium->RefBranka(side);
        // The right frame stands at z -60 and faces +z, the left one at z 60 and faces -z. Corners
        // 0 and 1 span the width of 16 along x, corner 2 is 5.4 above corner 0, and the corners
        // lie 0.88 inside the side line.
        EXPECT_TRUE(frame.isReferenceGoal);
        EXPECT_LT(glm::distance(frame.GetObject().Position(), Vec3(0, 0, -way * 60)), 1e-3f);
        EXPECT_LT(glm::distance(frame.Forward(), Vec3(0, 0, way)), 1e-3f);
        EXPECT_NEAR(std::abs(frame.GetCorner(1).x - frame.GetCorner(0).x), 16, 1e-3f);
        EXPECT_NEAR(frame.GetCorner(0).z, -way * 59.12f, 1e-3f);
        EXPECT_NEAR(frame.GetCorner(2).y - frame.GetCorner(0).y, 5.4f, 1e-3f);
    }
}

TEST_P(StadiumTest, CornersFaceThePitch) {
    for (const FieldSide side : kSides) {
        for (const StadiumCornerSide end : {StadiumCornerSide::Bottom, StadiumCornerSide::Top}) {
            const StadiumCorner& corner = *stadium->Corner(side, end);
            const float up = end == StadiumCornerSide::Top ? 1.0f : -1.0f;
            const Vec3 spot = corner.BallPosition()->Position(), taker = corner.PlayerPosition()->Position();
            // The ball lies one unit inside both lines, at 99 and 59 instead of 100 and 60.
            EXPECT_LT(glm::distance(spot, Vec3(Outward(side) * 99, 0, up * 59)), 1e-3f);
            // A dot product above 0.99 allows about 8 degrees of error; the 0.9 used below for the
            // view towards the penalty spot allows about 26.
            EXPECT_GT(glm::dot(corner.PlayerPosition()->Forward(), Normalized(spot - taker)), 0.99f);
            const Vec3 penaltySpot = stadium->BallPenaltyPoint(side)->Position();
            for (const Object* eye : {corner.PlayerPosition(), corner.CameraPosition()}) {
                EXPECT_GT(glm::dot(Normalized(Flat(eye->Forward())), Normalized(penaltySpot - spot)), 0.9f);
            }
        }
    }
    for (const auto& [formation, least] :
         {std::pair(&stadium->AttackCornerFormation(), 9u), std::pair(&stadium->DefenseCornerFormation(), 10u)}) {
        // Has to stop the test on failure, since the loop below reads that many positions by
        // index.
        ASSERT_GE(formation->positions.size(), least);
        Vec3 inside;
        for (int i = 0; i < int(least); ++i) {
            EXPECT_TRUE(stadium->IsInsideField(formation->PositionByIndex(i), inside));
        }
    }
}

TEST_P(StadiumTest, KickOffLeavesRoomAroundTheBall) {
    for (const FieldSide side : kSides) {
        for (const bool isAttacker : {true, false}) {
            Team& team = AddEleven(side);
            stadium->ApplyKickOffPositions(team, isAttacker);
            // The attacking side leaves slot 10 out of the loop, so the spacing rules do not apply
            // to the taker.
            const int last = isAttacker ? 9 : 10;  // the taker has his own position
            float nearestTeammate = 100;
            for (int slot = 1; slot <= last; ++slot) {
                const Vec3 place = team.GetPlayer(slot)->Position();
                // Everyone is in his own half, at least 3 from the halfway line. The defenders
                // also keep almost twice the attackers' distance from the ball, 17.5 against 9.
                EXPECT_GT(place.x * Outward(side), 3) << slot;
                EXPECT_GT(glm::length(place), isAttacker ? 9 : 17.5f) << slot;
                nearestTeammate = std::min(nearestTeammate, glm::length(place));
                // Comparing only with lower slots visits each pair once.
                for (int other = 1; other < slot; ++other) {
                    EXPECT_GT(glm::distance(place, team.GetPlayer(other)->Position()), 5) << slot << " " << other;
                }
            }
            if (isAttacker) {
                // Slot 7 has to be the closest teammate to the ball, between 12 deep in his own
                // half and 20 away.
                const Vec3 receiver = team.GetPlayer(7)->Position();  // a midfielder, far from the opposing forwards
                EXPECT_NEAR(glm::length(receiver), nearestTeammate, 1e-3f);
                EXPECT_GT(receiver.x * Outward(side), 12);
                EXPECT_LT(nearestTeammate, 20);
            }
        }
    }
}

TEST_P(StadiumTest, KnowsItsAreas) {
    const auto expectNear = [](Vec3 a, Vec3 b) { EXPECT_LT(glm::distance(a, b), 1e-3f) << a.x << " " << a.z; };
    Vec3 fixed;
    // Stadium's field reports half extents, whereas RegionFactory reports the full length of 200.
    EXPECT_FLOAT_EQ(stadium->Field()->Width(), 100);
    EXPECT_FLOAT_EQ(stadium->Field()->Height(), 60);
    EXPECT_EQ(stadium->Field()->GetObject().Tag(), Core::HriskoTag);
    EXPECT_FLOAT_EQ(RegionFactory::Instance()->FieldWidth(), 200);
    // The field test tolerates 5 beyond the goal line and 2 beyond the side line. A point outside
    // is clamped to that edge with its height kept, so (106, 1, -63) becomes (105, 1, -62).
    EXPECT_TRUE(stadium->IsInsideField({104, 0, 61}, fixed));
    EXPECT_FALSE(stadium->IsInsideField({106, 1, -63}, fixed));
    expectNear(fixed, {105, 1, -62});

    for (const FieldSide side : kSides) {
        const float way = Outward(side), line = 67.4f;
        // The front line at 67.4 and the goal line at 100 are themselves outside the area, but the
        // side edge at z 36 is inside.
        EXPECT_FALSE(stadium->IsInPenaltyArea({way * line, 0, 0}, side));
        EXPECT_TRUE(stadium->IsInPenaltyArea({way * (line + 0.01f), 0, 36}, side));
        EXPECT_FALSE(stadium->IsInPenaltyArea({way * 80, 0, 36.1f}, side));
        EXPECT_FALSE(stadium->IsInPenaltyArea({way * 100, 0, 0}, side));
        EXPECT_FALSE(stadium->IsInPenaltyArea({way * 80, 0, 0}, Opposite(side)));
        // The overload with an output point uses a different area: it reaches behind the goal
        // line, and its front and side edges are drawn in by 2. So (68.4, 35), inside for the
        // plain overload, fails here and is moved to (69.4, 34).
        EXPECT_TRUE(stadium->IsInPenaltyArea({way * 104, 0, 0}, side, fixed));
        EXPECT_FALSE(stadium->IsInPenaltyArea({way * (line + 1), 0, 35}, side, fixed));
        expectNear(fixed, {way * (line + 2), 0, 34});
        // A point in the area moves out to 10 in front of its line, x 57.4, keeping y and z; one
        // at x 60 is already outside and stays.
        expectNear(stadium->PenaltySafePosition({way * 90, 3, 5}, side), {way * (line - 10), 3, 5});
        expectNear(stadium->PenaltySafePosition({way * 60, 3, 5}, side), {way * 60, 3, 5});

        // Attacking positions lie deep in the opponents' half.
        EXPECT_TRUE(stadium->IsInAttackingPosition({-way * 51, 0, 0}, side));
        EXPECT_FALSE(stadium->IsInAttackingPosition({-way * 49, 0, 0}, side));
        // Without a side, either end counts as attacking.
        EXPECT_TRUE(stadium->IsInAttackingPosition({way * 51, 0, 0}));
    }
    EXPECT_FALSE(stadium->IsInAttackingPosition({0, 0, 0}));
    // The line that footballers respect is shifted by the same x on both sides.
    EXPECT_TRUE(stadium->IsWithinPenalty({67.2f, 0, 0}, FieldSide::Right));
    // 67.2 counts as inside on the right although the line is at 67.4, and -67.6 is still outside
    // on the left, so both lines sit towards negative x.
    EXPECT_FALSE(stadium->IsWithinPenalty({-67.6f, 0, 0}, FieldSide::Left));
}

TEST_P(StadiumTest, GroundIsHitByRaysButNotByTheBall) {
    const auto& physics = world.GetService<Physics>();
    // The first two points lie beyond the lines, so the ground must also cover the surroundings of
    // the pitch.
    for (const Vec3 from : {Vec3(114, 20, 79), Vec3(-114, 20, -79), Vec3(0, 20, 0)}) {
        Hit hit;
        ASSERT_TRUE(physics.Raycast({from, -kUp}, 100, Layers::Mask({PitchLayers::Ground}), hit));
        EXPECT_NEAR(hit.point.y, 0, 1e-3f);
    }
    ball->PlaceAt({0, 0.43f, 0});
    ball->AnglePass(0, 0.3f, kRight);
    for (int frame = 0; frame < 60; ++frame) {
        world.RunFrame();
        ASSERT_FLOAT_EQ(ball->Position().y, 0.43f);
    }
    // Proves the ball really rolled; a resting ball would pass the height check too.
    EXPECT_GT(ball->Position().x, 10);
}

TEST_P(StadiumTest, ReportsBallEventsOnBothSides) {
    FakeMatch match;
    match.home = &AddTeam(FieldSide::Left);
    match.away = &AddTeam(FieldSide::Right);
    for (const FieldSide side : kSides) {
        FakePlayer& keeper = world.Create("Keeper").Add<FakePlayer>();
        keeper.parentTeam = side == FieldSide::Left ? match.home : match.away;
        // Parked far off the pitch so that no keeper stands in the way of a shot.
        keeper.GetObject().SetPosition({0, 0, 200});
        stadium->GetBranka(side)->SetBrankar(&keeper);
    }
    // Start and direction are written for the right side, and the strings are the whole expected
    // log for each side. The log is compared exactly, so a repeated or additional event fails the
    // case.
    struct Case {
        Vec3 from, way;
        float elevation;
        const char* left;
        const char* right;
    };
    // Near the corner the first line crossed decides. From (90, 52) the ball meets x 100 at z
    // 59.5, just before the side line, so only "behind" counts. From (90, -55) it meets z -60 at x
    // 92.5 and is "aut", although it later passes x 100 as well.
    for (const Case& c : std::initializer_list<Case>{
             {{80, 0.43f, 4}, {1, 0, 0}, 5, "goal:away ", "goal:home "},
             {{80, 0.43f, 0}, {1, 0, 0}, 30, "behind ", "behind "},
             {{80, 0.43f, -30}, {1, 0, 0}, 5, "behind ", "behind "},
             {{40, 0.43f, 50}, {0.2f, 0, 1}, 5, "aut ", "aut "},
             {{40, 0.43f, -50}, {0, 0, -1}, 30, "aut ", "aut "},
             {{90, 0.43f, 52}, {1, 0, 0.75f}, 3, "behind ", "behind "},  // at the corner: only one event
             {{90, 0.43f, -55}, {0.5f, 0, -1}, 3, "aut ", "aut "},
         }) {
        for (const FieldSide side : kSides) {
            const Vec3 mirror{Outward(side), 1, 1};
            ball->Stop();
            ball->BlockAut(false);
            ball->PlaceAt(c.from * mirror);
            world.RunFrame();
            // Cleared after the ball has been moved and a frame has run, so that only events of
            // this shot are compared.
            match.log.clear();
            ball->AngleShoot(c.elevation, 0.5f, Normalized(c.way * mirror));
            for (int frame = 0; frame < 180; ++frame) world.RunFrame();
            EXPECT_EQ(match.log, side == FieldSide::Left ? c.left : c.right) << c.from.x << " " << c.from.z;
        }
    }
}

TEST_P(StadiumTest, OnlyTheSceneryRotatesAtHalfTime) {
    const Object& stands = *world.FindObject("Stadium/Stands");
    const Object& boards = *world.FindObject("Stadium/Boards");
    // The repeated true shows that the side is set absolutely: a second half turn added to the
    // first would bring the stands back to 0.
    for (const bool isOpposite : {true, true, false}) {
        stadium->SetupSide(isOpposite);
        for (const Object* turning : {&stands, &boards}) {
            EXPECT_NEAR(std::abs(DeltaAngle(turning->Heading(), isOpposite ? 180 : 0)), 0, 0.01f);
            // Without colliders, turning the scenery cannot change what the ball hits.
            EXPECT_FALSE(turning->GetInChildren<Collider>());
        }
        EXPECT_NEAR(stadium->GetBranka(FieldSide::Left)->GetObject().Position().x, -100, 1e-3f);
    }
}

TEST_P(StadiumTest, IsFoundByItsId) {
    const int id = std::string_view(GetParam()) == "stadium_druhy" ? 1 : 2;
    const StadiumDefinition* definition = Database::Get<StadiumDatabase>().GetLevelDataById(id);
    ASSERT_TRUE(definition);
    EXPECT_EQ(world.scenes.NameOf(definition->sceneId), GetParam());
    const std::string crowd = world.scenes.NameOf(stadium->CrowdSceneId());
    EXPECT_EQ(crowd, id == 1 ? "crowd_druhy" : "crowd");
}

}  // namespace

}  // namespace Corvane::KeldarFootball
