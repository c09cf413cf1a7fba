/*
 * Stages a small match, presses buttons in it and compares what the footballers do with an
 * expected string of actions such as "pass " or "shot ". A test decides who has the ball, queues
 * touch or gamepad events, lets some tenths of a second pass and then reads the log of a
 * footballer's controller. PressTest splits this in two: Stage brings about a state of possession,
 * and Try makes the press and collects the result. Loops reuse one world, so logs, focus, fingers
 * still down and kicks under way have to be dealt with before the next round.
 */
#include "TouchControlsFixture.h"
#include "game/control/touch/SetPieceAiming.h"

namespace Corvane::KeldarFootball {

namespace {

class ButtonsTest : public TouchControlsFixture {};

// ---- What a press does ----

class PressTest : public ButtonsTest {
protected:
    /// Puts the ball into the state in which a button is then pressed.
    void Stage(BallPossession wanted, float x) {
        // Long enough for a change of possession to stop being fresh. Shortly after a change, some
        // presses are ignored on purpose, and this wait keeps that out of the states that don't
        // test it.
        constexpr float kSeen = 0.5f;
        // The previous case may have left the ball or a run with one of the three.
        for (SoccerPlayer* player : {man, teammate, opponent}) {
            player->GiveBall(nullptr);
            player->ClearFocus();
        }
        const bool hasStick = wanted != BallPossession::WithoutStick;
        controls->SetupControls({.pass = true, .shoot = true, .special = true, .slide = true, .move = hasStick});
        // AboutToPass leaves this set, and a busy footballer would not make the pass that some
        // states begin with.
        ControllerOf(*man).isBusy = false;
        man->SetPosition({x, 0, 0});
        teammate->SetPosition({x + 10, 0, 5});
        opponent->SetPosition({x + 8, 0, -12});
        // These three states need the opponent to have had the ball first; the others start from
        // `man`.
        const bool wasTheirs =
            wanted == BallPossession::JustWon || wanted == BallPossession::Loose || wanted == BallPossession::Theirs;
        GiveBall(wasTheirs ? *opponent : *man);
        match.SwitchControlledPlayer(man);
        Run(kSeen);
        // The ball changes hands after the long wait, so the change is only 0.05 s old when Stage
        // returns.
        if (wanted == BallPossession::JustWon) Lose(*opponent, man);
        if (wanted == BallPossession::JustLost) Lose(*man, opponent);
        // He loses the ball, is sent after it by a short press on Shoot and then gets it back. The
        // focus from that run is cleared, or Try would report it as a run caused by its own press.
        if (wanted == BallPossession::JustFetched) {
            Lose(*man, nullptr);
            Hold(kShootButton, 0.1f);
            Lose(*man, man);
            for (SoccerPlayer* player : {man, teammate}) player->ClearFocus();
        }
        if (wanted == BallPossession::Loose) {
            Lose(*opponent, nullptr);
            // With `man` as the previous owner, the free ball counts as last his, although the
            // opponent was the one who held it.
            ball->SetPreviousOwner(man);  // his slide has freed it
            Run(kSeen);
        }
        // These states begin with a real tap on Pass. After 0.05 s he is still winding up, which
        // is AboutToPass; after 0.35 s the ball is on its way, which is what the other two need.
        if (wanted == BallPossession::AboutToPass || wanted == BallPossession::Incoming ||
            wanted == BallPossession::WithoutStick)
            Hold(kPassButton, 0.1f);
        if (wanted == BallPossession::Incoming || wanted == BallPossession::WithoutStick) Run(0.3f);
        Run(0.05f);
        // Set last, because the tap on Pass above has to be accepted first. For the other states
        // it clears the flag.
        ControllerOf(*man).isBusy = wanted == BallPossession::AboutToPass;
    }
    // Takes the ball from `player` and gives it to `to`, or leaves it free if `to` is null. Both
    // may be the same footballer, which makes him receive the ball anew. Control goes back to
    // `man` afterwards, so the new owner doesn't decide who is controlled.
    void Lose(SoccerPlayer& player, SoccerPlayer* to) {
        player.GiveBall(nullptr);
        if (to) to->GiveBall(ball);
        match.SwitchControlledPlayer(man);
    }
    // Only queues the event: frames have to run before it has an effect.
    void Press(const char* button, bool isDown) {
        world.GetService<Input>().QueueEvents({.gamepadButtons = {{button, isDown}}});
    }
    /// The actions after a press: at once, and after a teammate has got a free ball, when a long press ends.
    std::string Try(const char* button, bool isLong) {
        // Staging has logged actions of its own, such as the pass of Incoming, which must not be
        // mistaken for results of this press.
        for (SoccerPlayer* player : {man, teammate}) ControllerOf(*player).log.clear();
        const BallOwner* controlled = match.controlledPlayer;
        Press(button, true);
        // A short press ends here, after 0.1 s. A long one lasts until the second release below:
        // 0.1 + 0.05 + 0.25 + 0.1 = 0.5 s.
        Run(0.1f);
        if (!isLong) Press(button, false);
        Run(0.05f);
        const bool runs = man->FocusTarget() || teammate->FocusTarget();
        std::string done = TakeActions(*man) + TakeActions(*teammate);
        if (runs) done += "run ";
        // A change of control counts as a switch only while somebody has the ball and nobody runs
        // for it, since a pass under way or a chase can also move control to another footballer.
        if (!runs && ball->HasOwner() && match.controlledPlayer != controlled) done += "switch ";
        Run(0.25f);
        // Checked 0.4 s after the press began. If the ball is still free, the teammate receives it
        // while a long press is still held, and his log is emptied so that only what he does with
        // the ball counts.
        const bool isFree = !ball->HasOwner();
        if (isFree) {
            teammate->GiveBall(ball);
            match.SwitchControlledPlayer(teammate);
            ControllerOf(*teammate).log.clear();
        }
        Run(0.1f);
        // Ends a long press; after a short one, the button is already up.
        Press(button, false);
        Run(0.05f);
        const std::string later = TakeActions(*man) + TakeActions(*teammate);
        Run(0.5f);
        // "then " marks actions that needed the teammate to receive the ball. Without it, later
        // actions simply follow the earlier ones: a long pass by a footballer who has the ball has
        // logged nothing after 0.15 s and yields plain "pass ".
        return done + (isFree && !later.empty() ? "then " : "") + later;
    }
};

TEST_F(PressTest, ButtonsDependOnTheStateOfTheBall) {
    constexpr float kNear = 55, kFar = 0;  // the goal is at 100
    struct Column {
        const char* button;
        float x;
        bool isLong = false;
    };
    // Shoot is tried at two distances because the goal's distance decides some cases: while a pass
    // is on its way, a tap from 55 gives "then shot " and one from 0 gives nothing.
    static constexpr Column kColumns[] = {{"Pass", kFar},  {"Pass", kFar, true}, {"Shoot", kNear},
                                          {"Shoot", kFar}, {"Special", kFar},    {"Slide", kFar}};
    // Each entry is the string that Try returns for the column at the same index, and an empty one
    // means that nothing may happen. The long press on Pass in the row "he passes it" reads "then
    // pass ": nothing at once, then a pass by the teammate who has received the ball.
    const struct {
        const char* what;
        BallPossession ball;
        std::array<const char*, std::size(kColumns)> done;
    } rows[] = {
        // clang-format off
        {"he has it", BallPossession::Mine,
            {"pass ",      "pass ",      "shot ",          "shot ",      "trick ", "pass "}},
        {"he has just won it", BallPossession::JustWon,
            {"",           "pass ",      "",               "",           "",       ""}},
        {"he has just fetched it", BallPossession::JustFetched,
            {"pass ",      "pass ",      "shot ",          "",           "trick ", "pass "}},
        {"he passes it", BallPossession::AboutToPass,
            {"",           "then pass ", "then shot ",     "",           "",       ""}},
        {"his pass is on its way", BallPossession::Incoming,
            {"then pass ", "then pass ", "then shot ",     "",           "",       "then pass "}},
        {"his slide has freed it", BallPossession::Loose,
            {"then pass ", "then pass ", "run then shot ", "run ",       "",       "then pass "}},
        {"nobody can aim", BallPossession::WithoutStick,
            {"",           "then pass ", "then shot ",     "",           "",       ""}},
        {"an opponent has it", BallPossession::Theirs,
            {"switch ",    "",           "run ",           "run ",       "slide ", "slide "}},
        {"an opponent has just taken it", BallPossession::JustLost,
            {"",           "",           "run ",           "run ",       "",       ""}},
        // clang-format on
    };
    Start(false);
    for (const auto& row : rows) {
        for (size_t i = 0; i < std::size(kColumns); ++i) {
            // Staged anew for each cell, as the press before may have moved the ball, the
            // footballers and control.
            Stage(row.ball, kColumns[i].x);
            EXPECT_EQ(Try(kColumns[i].button, kColumns[i].isLong), row.done[i])
                << row.what << ": " << kColumns[i].button << " at " << kColumns[i].x;
        }
    }
}

TEST_F(PressTest, KickOffReceiverPassesOnIfTheStickPointsAwayFromHim) {
    Start(false);
    // Centred, towards the receiver, away from him.
    for (const auto& [stick, done] : {std::pair{0.0f, ""}, {1.0f, ""}, {-1.0f, "then pass "}}) {
        Stage(BallPossession::Mine, 0);
        world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", stick}}});
        // One frame runs under the lock so that the stick's event is taken in before the kick-off
        // itself. The teammate stands at x = 10 and the taker at 0, so 1 points at the receiver
        // and -1 away from him.
        match.lockedByKickoff = true;
        world.RunFrame();
        match.lockedByKickoff = false;
        man->KickoffBall(teammate);
        EXPECT_EQ(Try("Pass", false), done) << stick;
    }
}

TEST_F(PressTest, PressDuringATrickKicksAfterIt) {
    Start(false);
    for (const auto& [button, isLong, done] : {std::tuple{"Pass", false, "pass "},
                                               {"Pass", true, "pass "},
                                               {"Shoot", false, "shot "},
                                               {"Shoot", true, "shot "}}) {
        Stage(BallPossession::Mine, 55);
        ControllerOf(*man).isBusy = ControllerOf(*man).isTricking = true;
        // Try takes 1.05 s in all and a short press ends after 0.1 s, so the kick has to be
        // remembered for almost a second after the release. It must come once he is no longer
        // busy, and not before.
        EXPECT_EQ(Try(button, isLong), "") << button;
        ControllerOf(*man).isBusy = ControllerOf(*man).isTricking = false;
        Run(0.1f);
        EXPECT_EQ(TakeActions(*man), done);
        Run(0.5f);
    }
}

TEST_F(PressTest, TapWhileAPassArrivesShootsOnlyNearTheGoal) {
    Start(false);
    for (const auto& [x, done] : {std::pair{0.0f, ""}, {50.0f, "shot "}}) {
        Stage(BallPossession::Incoming, x);
        Press("Shoot", true);
        Run(0.1f);
        teammate->GiveBall(ball);
        // The ball arrives 0.1 s into the press and the button comes up 0.03 s later, too soon to
        // be a reaction to the arrival.
        Run(0.03f);
        // Emptied just before the release, so a shot that came with the first touch would not
        // satisfy the expectation below.
        ControllerOf(*teammate).log.clear();
        Press("Shoot", false);
        Run(0.1f);
        EXPECT_EQ(TakeActions(*teammate), done) << x;
        Run(0.5f);
    }
}

TEST_F(PressTest, ReceiverShootsAtTheGoalWhileShootIsHeld) {
    constexpr float kToWing = 180;
    Start(false);
    for (const float stick : {0.0f, -1.0f}) {  // centred, and towards the approaching ball
        Stage(BallPossession::Incoming, 50);
        world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", stick}}});
        Press("Shoot", true);
        Run(0.1f);
        // He faces the wing, so a shot that followed his facing would miss the target checked
        // below.
        teammate->SetAngle(kToWing);
        teammate->GiveBall(ball);
        ControllerOf(*teammate).log.clear();
        Run(0.3f);
        Press("Shoot", false);
        world.RunFrame();
        EXPECT_EQ(TakeActions(*teammate), "shot ") << stick;
        EXPECT_GT(ControllerOf(*teammate).target.x, 99) << stick;
        // Shoot is held for 0.1 s before he has the ball and 0.3 s after. The bar fills by about
        // 1.5 a second, so 0.4 s gives 0.6; counting from the first touch would give only 0.45.
        EXPECT_NEAR(teammate->ShotPower(), 0.6f, 0.05f)
            << "the time before the footballer got the ball counts towards the power";
        teammate->GiveBall(nullptr);
        Run(0.5f);
    }
}

TEST_F(PressTest, ShotWithoutTheStickAimsAtANearbyGoal) {
    constexpr float kToWing = 180, kHalfGoal = 8;
    Start(false);
    // The goal line is at 100, so he is 30 away in the first case and 100 in the second. From far
    // off, the shot must not turn towards the goal by itself.
    for (const auto& [x, isAtGoal] : {std::pair{70.0f, true}, {0.0f, false}}) {
        Stage(BallPossession::Mine, x);
        man->SetAngle(kToWing);
        Hold(kShootButton, 0.3f);
        const Vec3 target = ControllerOf(*man).target;
        EXPECT_EQ(target.x > 99 && std::abs(target.z) < kHalfGoal, isAtGoal) << x;
        Run(0.5f);
    }
}

TEST_F(PressTest, ShotThatWouldJustMissGoesIntoTheGoal) {
    constexpr float kAside = 11, kAhead = 90, kInside = 4;
    Start(false);
    for (const float stick : {1.0f, 0.9f}) {  // a key, and an almost fully pushed stick
        Stage(BallPossession::Mine, 70);
        // Stage puts him at z = 0, so he is moved aside afterwards. A shot straight ahead from
        // here would cross the goal line at z = 11, beyond the half width of 8 used in the test
        // above.
        man->SetPosition({70, 0, kAside});
        man->SetAngle(kAhead);
        // The stick is pushed for 0.1 s and then centred, so it is already at rest when Shoot goes
        // down.
        for (const float push : {stick, 0.0f}) {
            world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", push}}});
            Run(0.1f);
        }
        Hold(kShootButton, 0.2f);
        EXPECT_GT(ControllerOf(*man).target.x, 99) << stick;
        // The target must lie between 3 and 5, well within the goal and on the side from which he
        // shoots.
        EXPECT_NEAR(ControllerOf(*man).target.z, kInside, 1) << stick;
        Run(0.5f);
    }
}

TEST_F(PressTest, ReceiverOfAStrayPassShootsOnlyNearTheGoal) {
    Start(false);
    for (const auto& [x, done] : {std::pair{0.0f, ""}, {50.0f, "shot "}}) {
        Stage(BallPossession::Incoming, x);
        Hold(kShootButton, 0.1f);
        // The ball stops after the tap has ended, so the wish to shoot must outlast both the
        // release and the failed pass. It is then carried out only near the goal.
        ball->Stop();
        Run(0.1f);
        teammate->GiveBall(ball);
        ControllerOf(*teammate).log.clear();
        Run(0.1f);
        EXPECT_EQ(TakeActions(*teammate), done) << x;
        Run(0.5f);
    }
}

TEST_F(PressTest, DeflectedBallIsShotOnlyIfShootIsHeldLongEnough) {
    Start(false);
    for (const bool isShot : {false, true}) {
        Stage(BallPossession::Mine, 55);
        man->GiveBall(nullptr);
        // The ball is freed either by a shot at the goal or by a pass to the teammate, and the
        // outcome must be the same for both.
        isShot ? ball->ShootTo({100, 2, 0}, 0.8f) : ball->PassTo(teammate->Position(), 0.5f);
        world.RunFrame();
        Hold(kShootButton, 0.1f);  // an impatient press
        ball->OnDeflected(*opponent);
        Run(0.3f);
        // Neither this tap nor the one before the deflection may turn into a kick when the
        // teammate gets the ball.
        Hold(kShootButton, 0.1f);  // to run for the ball
        teammate->GiveBall(ball);
        match.SwitchControlledPlayer(teammate);
        ControllerOf(*teammate).log.clear();
        Run(0.1f);
        // Goes down 0.1 s after the teammate got the ball and comes up 0.1 s later, which is too
        // early to count as a shot.
        Hold(kShootButton, 0.1f);  // the player doesn't know yet that they have the ball
        EXPECT_EQ(TakeActions(*teammate), "") << isShot;
        // A press of 0.5 s starting 0.2 s after he got the ball is long enough to be meant as a
        // shot.
        Hold(kShootButton, 0.5f);
        EXPECT_EQ(TakeActions(*teammate), "shot ") << isShot;
        Run(0.5f);
    }
}

TEST_F(PressTest, ReboundFromTheGoalkeeperIsShotAtOnce) {
    Start(false);
    SoccerPlayer& keeper = Add(*away, {97, 0, 0}, true);
    for (const bool isFree : {true, false}) {
        Stage(BallPossession::Mine, 80);
        man->GiveBall(nullptr);
        ball->ShootTo({100, 2, 0}, 0.8f);
        world.RunFrame();
        ball->OnDeflected(*opponent);
        world.RunFrame();
        // The keeper's punch follows the opponent's deflection. After a deflection alone, as in
        // the test above, a tap this short gives no shot; after the punch it does.
        ball->OnPunched(keeper);
        world.RunFrame();
        // The tap comes either while the ball is still free or once the teammate has it.
        if (isFree) Hold(kShootButton, 0.1f);
        teammate->GiveBall(ball);
        match.SwitchControlledPlayer(teammate);
        ControllerOf(*teammate).log.clear();
        if (!isFree) Hold(kShootButton, 0.1f);
        Run(0.1f);
        EXPECT_EQ(TakeActions(*teammate), "shot ") << (isFree ? "before" : "after") << " he has received the ball";
        Run(0.5f);
    }
}

TEST_F(PressTest, RepeatedTapsOnShootKickOnlyNearTheGoal) {
    constexpr int kTaps = 6;
    Start(false);
    for (const auto& [x, seconds, done] : {std::tuple{0.0f, 0.1f, ""}, {0.0f, 0.5f, "shot "}, {50.0f, 0.1f, "shot "}}) {
        Stage(BallPossession::Loose, x);
        Hold(kShootButton, 0.1f);
        Run(0.2f);
        Lose(*man, man);
        ControllerOf(*man).log.clear();
        // Stops at the first shot, so the log can be compared with a single "shot ". Far from the
        // goal, six taps of 0.1 s with pauses of 0.2 s take 1.8 s and must not kick, while a press
        // of 0.5 s does. At 50, the short taps are enough.
        for (int tap = 0; tap < kTaps && ControllerOf(*man).log.find("shot") == std::string::npos; ++tap) {
            Hold(kShootButton, seconds);
            Run(0.2f);
        }
        EXPECT_EQ(TakeActions(*man), done) << x << ", held for " << seconds;
        Run(0.5f);
    }
}

// ---- Buttons ----

TEST_F(ButtonsTest, PowerBarDeterminesTheLengthOfAPass) {
    Start(false);
    GiveBall(*man);
    Hold(kPassButton, 0.3f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "pass ");
    // 0.3 s at about 1.5 a second fills the bar to 0.45.
    EXPECT_NEAR(man->ShotPower(), 0.45f, 0.05f);
    EXPECT_TRUE(teammate->IsPasee());
    // The log shows the pass before the ball has left his feet; the ball and control move on
    // during this time.
    Run(0.4f);
    EXPECT_FALSE(man->HasBall());
    EXPECT_EQ(match.controlledPlayer, teammate);
}

TEST_F(ButtonsTest, FullPowerBarKicksAutomatically) {
    Start(false);
    GiveBall(*man);
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kShootButton}}});
    // After 0.6 s the bar is at about 0.9, so he must still wait. It is full after roughly 0.67 s,
    // which falls within the next 0.15 s, and the kick comes although the finger stays down.
    Run(0.6f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "");
    Run(0.15f);
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "shot ");
    EXPECT_EQ(man->ShotPower(), 1);
    EXPECT_GT(ControllerOf(*man).target.x, 99) << "the shot goes towards the goal he is facing";
}

