#include "TouchControlsFixture.h"
#include "game/control/touch/SwipeAim.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/foundation/app/GameInfo.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

class SwipesTest : public TouchControlsFixture {};

// ---- Taps and swipes ----

TEST_F(SwipesTest, TapPassesToThatPoint) {
    Start(true);
    GiveBall(*man);
    Hold(Over({22, 0, 6}), 0.1f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "pass ");
    EXPECT_TRUE(teammate->IsPasee());
}

TEST_F(SwipesTest, TouchJustBesideSprintDoesNotPass) {
    constexpr Vec2 kSprint{1920 - 175, 166};
    Start(true);
    for (const Vec2 beside : {Vec2(-120, 0), Vec2(0, 120), Vec2(-120, 120)}) {
        GiveBall(*man);
        Hold(kSprint + beside, 0.5f);
        EXPECT_EQ(ControllerOf(*man).TakeLog().find("pass"), std::string::npos) << beside.x << " " << beside.y;
    }
}

/// For example, at a throw-in.
TEST_F(SwipesTest, ThumbThatWaitsForTheStickIsNotATap) {
    Start(true);
    GiveBall(*man);
    controls->SetupControls({.pass = true, .shoot = true});
    Play({{0, 0, 0.5f, kStickZone, kStickZone}, {1, 0.2f, 0.3f, Over({22, 0, 6}), Over({22, 0, 6})}});
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "pass ") << "the other thumb can still pass";
    Run(0.4f);
    match.SwitchControlledPlayer(man);
    GiveBall(*man);
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kStickZone}}});
    Run(1.5f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "");
    controls->SetupControls({.pass = true, .shoot = true, .move = true});
    Run(0.05f);
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Moved, kStickZone + Vec2(85, 0)}}});
    Run(0.05f);
    EXPECT_NEAR(ControllerOf(*man).target.x, 1, 1e-3f);
}

TEST_F(SwipesTest, PushContinuesWhenTheStickReappears) {
    Start(true);
    GiveBall(*man);
    controls->SetupControls({.move = true});
    for (const auto& [phase, offset] : {std::pair{TouchPhase::Began, 0.0f}, {TouchPhase::Moved, 85.0f}}) {
        world.GetService<Input>().QueueEvents({.touches = {{0, phase, kStickZone + Vec2(offset, 0)}}});
        Run(0.3f);
    }
    ASSERT_NEAR(ControllerOf(*man).target.x, 1, 1e-3f);
    controls->SetupControls({});  // as during a set piece
    Run(0.5f);
    ControllerOf(*man).target = kZero;
    controls->SetupControls({.move = true});
    Run(0.1f);
    EXPECT_NEAR(ControllerOf(*man).target.x, 1, 1e-3f);
}

TEST_F(SwipesTest, TapSwitchesToTheTouchedFootballer) {
    Start(true);
    Add(*home, {10, 0, -10});  // the nearest to the ball, who is controlled if the tap means nobody
    GiveBall(*opponent);
    for (const float height : {0.0f, Core::PlayerHeight * 0.9f}) {
        match.SwitchControlledPlayer(man);
        Hold(Over(teammate->Position() + kUp * height), 0.1f);
        EXPECT_EQ(match.controlledPlayer, teammate) << height;
    }
}

TEST_F(SwipesTest, TapOnFeetIgnoresAnOverlappingHead) {
    Start(true);
    SoccerPlayer& before = Add(*home, {20, 0, -4});
    for (const float height : {0.3f, -0.3f}) {
        GiveBall(*man);
        match.SwitchControlledPlayer(man);
        Hold(Over(teammate->Position() + kUp * height), 0.1f);
        EXPECT_TRUE(teammate->IsPasee()) << height;
        EXPECT_FALSE(before.IsPasee()) << height;
        Run(0.5f);
    }
}

TEST_F(SwipesTest, JustChosenFootballerChasesTheBall) {
    Start(true);
    SoccerPlayer& nearest = Add(*home, {10, 0, -10});
    GiveBall(*opponent);
    for (const auto& [wait, chaser] : {std::pair{0.1f, teammate}, {1.2f, &nearest}}) {
        match.SwitchControlledPlayer(man);
        Hold(Over(teammate->Position()), 0.1f);
        Run(wait);
        Hold(kGrass, 0.6f);
        EXPECT_EQ(match.controlledPlayer, chaser) << wait;
    }
}

