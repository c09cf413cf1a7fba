/*
 * Drives a spawned legacy footballer through his controller and checks how he runs, turns, waits,
 * marks, sprints and recovers from interrupted actions. In the fixture tests Use() has to come
 * first, because it sets the pointers that Controller(), Push() and Heading() dereference. A test
 * then feeds the stick with Push() or gives the footballer an order, lets frames pass, and reads
 * positions, controller flags and animator states. The two plain TESTs need no pitch and compare
 * angle tables with the functions that choose an animation.
 */
#include "../../pitch/PitchFixture.h"
#include "game/legacy/control/NewPlayerController.h"
#include "game/legacy/control/PlayerController.h"

namespace Corvane::KeldarFootball {

namespace {

/// A pitch with a ball, both goals and a legacy field player. The joystick's axes are those of the pitch.
class LegacyFootballersTest : public PitchFixture {
protected:
    LegacyFootballersTest() {
        home = &AddTeam(TeamSide::Home, FieldSide::Left);
        away = &AddTeam(TeamSide::Away, FieldSide::Right);
        match.home = home;
        match.away = away;
        // The ball starts 50 to the side, so that a footballer at the origin doesn't meet it until
        // a test wants him to.
        Put({0, 0.43f, 50});
    }
    // Replaces the current footballer, so a test can loop over both generations in one world.
    // `man` and `animator` point to the new object afterwards; pointers kept from before the call
    // are stale.
    void Use(const std::string& generation) {
        if (man) man->GetObject().Destroy();
        man = world
                  .Spawn("legacy/footballer_" + generation, nullptr,
                         [](Object& made) {
                             // Yaw 90 looks along +x, the direction of a stick at {1, 0}.
                             made.SetPositionAndRotation({0, 0, 0}, YawRotation(90));
                         })
                  ->Get<SoccerPlayer>();
        home->SetPlayers(std::array{man});
        man->SetIsPlayerControlled(true);
        animator = man->GetObject().Get<Animator>();
        Run(0.3f);
    }
    AbstractController& Controller() { return *man->Controller(); }
    // Holds the stick for a time by repeating the input before each frame. Rounding matters for
    // Push(stick, 1 / 60.0f): if the product fell just below 1, truncating it would run no frame
    // at all.
    void Push(Vec2 stick, float seconds, bool sprints = false) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) {
            Controller().InputMovePlayerTo(Vec3(stick, 0), true, true, {});
            Controller().UpdateSprint(sprints);
            world.RunFrame();
        }
    }
    float Heading() const { return man->GetObject().Heading(); }

    FakeMatch match;
    Team *home, *away;
    SoccerPlayer* man = nullptr;
    Animator* animator = nullptr;
};

// ---- Both generations ----

TEST_F(LegacyFootballersTest, GoToPointsEvenBehindThem) {
    for (const char* generation : {"second", "first"}) {
        Use(generation);
        // He isn't put back between points, so each run starts where the last one ended. The first
        // point lies behind him, as he looks along +x; the second is then about 28 away, which he
        // must nearly cover within the 4 seconds below.
        for (const Vec3 point : {Vec3(-3.5f, 0, 0), Vec3(20, 0, 15), Vec3(0, 0, -4)}) {
            int reached = 0;
            // The callback counts instead of setting a flag, so that a second call for the same
            // arrival would be noticed too.
            EXPECT_TRUE(Controller().MovePlayerTo(point, false, false, [&] { ++reached; }));
            Run(4);
            EXPECT_EQ(reached, 1) << generation;
            EXPECT_LT(glm::distance(Flat(man->Position()), point), 4) << generation;
            EXPECT_FALSE(Controller().IsMoving());
        }
        EXPECT_FALSE(Controller().RunTo(man->Position())) << "the footballer is already there";
    }
}

TEST_F(LegacyFootballersTest, WaitForABallInTheAir) {
    for (const char* generation : {"second", "first"}) {
        Use(generation);
        Put({-50, 0.43f, 0});
        ball->AnglePass(35, 0.6f, kRight);
        // The target is known only after the pass. He starts 6 short of it and 4 aside, close
        // enough to arrive while the ball is still in the air.
        man->PlaceOnGround(ball->Target() - Vec3(6, 0, 4));
        ASSERT_TRUE(Controller().RunTo(ball->Target()));
        Controller().LockOnBall(true);
        float longest = 0;
        // The loop ends with the catch, or after 600 frames, which are 10 seconds.
        for (int i = 0; i < 600 && !man->HasBall(); ++i) {
            world.RunFrame();
            // Only the time before the ball can be focused counts. The value is how far he has
            // overrun the target along x; it starts at 0, so stopping short of it is no error.
            if (!ball->CanBeFocused()) longest = std::max(longest, man->Position().x - ball->Target().x);
        }
        EXPECT_LT(longest, 4) << generation;
        EXPECT_TRUE(man->HasBall()) << generation;
        Run(2);
        EXPECT_FALSE(Controller().IsLockedOnBall());
        EXPECT_TRUE(animator->IsInState("Idle")) << generation;
        // He gives up the ball before it is put aside, and the next generation starts without it.
        man->GiveBall(nullptr);
        Put({0, 0.43f, 50});
    }
}