TEST_F(ButtonsTest, PassWithoutTheBallSwitchesToADefenderInFrontOfTheDribbler) {
    Start(false);
    Add(*home, {14, 0, -12});  // nearer, but the dribbler is running away from him
    const SoccerPlayer& inFront = Add(*home, {-8, 0, -12});
    GiveBall(*opponent);
    Hold(kPassButton, 0.1f);
    EXPECT_EQ(match.controlledPlayer, &inFront);
}

TEST_F(ButtonsTest, DribblerWhoFacesHisOwnGoalIsPressedByTheNearest) {
    Start(false);
    const SoccerPlayer& defender = Add(*home, {-8, 0, -12});
    Add(*home, {50, 0, -12});  // a striker in front of the dribbler
    // A yaw of 90 faces x = 100, the goal the player's team attacks. The defender is 16 away
    // behind the dribbler and the striker 42 away in front of him, so here the distance decides
    // and not the side.
    opponent->GetObject().SetPositionAndRotation({8, 0, -12}, YawRotation(90));
    GiveBall(*opponent);
    Hold(kPassButton, 0.1f);
    EXPECT_EQ(match.controlledPlayer, &defender);
}

TEST_F(ButtonsTest, PressForTheBallDoesNothingOnceItIsLost) {
    Start(false);
    // Without the ball these buttons mean something else: Pass switches footballers and Special
    // slides.
    for (const Vec2 button : {kPassButton, kSpecialButton}) {
        GiveBall(*man);
        Run(0.5f);
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, button}}});
        Run(0.1f);
        // The ball changes hands between press and release. The release must then do neither what
        // the press was for nor what the button means now.
        man->GiveBall(nullptr);
        opponent->GiveBall(ball);
        ControllerOf(*man).log.clear();
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, button}}});
        Run(0.1f);
        EXPECT_EQ(match.controlledPlayer, man) << "control doesn't switch";
        EXPECT_EQ(ControllerOf(*man).TakeLog(), "") << "the footballer doesn't slide";
        opponent->GiveBall(nullptr);
    }
}