TEST_F(SwipesTest, TapPressesTheOpponentWherePassIsNotOffered) {
    Start(true);
    GiveBall(*opponent);
    for (const bool isOffered : {true, false}) {
        controls->SetupControls({.pass = isOffered, .shoot = true, .move = true});
        match.SwitchControlledPlayer(man);
        Hold(kGrass, 0.1f);
        EXPECT_EQ(match.controlledPlayer->FocusTarget(), isOffered ? nullptr : opponent);
    }
}

TEST_F(SwipesTest, TapForAPassDoesNotSwitchWhenTheBallIsLost) {
    Start(true);
    for (const auto& [seconds, controlled] : {std::pair{0.1f, man}, {0.4f, teammate}}) {
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        opponent->GiveBall(ball);
        Run(seconds);
        Hold(Over(teammate->Position()), 0.1f);
        EXPECT_EQ(match.controlledPlayer, controlled) << seconds;
    }
}

TEST_F(SwipesTest, RestingFingerPressesTheReceiverOfAnOpponentsPass) {
    Start(true);
    GiveBall(*opponent);
    opponent->GiveBall(nullptr);
    ball->AnglePass(60, 1, kForward);
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kGrass}}});
    Run(1.3f);
    ASSERT_FALSE(ball->CanBeFocused()) << "the ball is in the air";
    opponent->GiveBall(ball);
    Run(0.2f);
    EXPECT_EQ(dynamic_cast<SoccerPlayer&>(*match.controlledPlayer).FocusTarget(), opponent);
}

TEST_F(SwipesTest, TapsAreMeasuredInRealTimeDuringLongFrames) {
    Start(true);
    GiveBall(*opponent);
    for (const bool isSlow : {false, true}) {
        world.GetService<Input>().measuredFrameTime = float(Clock::kFrameTime) * (isSlow ? 4 : 1);
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kGrass}}});
        Run(0.1f);
        EXPECT_EQ(dynamic_cast<SoccerPlayer&>(*match.controlledPlayer).FocusTarget() == opponent, isSlow);
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, kGrass}}});
        Run(0.5f);
    }
}

TEST_F(SwipesTest, RestingFingerPressesAfterTheOpponentsSetPiece) {
    Start(true);
    for (const bool cameDownBefore : {true, false}) {
        GiveBall(*opponent);
        const auto comeDown = [&] {
            world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kGrass}}});
        };
        if (cameDownBefore) comeDown();
        Run(0.6f);
        match.isPlaying = false;
        Run(0.5f);
        if (!cameDownBefore) comeDown();
        Run(0.5f);
        for (SoccerPlayer* player : {man, teammate}) player->ClearFocus();
        match.setPiece = {.kind = SetPiece::ThrowIn, .taker = opponent, .isForHumanTeam = false};
        Run(0.5f);
        match.setPiece = {};
        match.isPlaying = true;
        Run(0.2f);
        const auto* chaser = dynamic_cast<SoccerPlayer*>(match.controlledPlayer.Get());
        EXPECT_EQ(chaser->FocusTarget(), opponent) << cameDownBefore;
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, kGrass}}});
        Run(0.1f);
    }
}

TEST_F(SwipesTest, PressingFingerDoesNotPassWhenTheBallIsWon) {
    Start(true);
    GiveBall(*opponent);
    opponent->GiveBall(nullptr);
    ball->AnglePass(60, 1, kForward);
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kGrass}}});
    Run(0.3f);
    man->GiveBall(ball);
    Run(1.2f);
    EXPECT_EQ(ControllerOf(*man).TakeLog().find("pass"), std::string::npos);
}

TEST_F(SwipesTest, QuickTapPassesRightAfterWinningTheBall) {
    Start(true);
    for (const auto& [rest, passes] : {std::pair{0.1f, true}, {0.3f, false}}) {
        match.SwitchControlledPlayer(man);
        GiveBall(*opponent);
        man->GiveBall(ball);
        ControllerOf(*man).TakeLog();
        Run(0.3f);
        Hold(Over(teammate->Position()), rest);
        Run(0.1f);
        EXPECT_EQ(ControllerOf(*man).TakeLog().find("pass") != std::string::npos, passes) << rest;
    }
}

TEST_F(SwipesTest, SlowTapTakesASetPiece) {
    Start(true);
    GiveBall(*opponent);
    opponent->GiveBall(nullptr);
    match.setPiece = {.kind = SetPiece::Corner, .taker = man, .canBeTaken = true};
    Hold(Over(teammate->Position()), 0.3f);
    EXPECT_EQ(TakeActions(*man), "corner ");
}

