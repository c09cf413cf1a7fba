#include "TouchControlsFixture.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

class TouchControlsTest : public TouchControlsFixture {};

// ---- The stick ----

TEST_F(TouchControlsTest, StickHasADeadZone) {
    Start(false);
    const auto push = [&](float x) {
        ControllerOf(*man).target = kZero;
        world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Moved, kStickZone + Vec2(85 * x, 0)}}});
        Run(0.05f);
        return ControllerOf(*man).target.x;
    };
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, kStickZone}}});
    world.RunFrame();
    EXPECT_EQ(push(0.7f), 0);
    EXPECT_NEAR(push(0.8f), 0.8f, 1e-3f);
    EXPECT_NEAR(push(0.3f), 0.3f, 1e-3f);
}

TEST_F(TouchControlsTest, PushFromBeforeABackPassDoesNotMoveTheGoalkeeper) {
    Start(false);
    SoccerPlayer& keeper = Add(*home, {-25, 0, 0}, true);
    GiveBall(*man);
    man->SetAngle(-90);
    Touch stick{0, TouchPhase::Began, kStickZone};
    const auto push = [&](float x) {
        stick = {0, TouchPhase::Moved, kStickZone + Vec2(85 * x, 0)};
        world.GetService<Input>().QueueEvents({.touches = {stick}});
        Run(0.1f);
    };
    world.GetService<Input>().QueueEvents({.touches = {stick}});
    world.RunFrame();
    push(-1);
    world.GetService<Input>().QueueEvents({.touches = {stick, {1, TouchPhase::Began, kPassButton}}});
    Run(0.05f);
    world.GetService<Input>().QueueEvents({.touches = {stick, {1, TouchPhase::Ended, kPassButton}}});
    while (man->HasBall()) world.RunFrame();
    keeper.GiveBall(ball);
    match.SwitchControlledPlayer(&keeper);
    ControllerOf(keeper).target = kZero;
    push(-1);
    EXPECT_EQ(ControllerOf(keeper).target, kZero);
    push(1);
    EXPECT_GT(ControllerOf(keeper).target.x, 0.5f) << "pushing the stick again moves the goalkeeper";
}

TEST_F(TouchControlsTest, GoalkeeperKicksUpThePitchEvenWhenHeFacesHisGoal) {
    Start(false);
    SoccerPlayer& keeper = Add(*home, {-90, 0, 0}, true);
    match.SwitchControlledPlayer(&keeper);
    keeper.SetAngle(-90);
    GiveBall(keeper, true);
    Run(0.5f);
    Hold(kShootButton, 0.3f);
    EXPECT_GT(ControllerOf(keeper).target.x, -80);
}

// ---- Layouts ----

TEST_F(TouchControlsTest, ShowsTheControlsForTheSituation) {
    struct Case {
        bool swipes;
        SetPiece piece;
        const char* shown;
    };
    const Case cases[] = {
        {false, {}, "Stick Pass Shoot Special "},
        {false, {.kind = SetPiece::Corner}, "Stick Shoot "},
        {false, {.kind = SetPiece::Corner, .isForHumanTeam = false}, "Stick Pass "},
        {false, {.kind = SetPiece::Penalty}, "Stick Shoot "},
        {false, {.kind = SetPiece::Penalty, .isForHumanTeam = false}, "Stick DiveLeft DiveRight "},
        {true, {}, "Stick SwipeSpecial "},
        {true, {.kind = SetPiece::Penalty, .isForHumanTeam = false}, "Stick "},
        {true, {.kind = SetPiece::ThrowIn}, ""},  // a teammate may stand where the stick would be
    };
    Start(false);
    for (const Case& now : cases) {
        StoredSettings::ToggleSwipe(now.swipes);
        controls->OnStart();
        match.setPiece = now.piece;
        controls->SwitchByState();
        std::string shown;
        for (const char* name : {"Stick", "Pass", "Shoot", "Special", "SwipeSpecial", "DiveLeft", "DiveRight"}) {
            if (IsShown(name)) shown += std::string(name) + " ";
        }
        EXPECT_EQ(shown, now.shown) << now.piece.kind << now.swipes;
    }
    controls->SetupControls({.pass = true, .special = true, .forceButtons = true});
    EXPECT_TRUE(IsShown("Pass") && IsShown("Special"));
    EXPECT_FALSE(IsShown("SwipeSpecial"));
}

TEST_F(TouchControlsTest, AreFadedFromAWhistleUntilTheSetPiece) {
    Start(false);
    const auto alpha = [this] {
        Run(0.5f);
        return controls->GetObject().Get<Group>()->alpha;
    };
    match.gameIsRunning = true;
    EXPECT_EQ(alpha(), 1);
    match.isPlaying = false;
    EXPECT_LT(alpha(), 0.5f);
    match.setPiece = {.kind = SetPiece::Corner, .taker = man, .isForHumanTeam = true};
    EXPECT_EQ(alpha(), 1);
    match.setPiece = {};
    match.gameIsRunning = false;
    EXPECT_EQ(alpha(), 1) << "the controls start play before a kick-off";
}

TEST_F(TouchControlsTest, ShootButtonShowsItsCurrentAction) {
    Start(false);
    SoccerPlayer& keeper = Add(*home, {-95, 0, 0}, true);
    const struct {
        SetPiece::Kind piece;
        SoccerPlayer& who;
        const char* word;
    } cases[] = {{SetPiece::ThrowIn, *man, "controls_throw"},  {SetPiece::None, *man, "controls_shoot"},
                 {SetPiece::Corner, *man, "controls_cross"},   {SetPiece::Penalty, *man, "controls_shoot"},
                 {SetPiece::FreeKick, *man, "controls_shoot"}, {SetPiece::GoalKick, keeper, "controls_kick"},
                 {SetPiece::None, keeper, "controls_kick"}};
    const Object& face = *controls->GetObject().FindDescendant("Shoot")->Find("WithBall");
    const auto word = [&face] { return face.GetInChildren<Engine::Text>()->Content(); };
    for (const auto& now : cases) {
        now.who.GiveBall(ball);
        match.setPiece = {.kind = now.piece, .taker = &now.who};
        controls->SwitchByState();
        world.RunFrame();
        EXPECT_TRUE(face.IsActive());
        EXPECT_EQ(word(), Loc::Get(now.word)) << now.piece;
    }
    man->GiveBall(ball);
    EXPECT_EQ(word(), Loc::Get("controls_shoot")) << "the goalkeeper has passed to the footballer";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