TEST_F(ButtonsTest, ShootWithoutTheBallPressesTheDribbler) {
    Start(false);
    GiveBall(*opponent);
    Hold(kShootButton, 0.3f);
    // The chase may have moved control to another footballer, so the one controlled now is asked
    // for his target and not `man`.
    auto* chaser = dynamic_cast<SoccerPlayer*>(match.controlledPlayer.Get());
    EXPECT_EQ(chaser->FocusTarget(), opponent);
}

TEST_F(ButtonsTest, ThumbOnTheHiddenShootButtonPressesWhenPlayResumes) {
    Start(false);
    // The finger comes down either before the opponents' throw-in hides the button or while it is
    // hidden.
    for (const bool cameDownBefore : {true, false}) {
        match.setPiece = {};
        controls->SwitchByState();
        GiveBall(*opponent);
        const auto comeDown = [&] {
            world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kShootButton}}});
        };
        if (cameDownBefore) comeDown();
        Run(0.1f);
        match.setPiece = {.kind = SetPiece::ThrowIn, .taker = opponent, .isForHumanTeam = false};
        controls->SwitchByState();
        if (!cameDownBefore) comeDown();
        Run(0.1f);
        // Without this, a chase that began before the throw-in would satisfy the check, even if
        // the held thumb did nothing once play resumed.
        for (SoccerPlayer* player : {man, teammate}) player->ClearFocus();
        match.setPiece = {};
        controls->SwitchByState();
        Run(0.2f);
        const auto* chaser = dynamic_cast<SoccerPlayer*>(match.controlledPlayer.Get());
        EXPECT_EQ(chaser->FocusTarget(), opponent) << cameDownBefore;
        // The finger has to come up, or the next round would begin with finger 0 already down.
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, kShootButton}}});
        Run(0.1f);
    }
}