TEST_F(SwipesTest, TapDuringAPassIsTheReceiversNextPass) {
    struct Case {
        const char* what;
        SoccerPlayer* tapped;
        bool receiverStandsStill, passesOn;
    };
    Start(true);
    SoccerPlayer& third = Add(*home, {10, 0, -10});
    for (const auto& [what, tapped, standsStill, passesOn] :
         {Case{"second tap on the receiver", teammate, false, false},
          {"second tap in a level in which nobody runs", teammate, true, false},
          {"tap on the passer", man, false, true},
          {"level in which nobody runs", &third, true, true}}) {
        match.away = standsStill ? nullptr : away;  // such levels have no opponents
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        Hold(Over(teammate->Position()), 0.1f);
        Run(0.35f);
        ASSERT_EQ(match.controlledPlayer, teammate);
        (standsStill ? ControllerOf(*teammate).standsStill : ControllerOf(*teammate).awaitsBall) = true;
        teammate->Tick(0);
        Hold(Over(tapped->Position() + kUp), 0.1f);
        ControllerOf(*teammate).awaitsBall = ControllerOf(*teammate).standsStill = false;
        ControllerOf(*teammate).log.clear();
        teammate->GiveBall(ball);
        Run(0.1f);
        EXPECT_EQ(ControllerOf(*teammate).TakeLog().find("pass") != std::string::npos, passesOn) << what;
        Run(0.5f);
        if (ball->Owner()) ball->Owner()->GiveBall(nullptr);
    }
}

TEST_F(SwipesTest, TapOnTheCarrierIsIgnoredInLevelsWithoutOpponents) {
    Start(true);
    match.away = nullptr;
    const struct {
        Vec3 tapped;
        bool passes;
    } cases[] = {{kZero, false}, {kUp, false}, {kUp * Core::PlayerHeight * 0.9f, false}, {{-9, 0, 0}, true}};
    for (const auto& [tapped, passes] : cases) {
        GiveBall(*man);
        Hold(Over(man->Position() + tapped), 0.1f);
        Run(0.1f);
        EXPECT_EQ(ControllerOf(*man).TakeLog(), passes ? "pass " : "") << tapped.x << " " << tapped.y;
    }
}

TEST_F(SwipesTest, LengthOfASwipeDeterminesItsPower) {
    Start(true);
    constexpr float kSlow = 0.4f, kQuick = 0.08f, kBetweenPictures = 0.017f;  // in seconds
    for (const auto& [length, power, seconds] : {std::tuple{15.0f, 0.49f, kSlow},
                                                 {15.0f, 0.49f, kQuick},
                                                 {15.0f, 0.49f, kBetweenPictures},
                                                 {36.0f, 1.0f, kQuick}}) {
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        Play({{0, 0, seconds, Over({-5, 0, 0}), Over({-5 + length, 0, 0})}});
        EXPECT_EQ(ControllerOf(*man).TakeLog(), "shot ") << length;
        EXPECT_NEAR(man->ShotPower(), power, 0.02f) << length << ", " << seconds;
        Run(0.4f);
    }
}

TEST_F(SwipesTest, LongSwipeIntoTheGoalStaysBelowTheBar) {
    constexpr float kOverTheBar = 0.8f;
    Start(true);
    PlaceBeforeGoal();
    for (const bool isIntoGoal : {true, false}) {
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        const Vec3 from = ball->Position();
        Play({{0, 0, 0.25f, Over(from), Over(from + Vec3(40, 0, isIntoGoal ? 0 : -30))}});
        ASSERT_EQ(TakeActions(*man), "shot ");
        EXPECT_EQ(man->ShotPower() < kOverTheBar, isIntoGoal) << man->ShotPower();
        Run(0.4f);
    }
}

TEST_F(SwipesTest, SwipeKeepsItsPowerIfTheBallArrivesMeanwhile) {
    Start(true);
    for (const auto& [length, power] : {std::pair{36.0f, 1.0f}, {15.0f, 0.5f}}) {
        match.SwitchControlledPlayer(man);
        man->GiveBall(nullptr);
        const auto touch = [&](TouchPhase phase, float x) {
            world.GetService<Input>().QueueEvents({.touches = {{0, phase, Over({x, 0, 0})}}});
            Run(0.05f);
        };
        touch(TouchPhase::Began, -5);
        touch(TouchPhase::Moved, 0);
        GiveBall(*man);
        touch(TouchPhase::Moved, -5 + length);
        touch(TouchPhase::Ended, -5 + length);
        EXPECT_NEAR(man->ShotPower(), power, 0.1f);
        Run(0.4f);
    }
}