/// A footballer who is stopped just as an action begins must not wait for its end.
TEST_F(LegacyFootballersTest, AreUnlockedWheneverTheyAreStopped) {
    for (const char* generation : {"second", "first"}) {
        Use(generation);
        // The number of frames between the start of the action and the stop: 0 stops him before
        // any frame has run, 30 after half a second.
        for (const int frames : {0, 1, 2, 5, 10, 20, 30}) {
            // 0 is a pass, 1 a shot, 2 a special move and 3 a tackle. The tackle is the only one
            // that he starts without the ball.
            for (const int action : {0, 1, 2, 3}) {
                man->PlaceOnGround({0, 0, 0});
                man->SetAngle(90);
                if (action < 3) man->GiveBall(ball);
                // A short run first, so that the action starts from movement and not from a
                // standstill.
                Push({1, 0}, 0.3f);
                if (action == 0) man->PassBall(Vec3(30, 0, 0));
                if (action == 1) man->ShootBall(Vec3(100, 1, 0));
                if (action == 2) man->SpecialMove();
                if (action == 3) man->TacklePlayer(true);
                Run(float(frames) / 60);
                man->StopAll();
                Run(0.3f);
                EXPECT_FALSE(man->IsLocked()) << generation << action << " after " << frames;
                EXPECT_FALSE(Controller().IsSpecialMove());
                // A cleared lock alone isn't enough: he must also obey the stick again and gain
                // more than 2 in 0.6 seconds.
                const float from = man->Position().x;
                Push({1, 0}, 0.6f);
                EXPECT_GT(man->Position().x, from + 2) << generation << action << " after " << frames;
                // Leaves him without the ball and at rest, so that one action can't affect the
                // next case.
                man->GiveBall(nullptr);
                man->StopAll();
                Put({0, 0.43f, 50});
                Run(1.1f);
            }
        }
    }
}

TEST_F(LegacyFootballersTest, MarkAnAttackerWhoComesNearAndFacesThem) {
    struct Case {
        float distance, yaw;
        bool marks;
    };
    // The order matters: he begins to mark nearby, but continues up to 25.
    static constexpr Case kCases[] = {{22, -90, false}, {19, -90, true},  {22, -90, true},
                                      {19, 90, false},  {26, -90, false}, {22, -90, false}};
    FakePlayer& attacker = AddPlayer({60, 0, 0}, away);
    attacker.GiveBall(ball);
    // The generations report marking through different animator parameters, so each is paired with
    // its own.
    for (const auto& [generation, parameter] : {std::pair("second", "defending"), std::pair("first", "strafe")}) {
        // Takes the attacker far away before the new footballer appears at the origin, or he would
        // already stand near him when the first case begins.
        attacker.GetObject().SetPosition({60, 0, 0});
        Use(generation);
        // In order: 22 is too far to begin, 19 begins, and 22 then continues. At 19 with yaw 90
        // the attacker looks away, which ends it; 26 is out of range, and at 22 he would have to
        // begin anew, so the last case is false although the third, with the same numbers, is
        // true.
        for (const auto& [distance, yaw, marks] : kCases) {
            // Placed relative to the footballer, who moves a little with each case.
            attacker.GetObject().SetPositionAndRotation(man->Position() + Vec3(distance, 0, 0), YawRotation(yaw));
            Push({0, 1}, 1 / 60.0f);
            EXPECT_EQ(animator->GetBool(parameter), marks) << generation << " at " << distance << ", " << yaw;
        }
    }
}

// ---- Second generation ----

TEST(NewPlayerTest, ChoosesTheKickByItsAngle) {
    // The two sides aren't symmetrical: 135 still gives 2, but -135 gives 4. Zero belongs with the
    // small negative angles and gives 1, while 1 degree gives 0.
    static constexpr std::pair<float, int> kCases[] = {{0, 1},   {1, 0},   {60, 2},   {135, 2},  {150, 4},
                                                       {-54, 1}, {-55, 3}, {-134, 3}, {-135, 4}, {180, 4}};
    for (const auto& [angle, number] : kCases) EXPECT_EQ(Player::v2::KickAnimationNumber(angle), number) << angle;
}