TEST_F(ButtonsTest, DefenderIsNotSwitchedDuringADuel) {
    struct Case {
        float his, teammates;  // distances, both in front of the dribbler
        bool changes;
    };
    Start(false);
    GiveBall(*opponent);
    const auto put = [&](SoccerPlayer& player, float distance) {
        player.SetPosition(opponent->Position() + opponent->Forward() * distance);
    };
    // The cases enclose two limits. At 11 he keeps control even with a teammate at 2, since he is
    // in the duel. Farther off, the teammate has to be clearly closer: 9 of 13 (0.69) and 18 of 30
    // (0.6) are not enough, while 7 of 13 (0.54) and 17 of 30 (0.57) are.
    for (const auto& [his, teammates, changes] :
         {Case{11, 2, false}, Case{13, 9, false}, Case{13, 7, true}, Case{30, 18, false}, Case{30, 17, true}}) {
        // He starts much closer than the teammate, so the chase begins with him. The distances of
        // the case are set only while the button is already held.
        put(*man, 3);
        put(*teammate, 40);
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kShootButton}}});
        Run(0.2f);
        ASSERT_EQ(match.controlledPlayer, man) << "the chase starts with the footballer closest to the dribbler";
        put(*man, his);
        put(*teammate, teammates);
        Run(0.7f);
        EXPECT_EQ(match.controlledPlayer, changes ? teammate : man) << his << " " << teammates;
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, kShootButton}}});
        Run(0.1f);
    }
}