TEST_F(SwipesTest, MaxPowerModeAppliesToButtonsAndSwipes) {
    GameInfo::Instance().specialMode = SpecialMode::MaxPower;
    for (const bool swipes : {false, true}) {
        Start(swipes);
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        swipes ? Play({{0, 0, 0.25f, Over({-5, 0, 0}), Over({5, 0, 0})}}) : Hold(kShootButton, 0.1f);
        EXPECT_NE(ControllerOf(*man).TakeLog().find("shot"), std::string::npos) << swipes;
        EXPECT_NEAR(man->ShotPower(), 0.8f, 0.05f) << swipes;
        Run(0.4f);
    }
}

TEST_F(SwipesTest, SwipeSlidesAtTheCarrier) {
    Start(true);
    GiveBall(*opponent);
    Play({{0, 0, 0.2f, Over({0, 0, 0}), Over({20, 0, 0})}});
    EXPECT_NE(ControllerOf(*man).TakeLog().find("slide"), std::string::npos);
    EXPECT_GT(glm::dot(man->Forward(), Normalized(opponent->Position() - man->Position())), 0.99f);
}

TEST_F(SwipesTest, SwipeForASlideDoesNotKickWhenTheBallIsWon) {
    Start(true);
    GiveBall(*opponent);
    const auto touch = [&](TouchPhase phase, float x) {
        world.GetService<Input>().QueueEvents({.touches = {{0, phase, Over({x, 0, 0})}}});
        Run(0.05f);
    };
    touch(TouchPhase::Began, 0);
    GiveBall(*man);
    touch(TouchPhase::Moved, 20);
    touch(TouchPhase::Ended, 20);
    EXPECT_EQ(TakeActions(*man), "");
}

TEST_F(SwipesTest, SwipeDuringAPassIsAFirstTimeShot) {
    Start(true);
    GiveBall(*man);
    Hold(Over({22, 0, 6}), 0.1f);
    Run(0.35f);
    ASSERT_EQ(match.controlledPlayer, teammate);
    ASSERT_TRUE(ball->IsMoving());
    Play({{0, 0, 0.2f, Over({0, 0, 0}), Over({20, 0, 0})}});
    EXPECT_EQ(ControllerOf(*teammate).log.find("shot"), std::string::npos);
    teammate->GiveBall(ball);
    world.RunFrame();
    EXPECT_NE(ControllerOf(*teammate).log.find("shot"), std::string::npos) << ControllerOf(*teammate).log;
    EXPECT_GT(teammate->ShotPower(), 0.3f);
}

TEST_F(SwipesTest, SwipeIntoTheGoalDuringAPassGoesThereFromTheReceiver) {
    constexpr float kHalfMouth = 8, kOverTheBar = 0.8f;
    Start(true);
    GiveBall(*man);
    Hold(Over({22, 0, 6}), 0.1f);
    Run(0.35f);
    ASSERT_EQ(match.controlledPlayer, teammate);
    Play({{0, 0, 0.2f, Over({0, 0, -30}), Over({100, 1, 0})}});
    teammate->GiveBall(ball);
    world.RunFrame();
    ASSERT_EQ(TakeActions(*teammate), "shot ");
    EXPECT_LT(std::abs(ControllerOf(*teammate).target.z), kHalfMouth);
    EXPECT_LT(teammate->ShotPower(), kOverTheBar);
}