TEST_F(LegacyFootballersTest, SecondGenerationRunsACurveButPivotsWithTheBall) {
    Use("second");
    // Runs along +x for a second, then reverses the stick and watches 90 single frames, as a pivot
    // may be over before the end. Returns whether a turn state was seen and how far he strayed
    // from the line z = 0. He is put back at the start, so that both calls are comparable.
    const auto turns = [&] {
        Push({1, 0}, 1);
        bool hasPivoted = false;
        float aside = 0;
        for (int i = 0; i < 90; ++i) {
            Push({-1, 0}, 1 / 60.0f);
            hasPivoted |= animator->IsInState("TurnLeft") || animator->IsInState("TurnRight");
            aside = std::max(aside, std::abs(man->Position().z));
        }
        EXPECT_NEAR(std::abs(DeltaAngle(Heading(), -90)), 0, 5);
        man->StopAll();
        man->PlaceOnGround({0, 0, 0});
        man->SetAngle(90);
        Run(1);
        return std::pair(hasPivoted, aside);
    };
    const auto [pivots, curve] = turns();
    EXPECT_FALSE(pivots);
    EXPECT_GT(curve, 1.5f);
    man->GiveBall(ball);
    EXPECT_TRUE(turns().first) << "a footballer with the ball pivots";
    EXPECT_TRUE(man->HasBall());
}

TEST_F(LegacyFootballersTest, SecondGenerationSprintsForFourSeconds) {
    Use("second");
    // The cast to a reference throws if the prefab has another controller, so the test can't go on
    // with the wrong type.
    const auto& controller = dynamic_cast<Player::v2::NewPlayerController&>(Controller());
    // Starts near the left end to have room: about 5 seconds of sprinting at some 18 per second
    // take over 90.
    man->PlaceOnGround({-95, 0, 0});
    Push({1, 0}, 0.4f, true);
    EXPECT_FALSE(controller.IsSprinting()) << "sprint must be held for half a second";
    // With the 0.4 seconds before, the button has been held for 4.6: half a second of delay, 4
    // seconds of stamina and a little to spare.
    Push({1, 0}, 4.2f, true);
    EXPECT_EQ(controller.Stamina(), 0);
    EXPECT_TRUE(controller.IsSprinting()) << "the sprint continues until the button is released";
    Push({1, 0}, 0.5f, true);
    EXPECT_NEAR(controller.RealAvgSpeed(), 18.2f, 1.5f);
    Push({1, 0}, 1);
    EXPECT_NEAR(controller.Stamina(), 0.4f, 0.03f);
}

// ---- First generation ----

TEST(FirstPlayerTest, ChoosesTheTurnByItsAngle) {
    // The sign of the angle is ignored and the limits 89, 134 and 179 belong to the larger turn:
    // 133.9 is still a turn by 90, 134 one by 135.
    static constexpr std::pair<float, std::string_view> kCases[] = {{0, ""},
                                                                    {88.9f, ""},
                                                                    {89, "otocka 90"},
                                                                    {-100, "otocka 90"},
                                                                    {133.9f, "otocka 90"},
                                                                    {134, "otocka 135"},
                                                                    {-140, "otocka 135"},
                                                                    {178.9f, "otocka 135"},
                                                                    {179, "otocka 180"},
                                                                    {-180, "otocka 180"}};
    for (const auto& [angle, turn] : kCases) EXPECT_EQ(Player::v1::ChooseTurnState(angle), turn) << angle;
}

TEST_F(LegacyFootballersTest, FirstGenerationPlaysATurnWithTheBall) {
    Use("first");
    // 60 is the counterexample: it is below 89, so he must change direction without a turn state
    // and stay able to pass.
    for (const float angle : {100.0f, -100.0f, 140.0f, -175.0f, 60.0f}) {
        SCOPED_TRACE(angle);
        man->StopAll();
        man->PlaceOnGround({0, 0, 0});
        man->SetAngle(90);
        man->GiveBall(ball);
        Run(0.3f);
        Push({1, 0}, 1);
        const Vec3 way = DirectionFromYaw(90 + angle);
        // During a blend the turn is still the next state, so both are examined; otherwise its
        // first frames would be missed.
        const auto isTurning = [&] {
            return animator->FindStateName(animator->CurrentState().name).starts_with("otocka") ||
                   animator->FindStateName(animator->NextState().name).starts_with("otocka");
        };
        // Waits up to 40 frames for the turn to begin. At 60 degrees none comes, and the loop runs
        // out.
        int frames = 0;
        while (!isTurning() && frames++ < 40) Push({way.x, way.z}, 1 / 60.0f);
        EXPECT_EQ(isTurning(), std::abs(angle) > 89);
        EXPECT_EQ(Controller().CanPass(), std::abs(angle) < 89) << "the footballer can't pass during a turn";
        const Vec3 from = man->Position();
        Push({way.x, way.z}, 1);
        // The difference is wrapped: for 140 the wanted yaw is 230, which is the same heading as
        // -130.
        EXPECT_NEAR(DeltaAngle(Heading(), 90 + angle), 0, 6);
        EXPECT_TRUE(man->HasBall());
        // The dot product counts only the way made in the new direction, not a drift to the side.
        EXPECT_GT(glm::dot(man->Position() - from, way), 6);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