TEST_F(ButtonsTest, TouchJustBesideAButtonPressesIt) {
    Start(false);
    constexpr float kBeside = 30;  // in layout units
    const std::pair<const char*, Vec2> sides[] = {{"Pass", {-1, 0}},   {"Pass", {0, 1}},          {"Pass", {0, -1}},
                                                  {"Shoot", {1, 0}},   {"Shoot", {0, -1}},        {"Special", {1, 0}},
                                                  {"Special", {0, 1}}, {"Special", {-0.7f, 0.7f}}};
    for (const auto& [name, side] : sides) {
        const Object& button = *controls->GetObject().FindDescendant(name);
        // A point 30 units beyond the button's edge, measured from its centre. The diagonal (-0.7,
        // 0.7) has a length of about 1, so it lies at the same distance as the others.
        const Vec2 place = LocalToScreen(button, side * (button.GetLayoutRect()->Size().x / 2 + kBeside));
        const Graphic* there = world.GetService<CanvasSystem>().HitTest(place);
        // The hit may be on a child of the button, so belonging to its subtree is enough.
        EXPECT_TRUE(there && there->GetObject().IsInSubtreeOf(button)) << name << " " << side.x << " " << side.y;
    }
}

TEST_F(ButtonsTest, ThumbThatSlidesOffAButtonDoesNotKick) {
    Start(false);
    match.setPiece = {.kind = SetPiece::FreeKick, .taker = man, .canBeTaken = true};
    controls->SwitchByState();
    GiveBall(*man);
    // The thumb goes down on Shoot and is lifted far from it.
    Play({{0, 0, 0.3f, kShootButton, kShootButton + Vec2(-400, 300)}});
    EXPECT_EQ(ControllerOf(*man).TakeLog(), "");
    const float height = match.ShootingAngle().y;
    Play({{0, 0, 0.3f, kStickZone, kStickZone + Vec2(85, 20)}});
    EXPECT_GT(match.ShootingAngle().x, 1);
    // Compared exactly: a rise of 20 over 85 sideways is about 13 degrees, and so slight a slant
    // must not change the elevation at all.
    EXPECT_EQ(match.ShootingAngle().y, height) << "the thumb moved almost horizontally";
    EXPECT_FALSE(ControllerOf(*man).IsMoving()) << "the stick only aims";
}