TEST_F(SwipesTest, FreeKickGoesWhereTheSwipeEndsInTheGoal) {
    Start(true);
    Camera::Main(world)->GetObject().SetPositionAndRotation({35, 14, 14},
                                                            FromEuler({12, 95, 0}));  // behind him, to one side
    Branka& goal = *Stadium::Instance()->GetBranka(FieldSide::Right);
    const SwipeAim::GoalFrame frame{{goal.GetCorner(0), goal.GetCorner(1), goal.GetCorner(2), goal.GetCorner(3)}};
    controls->CalibrateSwipesTo(goal);
    for (const auto& [height, power] : {std::pair{1.0f, 0.75f}, {5.4f, 0.91f}}) {
        for (const float aside : {-6.0f, 6.0f}) {
            match.SwitchControlledPlayer(man);
            man->SetPosition({60, 0, 5});
            GiveBall(*man);
            match.setPiece = {.kind = SetPiece::FreeKick, .taker = man, .isForHumanTeam = true, .canBeTaken = true};
            const Vec2 from = Over(ball->Position()), to = Over({100, height, aside});
            const SwipeAim aim(*Camera::Main(world), from, to);
            EXPECT_NEAR(aim.FindFreeKickAimPoint(frame, aim.SwipeEndHeight(frame), true).position.z, aside, 0.3f)
                << height;
            Play({{0, 0, 0.4f, from, to}});
            EXPECT_NEAR(man->ShotPower(), power, 0.02f) << height << ", " << aside;
            Run(0.3f);
            match.setPiece = {};
            Run(0.3f);
        }
    }
}

TEST_F(SwipesTest, SwipeAfterAShotIsForTheRebound) {
    Start(true);
    GiveBall(*man);
    man->GiveBall(nullptr);
    ball->AngleShoot(10, 0.5f, kRight);
    Play({{0, 0, 0.2f, Over({0, 0, 0}), Over({20, 0, 0})}});
    EXPECT_EQ(TakeActions(*man), "");
    match.SwitchControlledPlayer(teammate);
    teammate->GiveBall(ball);
    world.RunFrame();
    EXPECT_EQ(TakeActions(*teammate), "shot ");
}

TEST_F(SwipesTest, SwipeAgainstTheAllowedDirectionIsIgnored) {
    Start(true);
    GiveBall(*man);
    controls->SetSwipeClampType(SwipeClampType::RightLeft);
    Play({{0, 0, 0.2f, Over({0, 0, 0}), Over({20, 0, 0})}});
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "");
}

TEST_F(SwipesTest, BlockingIgnoresOneTouch) {
    Start(true);
    GiveBall(*man);
    controls->SetBlockInput(true);
    Hold(Over({22, 0, 6}), 0.1f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "");
    Hold(Over({22, 0, 6}), 0.1f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "pass ");
}

TEST_F(SwipesTest, IgnoredFingerPressesIfItStaysDown) {
    Start(true);
    GiveBall(*opponent);
    controls->SetBlockInput(true);
    const auto pressed = [&] { return dynamic_cast<SoccerPlayer&>(*match.controlledPlayer).FocusTarget(); };
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kGrass}}});
    Run(0.2f);
    EXPECT_EQ(pressed(), nullptr);
    Run(0.2f);
    EXPECT_EQ(pressed(), opponent);
}

TEST_F(SwipesTest, IgnoredFingerDoesNotPassOnIfItStaysDown) {
    Start(true);
    GiveBall(*man);
    Run(1);
    controls->SetBlockInput(true);
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kGrass}}});
    Run(0.05f);
    man->GiveBall(nullptr);
    ball->AnglePass(60, 1, kForward);
    Run(0.45f);
    teammate->GiveBall(ball);
    match.SwitchControlledPlayer(teammate);
    Run(1.2f);
    EXPECT_EQ(ControllerOf(*teammate).TakeLog().find("pass"), std::string::npos);
}

TEST_F(SwipesTest, TapClosesTheHelpWithoutPassing) {
    Start(true);
    GiveBall(*man);
    controls->IgnoreNextTap();
    Hold(Over({22, 0, 6}), 0.1f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "");
    controls->IgnoreNextTap();
    Play({{0, 0, 0.25f, Over({-5, 0, 0}), Over({25, 0, 0})}});
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "shot ");
}

// ---- The power bar ----

TEST_F(SwipesTest, SwipeNeverReducesThePower) {
    Start(false);
    PowerBooster& bar = *controls->GetObject().GetInChildren<PowerBooster>();
    bar.SetMaxSwipeViewportDistance(0.4f);
    bar.SetMaxSwipeViewportDistance(0);
    bar.ResetShotPower();
    for (const auto& [swipe, power] :
         {std::pair{0.2f, 0.5f}, std::pair{0.1f, 0.5f}, std::pair{0.5f, 1.0f}, std::pair{0.3f, 1.0f}}) {
        EXPECT_EQ(bar.UpdateShotPowerBySwipe(swipe), power == 1);
        EXPECT_NEAR(bar.ShotPower(), power, 1e-5f);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
