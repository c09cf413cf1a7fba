/*
 * Checks how legacy goalkeepers choose a save and whether the animations fit that choice. The
 * plain TESTs call the choosing functions directly with values on both sides of their limits. The
 * fixture tests call Add() first, which sets `keeper`, `controller` and `animator`; they then
 * announce shots with SetFocusPoint() and read the decision from the animator's parameters or the
 * controller. Random decisions are measured by Percent() over many shots and compared with a
 * tolerance.
 */
#include "../../pitch/PitchFixture.h"
#include "engine/animation/StateMachine.h"
#include "game/legacy/control/BrankarController.h"
#include "game/legacy/control/NewBrankarController.h"

namespace Corvane::KeldarFootball::Player {

namespace {

TEST(LegacySaves, AreMoreLikelyFromFarAway) {
    // The points lie on the line y = 2x, so the curve doubles its input and the expected values
    // can be worked out by hand.
    const Curve curve = Curve::Linear({{0, 0}, {0.5f, 1}, {1, 2}});
    EXPECT_EQ(SaveChance(3, curve), 40);
    EXPECT_EQ(SaveChance(15, curve), 40);
    // The distance counts by its square, from 15 to 100: 2275 is 50² - 15² and 9775 is 100² - 15².
    // The share of about 0.233 is doubled by the curve and multiplied by 35, which gives 16.3; the
    // fraction is cut off, so the chance is 56.
    EXPECT_EQ(SaveChance(50, curve), 40 + int(35 * 2 * 2275 / 9775.0f));
    EXPECT_EQ(SaveChance(200, curve), 75) << "the chance never exceeds the maximum";
}

TEST(LegacySaves, SecondGenerationChoosesByPosition) {
    struct Case {
        float distance, height;
        bool misses, isMirrored;
        std::string_view save;
    };
    // Neighbouring rows enclose a limit or differ in one flag. At height 4, 2.1 aside needs a
    // dive_catch but 2 an easycatch; at {2, 1} the wrong side alone turns zdvihnutie_lopty into
    // master_catch.
    for (const auto& [distance, height, misses, isMirrored, save] :
         {Case{7, 2.6f, true, false, "master_catch"}, Case{7, 2.8f, true, true, "dive_catch"},
          Case{4.1f, 2.8f, false, false, "master_catch"}, Case{4.1f, 2.6f, false, true, "medium_jump_catch"},
          Case{4.1f, 1.3f, false, false, "dive_catch"}, Case{4, 4.1f, false, false, "catch_easy_jump"},
          Case{4, 4.1f, false, true, "dive_catch"}, Case{2.1f, 4, false, false, "dive_catch"},
          Case{2, 4, false, false, "easycatch"}, Case{2, 4, false, true, "dive_catch"},
          Case{2.1f, 1, false, true, "dive_catch"}, Case{2, 1, false, false, "zdvihnutie_lopty"},
          Case{2, 1, false, true, "master_catch"}}) {
        EXPECT_EQ(v2::ChooseSaveState(
                      {.distance = distance, .height = height, .isWrongHeight = misses, .isWrongSide = isMirrored}),
                  save)
            << distance << " aside, " << height << " high";
    }
}

TEST(LegacySaves, FirstGenerationChoosesByHeight) {
    // Both limits belong to the higher save: 1.35 is already pick_default, and 4.0 is already
    // pick_jump.
    for (const auto& [height, save] : {std::pair{1.34f, "pick_ground"}, std::pair{1.35f, "pick_default"},
                                       std::pair{3.9f, "pick_default"}, std::pair{4.0f, "pick_jump"}}) {
        EXPECT_EQ(v1::ChooseCatchState(height), save) << height;
    }
}

// ---- Shipped content ----

/// A goalkeeper of an earlier generation in the right goal, whose team has no other footballers.
class LegacyGoalkeeperTest : public PitchFixture {
protected:
    // Must run before the other members are used. It can be called again once the earlier
    // goalkeeper is destroyed.
    void Add(const char* generation) {
        Team& away = AddTeam(TeamSide::Away, FieldSide::Right);
        // Team, goal and goalkeeper are linked by hand: the team gets its goal here, and the goal
        // gets its goalkeeper below, once he exists.
        away.branka = right;
        keeper = world
                     .Spawn(std::string("legacy/goalkeeper_") + generation, nullptr,
                            [](Object& made) {
                                // Yaw -90 looks along -x, from the right goal into the pitch.
                                made.SetPositionAndRotation({95, 0, 0}, YawRotation(-90));
                            })
                     ->Get<SoccerPlayer>();
        away.SetPlayers(std::array{keeper});
        right->SetBrankar(keeper);
        controller = keeper->GetObject().Get<LegacyGoalkeeperController>();
        animator = keeper->GetObject().Get<Animator>();
        Put({80, Core::BallZeroY, 0});
        Run(0.3f);
    }
    /// The percentage of shots to his left after which `counts` returns true at once.
    template <class Function>
    int Percent(Function&& counts) {
        constexpr int kShots = 500;
        int found = 0;
        for (int i = 0; i < kShots; ++i) {
            // Without the reset, the decision for one shot could carry over to the next. No frame
            // runs in between, so `counts` sees the parameters just as SetFocusPoint() left them.
            controller->ResetPosition();
            controller->SetFocusPoint(kToHisLeft);
            found += counts();
        }
        // Whole percent, rounded down: 327 of 500 shots are 65.4 and give 65.
        return found * 100 / kShots;
    }
    bool JumpsToLeft() const { return animator->GetBool("mirrored"); }