TEST_F(ButtonsTest, PenaltyIsAimedBelowTheBar) {
    constexpr float kBar = 17;
    Start(false);
    match.setPiece = {.kind = SetPiece::Penalty, .taker = man, .isForHumanTeam = true, .canBeTaken = true};
    controls->SwitchByState();
    GiveBall(*man);
    match.SetShootingArrow(0, AimSettings::DefaultFor(SetPiece::Penalty).initialElevation);
    // A diagonal push, which raises the aim as well as turning it. The first check below shows
    // that the stick did aim, so the second isn't met merely because nothing moved.
    Play({{0, 0, 0.25f, kStickZone, kStickZone + Vec2(60, 60)}});
    EXPECT_GT(match.ShootingAngle().x, 6);
    EXPECT_LT(match.ShootingAngle().y, kBar);
}

TEST_F(ButtonsTest, ButtonsKeepTheirMeaningForAMomentWhenTheBallChangesTeams) {
    struct Case {
        Vec2 button;
        bool wins;  // false: he has just lost the ball
        const char *atOnce, *later;
    };
    Start(false);
    const auto press = [&](const Case& now) {
        ControllerOf(*man).log.clear();
        Hold(now.button, 0.1f);
        return ControllerOf(*man).TakeLog();
    };
    for (const Case& now : {Case{kShootButton, true, "", "shot "}, Case{kPassButton, true, "", "pass "},
                            Case{kSpecialButton, false, "", "slide "}}) {
        man->GiveBall(nullptr);
        GiveBall(now.wins ? *opponent : *man);
        // The first owner's time with the ball hardly matters; what counts is that the press
        // follows the change of hands directly.
        Run(0.05f);
        ball->Owner()->GiveBall(nullptr);
        (now.wins ? man : opponent)->GiveBall(ball);
        match.SwitchControlledPlayer(man);
        // Right after the change the press may still be meant for the old situation, so it does
        // nothing. The same press 0.5 s later has the button's new meaning.
        EXPECT_EQ(press(now), now.atOnce) << now.later;
        Run(0.5f);
        EXPECT_EQ(press(now), now.later);
        Run(0.5f);
    }
}

TEST_F(ButtonsTest, LatePressOnPassDoesNotSwitchFootballers) {
    Start(false);
    GiveBall(*man);
    Run(0.5f);
    // An opponent's slide has freed the ball, which was last his.
    man->GiveBall(nullptr);
    // The opponent touches the ball without holding on to it, so it is free again at once.
    ball->UpdateOwnership(opponent);
    ball->UpdateOwnership(nullptr);
    Run(0.05f);
    // Comes 0.05 s after the loss, when the player may still want to pass. The same tap half a
    // second later is taken as a switch.
    Hold(kPassButton, 0.1f);
    EXPECT_EQ(match.controlledPlayer, man);
    Run(0.5f);
    Hold(kPassButton, 0.1f);
    EXPECT_EQ(match.controlledPlayer, teammate);
}

TEST_F(ButtonsTest, SetPieceCanBeTakenAtOnce) {
    Start(false);
    // The opponent has the ball first, so `man` gets it as if he had just won it. In open play a
    // tap 0.05 s after that is ignored; at a set piece it must work.
    GiveBall(*opponent);
    Run(0.5f);
    opponent->GiveBall(nullptr);
    match.setPiece = {.kind = SetPiece::FreeKick, .taker = man, .canBeTaken = true};
    controls->SwitchByState();
    man->GiveBall(ball);
    match.SwitchControlledPlayer(man);
    Run(0.05f);
    Hold(kShootButton, 0.1f);
    EXPECT_NE(ControllerOf(*man).TakeLog(), "");
}

TEST_F(ButtonsTest, HeldKickBeginsOnceThePlayerCanHaveSeenThatTheyWonTheBall) {
    struct Case {
        Vec2 button;
        float before, after;  // seconds after the ball is won
        const char* done;
        float x = 50;  // where he stands; the opponents' goal is at 100
    };
    Start(false);
    // A tap from 0.28 to 0.36 s kicks although it lasts only 0.08 s, while one from 0.1 to 0.35 s
    // does not, because it began too early to be a reaction. An early press counts only if it is
    // held on, as from 0.1 to 0.6 s with Shoot at 50; from x = 0 even that is not enough.
    for (const Case& now : {Case{kPassButton, 0, 0.6f, "pass "}, Case{kPassButton, 0.1f, 0.35f, ""},
                            Case{kPassButton, 0.28f, 0.36f, "pass "}, Case{kPassButton, 0, 2, "pass "},
                            Case{kPassButton, -0.2f, 0.6f, "pass "}, Case{kShootButton, 0.1f, 0.6f, "shot "},
                            Case{kShootButton, 0.1f, 0.6f, "", 0}, Case{kShootButton, 0.1f, 0.35f, ""},
                            Case{kShootButton, -0.2f, 0.6f, ""}}) {  // he is still pressing the opponent
        man->SetPosition({now.x, 0, 0});
        GiveBall(*opponent);
        match.SwitchControlledPlayer(man);
        Run(0.5f);
        const auto press = [&] {
            world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, now.button}}});
        };
        // A negative `before` puts the finger down while the opponent still has the ball: -0.2
        // means 0.2 s before it is won. A held Pass then still becomes a pass, but a held Shoot
        // does not become a shot.
        if (now.before < 0) press();
        Run(std::max(-now.before, 0.05f));
        opponent->GiveBall(nullptr);
        man->GiveBall(ball);
        match.SwitchControlledPlayer(man);
        ControllerOf(*man).log.clear();
        Run(std::max(now.before, 0.0f));
        if (now.before >= 0) press();
        // `after` is counted from the moment the ball is won, so the time already spent waiting is
        // subtracted: 0.28 to 0.36 leaves 0.08 s.
        Run(now.after - std::max(now.before, 0.0f));
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, now.button}}});
        Run(0.1f);
        EXPECT_EQ(TakeActions(*man), now.done) << now.before << " to " << now.after;
        Run(0.5f);
        man->GiveBall(nullptr);
        // After a pass the teammate may have the ball by now.
        teammate->GiveBall(nullptr);
    }
}

TEST_F(ButtonsTest, OnlyATapOnSprintIsASlide) {
    struct Case {
        bool hasSprint;
        float seconds;
        const char* done;
        float slowdown = 1;  // real time per frame, as a multiple of the normal one
    };
    Start(false);
    GiveBall(*opponent);
    for (const Case& each :
         {Case{true, 0.3f, ""}, Case{true, 0.1f, "slide "}, Case{true, 0.1f, "", 4}, Case{false, 1, "slide "}}) {
        // The length of a tap is judged in real time: 0.1 s of game time at four times the normal
        // frame time is 0.4 s for the player's thumb, which is sprinting and no longer a tap.
        // Without a sprint button, even a press of 1 s is a slide.
        world.GetService<Input>().measuredFrameTime = each.slowdown * float(Clock::kFrameTime);
        controls->SetupControls({.special = true, .move = true, .sprint = each.hasSprint});
        Run(0.5f);
        ControllerOf(*man).log.clear();
        Hold(kSpecialButton, each.seconds);
        EXPECT_EQ(ControllerOf(*man).TakeLog(), each.done) << each.seconds;
    }
}

TEST_F(ButtonsTest, SlideGoesAtTheCarrierWhereverTheStickPoints) {
    Start(false);
    GiveBall(*opponent);
    Run(0.5f);
    ControllerOf(*man).isSettingOff = true;
    for (const float x : {-1.0f, 1.0f}) {
        ControllerOf(*man).log.clear();
        // The second finger presses Special while the first is still pushing the stick, once to
        // each side, so at least one of the two directions leads away from the carrier.
        Play(
            {{0, 0, 0.3f, kStickZone, kStickZone + Vec2(300 * x, 0)}, {1, 0.1f, 0.2f, kSpecialButton, kSpecialButton}});
        EXPECT_NE(ControllerOf(*man).TakeLog().find("slide"), std::string::npos) << x;
        // A dot product above 0.99 allows a deviation of about 8 degrees.
        EXPECT_GT(glm::dot(man->Forward(), Normalized(opponent->Position() - man->Position())), 0.99f) << x;
        Run(0.5f);
    }
}

TEST_F(ButtonsTest, DelayedKickKeepsItsPower) {
    Start(false);
    GiveBall(*opponent);
    opponent->GiveBall(nullptr);
    man->GiveBall(ball);
    // He has had the ball for only 0.2 s, so the kick may be held back at first.
    Run(0.2f);
    Hold(kPassButton, 0.4f);
    EXPECT_EQ(TakeActions(*man), "pass ");
    // 0.4 s at about 1.5 a second is 0.6, so the bar counts from the press and loses nothing to
    // the delay.
    EXPECT_NEAR(man->ShotPower(), 0.6f, 0.05f);
}

TEST_F(ButtonsTest, DoesNotKickDuringAPause) {
    Start(false);
    for (const Vec2 button : {kPassButton, kShootButton}) {
        for (const bool isLifted : {true, false}) {
            match.SwitchControlledPlayer(man);
            GiveBall(*man);
            Run(0.5f);
            world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, button}}});
            Run(0.1f);
            world.clock.timeScale = 0;
            // Frames go on and input is still read, while game time stands still.
            Run(1);
            if (isLifted) world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, button}}});
            Run(0.1f);
            world.clock.timeScale = 1;
            Run(0.1f);
            // Holds for both cases: a lifted press is forgotten, and one still held waits for its
            // release.
            EXPECT_EQ(TakeActions(*man), "");
            if (!isLifted) world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, button}}});
            Run(0.1f);
            EXPECT_EQ(TakeActions(*man) != "", !isLifted) << "only a press that lasts beyond the pause leads to a kick";
            Run(0.5f);
        }
    }
}

// ---- While the ball is free ----

TEST_F(ButtonsTest, ButtonsShowKicksUntilAnOpponentHasTheBall) {
    Start(false);
    // The steps build on each other, so their order matters. While nobody has the ball, the faces
    // stay as the last owner left them: the same free ball shows kicks after `man` and none after
    // `opponent`.
    const struct {
        const char* what;
        SoccerPlayer* owner;
        bool isForBall;
    } steps[] = {{"nobody has had it", nullptr, false},
                 {"an opponent", opponent, false},
                 {"his pass is on its way", nullptr, false},
                 {"the player's footballer", man, true},
                 {"his pass is on its way", nullptr, true},
                 {"it arrives", teammate, true},
                 {"it is loose", nullptr, true},
                 {"an opponent takes it", opponent, false}};
    for (const auto& now : steps) {
        // The old owner lets go first, so a step without an owner really leaves the ball free.
        if (ball->Owner()) ball->Owner()->GiveBall(nullptr);
        if (now.owner) now.owner->GiveBall(ball);
        Run(0.05f);
        for (const char* button : {"Pass", "Shoot", "Special"}) {
            const Object& face = *controls->GetObject().FindDescendant(button);
            EXPECT_EQ(face.Find("WithBall")->IsActive(), now.isForBall) << button << ": " << now.what;
            EXPECT_EQ(face.Find("WithoutBall")->IsActive(), !now.isForBall) << button << ": " << now.what;
        }
    }
    for (const bool isHumans : {true, false}) {  // the ball is in place, and nobody has taken it yet
        // Without a taker or an owner, the team to which the set piece belongs decides which face
        // is shown.
        match.setPiece = {.kind = SetPiece::FreeKick, .isForHumanTeam = isHumans};
        Run(0.05f);
        EXPECT_EQ(controls->GetObject().FindDescendant("Shoot")->Find("WithBall")->IsActive(), isHumans);
    }
}