    // He looks along -x, so negative z is on his left.
    static constexpr ShotPrediction kToHisLeft{
        .point = {95, 1, -5}, .timeToGoal = 0.5f, .shotPower = 0.6f, .isGoal = true, .cezBranu = true};
    FakeMatch match;
    SoccerPlayer* keeper = nullptr;
    LegacyGoalkeeperController* controller = nullptr;
    Animator* animator = nullptr;
};

TEST_F(LegacyGoalkeeperTest, SavesCoverTheirRecordedDistance) {
    for (const char* generation : {"second", "first"}) {
        Add(generation);
        for (const LegacySave& save : controller->saves) {
            for (const bool toLeft : {false, true}) {
                // A separate machine on the same table finds the state without playing it in the
                // world. Step(0) only lets the transition begin, so the chosen save is the next
                // state, not the current one.
                StateMachine machine(animator->GetStateTable());
                machine.SetParameter(HashName("gkJump"), 1);
                machine.SetParameter(HashName("gkJumpNum"), float(save.number));
                machine.SetParameter(HashName("mirrored"), toLeft);
                machine.Step(0);
                const NameHash state = machine.NextState().name;
                // A save without a base distance may use its right state for both sides; the
                // others need the state of the side asked for.
                ASSERT_TRUE(state == (toLeft ? save.leftState : save.rightState) ||
                            (!save.baseDistanceUnit && state == save.rightState))
                    << save.state << toLeft;
                const int place = animator->GetStateTable()->FindState(state);
                const StateTable::State& played = animator->GetStateTable()->States()[size_t(place)];
                const ClipEvent* touch = played.mainClip.clip->FindEvent("Dummy");
                // Such saves are checked only for their state. This has to precede the check of
                // the touch event, which they needn't have.
                if (!save.baseDistanceUnit) continue;
                ASSERT_TRUE(touch) << save.state;
                // The event's time is that of the clip, so the speed of the state shortens it: an
                // event at 0.6 seconds comes after 0.3 at double speed.
                const float time = touch->time / played.info->speed;
                EXPECT_GT(time, 0.29f) << save.state;
                EXPECT_LT(time, 0.46f) << save.state;
                const float way = played.mainClip.clip->rootRight.Evaluate(touch->time / played.mainClip.clip->length);
                // How far the clip has moved him sideways at the touch must fit the recorded
                // distance: a base distance of 5 needs 3, and one of 1 needs 1.
                EXPECT_NEAR(way, save.baseDistanceUnit > 1 ? save.baseDistanceUnit - 2 : 1, 0.05f) << save.state;
            }
        }
        // The old goalkeeper leaves before Add() puts the next one into the same goal.
        keeper->GetObject().Destroy();
        world.RunFrame();
    }
}

TEST_F(LegacyGoalkeeperTest, SecondGenerationOftenFailsInPenalties) {
    Add("second");
    match.setPiece.kind = SetPiece::Penalty;
    for (const bool isShootout : {false, true}) {
        match.isPenaltyShootout = isShootout;
        controller->ResetPosition();
        Run(0.1f);
        const int expected = isShootout ? 65 : 50;
        // The shots go to his left, so a dive that isn't mirrored is the wrong one. With 500
        // independent shots the standard deviation is about 2 percent, so a tolerance of 7 allows
        // for more than three.
        EXPECT_NEAR(Percent([this] { return !JumpsToLeft(); }), expected, 7) << "how often he dives to the wrong side";
        // The first save in the list stands for the dive over the ball, so its number identifies
        // that mistake.
        const int high = controller->saves[0].number;
        EXPECT_NEAR(Percent([&] { return animator->GetInt("gkJumpNum") == high; }), expected, 7)
            << "how often he dives over the ball";
    }
    controller->ResetPosition();
    ShotPrediction wide = kToHisLeft;
    wide.point.z = -20;
    wide.isGoal = false;
    controller->SetFocusPoint(wide);
    EXPECT_FALSE(animator->GetBool("gkJump"));
    EXPECT_TRUE(animator->GetBool("obzretie")) << "the goalkeeper only watches the ball";
}

TEST_F(LegacyGoalkeeperTest, FirstGenerationOftenDivesTheWrongWay) {
    Add("first");
    match.setPiece.kind = SetPiece::Penalty;
    Run(0.1f);
    // The jump is checked as well, since an unmirrored animator alone could also mean that he
    // stayed where he was.
    EXPECT_NEAR(Percent([this] { return animator->GetBool("gkJump") && !JumpsToLeft(); }), 74, 6);
}

TEST_F(LegacyGoalkeeperTest, SecondGenerationIgnoresAnnouncedShots) {
    Add("second");
    ShotPrediction announced = kToHisLeft;
    announced.isPrepare = true;
    controller->SetFocusPoint(announced);
    EXPECT_FALSE(controller->HasFocusPoint());
    // The prediction is the same as in the accepted case below; only the place of the ball
    // differs, here one ahead of him and one aside.
    Put(keeper->Position() + Vec3(-1, Core::BallZeroY, 1));
    controller->SetFocusPoint(kToHisLeft);
    EXPECT_FALSE(controller->HasFocusPoint()) << "a ball at the goalkeeper's feet is no shot";
    Put({80, Core::BallZeroY, 0});
    controller->SetFocusPoint(kToHisLeft);
    EXPECT_TRUE(controller->HasFocusPoint());
}

TEST_F(LegacyGoalkeeperTest, SecondGenerationDivesAtTheFeetOfAnAttacker) {
    Add("second");
    auto* attacker = world.Spawn("legacy/footballer_second")->Get<SoccerPlayer>();
    AddTeam(TeamSide::Home, FieldSide::Left).SetPlayers(std::array{attacker});
    attacker->GiveBall(BallController::Instance(), false);
    // Follows GiveBall(), so the attacker already has the ball when the controller adds its
    // target.
    controller->AddTarget();
    // Puts the attacker the given distance in front of the goalkeeper, facing him, and watches for
    // a second. The state is collected in each frame, because the tackle may be over before the
    // last one.
    const auto comesWhenHeIs = [&](float away) {
        attacker->GetObject().SetPositionAndRotation(keeper->Position() - Vec3(away, 0, 0), YawRotation(90));
        bool comes = false;
        for (int i = 0; i < 60; ++i) {
            Run(1 / 60.0f);
            keeper->Tick(1 / 60.0f);
            comes |= keeper->State() == PlayerState::Tackling;
        }
        return comes;
    };
    EXPECT_FALSE(comesWhenHeIs(30));
    // Even when the attacker is too far for a dive, the goalkeeper has left his base position. The
    // next distance is measured from where he stands now.
    EXPECT_GT(glm::distance(keeper->Position(), controller->BasePosition()), 1);
    EXPECT_TRUE(comesWhenHeIs(6));
}

}  // namespace

}  // namespace Corvane::KeldarFootball::Player