TEST_F(ButtonsTest, PressDuringAPassIsCarriedOutWithTheFirstTouch) {
    struct Case {
        const char* what;
        Vec2 button;
        float before, after;  // seconds for which it is held before and after the ball arrives
        bool isLost;          // an opponent gets there first
        const char* done;
        float power = 0;  // the power of the kick, unless 0
    };
    Start(false);
    PlaceBeforeGoal();
    // The two taps during which the ball comes last 0.1 + 0.05 + 0.03 = 0.18 s, which would fill
    // the bar to about 0.27. The expected powers are 0.2 and 0.5 with a tolerance of 0.01, so such
    // a tap doesn't take its power from its length.
    for (const Case& now :
         {Case{"a pass", kPassButton, 0.1f, 0, false, "pass "}, Case{"a shot", kShootButton, 0.1f, 0, false, "shot "},
          Case{"a tap on sprint", kSpecialButton, 0.1f, 0, false, ""},
          Case{"a pass, still held", kPassButton, 0.2f, 0.2f, false, "pass "},
          Case{"a shot, still held", kShootButton, 0.2f, 0.2f, false, "shot "},
          Case{"a tap on pass during which the ball comes", kPassButton, 0.1f, 0.03f, false, "pass ", 0.2f},
          Case{"a tap on shoot during which it comes", kShootButton, 0.1f, 0.03f, false, "shot ", 0.5f},
          Case{"a pass that is lost", kPassButton, 0.1f, 0, true, ""},
          Case{"a shot that is lost", kShootButton, 0.1f, 0, true, ""}}) {
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        Run(0.5f);
        Hold(kPassButton, 0.1f);
        Run(0.3f);
        // The case is about a pass under way, so it makes sense only if the ball has left and
        // control is already with the receiver.
        ASSERT_FALSE(ball->HasOwner());
        ASSERT_EQ(match.controlledPlayer, teammate);
        ControllerOf(*teammate).log.clear();
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, now.button}}});
        Run(now.before);
        const auto release = [&] {
            world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Ended, now.button}}});
        };
        // With an `after` of 0 the finger is up before the ball arrives, so the press has to be
        // remembered until the first touch.
        if (now.after == 0) release();
        Run(0.05f);
        EXPECT_EQ(match.controlledPlayer, teammate) << now.what;
        // Once an opponent has had the ball, the remembered press must be gone, even though the
        // teammate receives the ball directly afterwards.
        if (now.isLost) {
            opponent->GiveBall(ball);
            Run(0.1f);
            opponent->GiveBall(nullptr);
        }
        teammate->GiveBall(ball);
        Run(std::max(now.after, 0.02f));
        if (now.after > 0) release();
        Run(0.1f);
        EXPECT_EQ(TakeActions(*teammate), now.done) << now.what;
        if (now.power > 0) EXPECT_NEAR(teammate->ShotPower(), now.power, 0.01f) << now.what;
        Run(0.5f);
        if (ball->Owner()) ball->Owner()->GiveBall(nullptr);
    }
}

TEST_F(ButtonsTest, ShotRightAfterAPassIsForTheReceiver) {
    Start(false);
    PlaceBeforeGoal();
    // A second press on Pass during the wind-up is dropped, while Shoot is kept for the receiver,
    // however long it is held here.
    for (const auto& [button, seconds, done] :
         {std::tuple{kPassButton, 0.25f, ""}, {kShootButton, 0.1f, "shot "}, {kShootButton, 0.25f, "shot "}}) {
        match.SwitchControlledPlayer(man);
        GiveBall(*man);
        Run(0.5f);
        Hold(kPassButton, 0.1f);
        Run(0.05f);
        ASSERT_TRUE(man->HasBall()) << "the footballer is still winding up";
        Hold(button, seconds);
        Run(0.15f);
        ASSERT_EQ(match.controlledPlayer, teammate);
        // Emptied before he gets the ball, so a shot has to come from his first touches and not
        // from the passer's press.
        ControllerOf(*teammate).log.clear();
        teammate->GiveBall(ball);
        Run(0.2f);
        EXPECT_EQ(TakeActions(*teammate), done) << seconds;
        Run(0.5f);
        if (ball->Owner()) ball->Owner()->GiveBall(nullptr);
    }
}

TEST_F(ButtonsTest, ButtonsShowTheirKeysToKeyboardPlayers) {
    Start(false);
    Run(0.1f);
    const Object& key = *controls->GetObject().FindDescendant("Shoot")->FindDescendant("Key");
    EXPECT_FALSE(key.IsActive()) << "key labels aren't shown on phones";
    // A key event is enough to bring up the labels; no setting is changed. The key pressed here
    // isn't the one on the label, so a keyboard in use is what counts.
    world.GetService<Input>().QueueEvents({.keys = {{Key::Left, true}}});
    Run(0.1f);
    EXPECT_TRUE(key.IsActive());
    EXPECT_EQ(key.GetInChildren<Text>()->Content(), "K");
}

}  // namespace

}  // namespace Corvane::KeldarFootball
