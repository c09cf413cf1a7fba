#include "game/debug/pitches/Drill.h"

#include "engine/device/Input.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Drill> kDrill;
}

void Drill::Describe(Type<Drill>& type) {
    type.Base<PracticePitch>();
    type.SetUpdateOrder(UpdateOrder::kGame);
}

void Drill::OnStart() {
    const std::string& detail = GetObject().GetScene()->options;
    if (detail == "second") SetGeneration(homePlayers[0], PlayerGeneration::Second);
    if (detail == "first") SetGeneration(homePlayers[0], PlayerGeneration::First);
    PracticePitch::OnStart();
    ActivateControls();
    SwitchControlledPlayer(&Attacker());
    GiveBall(Attacker());
}

// ---- Generations ----

void Drill::SetGeneration(Ref<SoccerPlayer>& footballer, PlayerGeneration generation) {
    static constexpr const char* kBodies[] = {"", "legacy/footballer_first", "legacy/footballer_second",
                                              "pitch/footballer"};
    ReplaceFootballer(footballer, kBodies[size_t(generation)]);
}

void Drill::SwitchToPreviousGeneration() {
    if (setPiece) return;
    Ref<SoccerPlayer>& footballer = homePlayers[controlledPlayer == &Attacker() ? 0 : 1];
    const bool hasBall = footballer->HasBall();
    const int before = footballer->generation - 1;
    if (hasBall) footballer->GiveBall(nullptr);
    footballer->StopAll();
    SetGeneration(footballer, before > 0 ? PlayerGeneration(before) : PlayerGeneration::Third);
    SwitchControlledPlayer(footballer);
    if (hasBall) GiveBall(*footballer);
}

// ---- Exercises ----

void Drill::StopPlay() {
    EndSetPiece();
    isPenaltyShootout = false;
    for (SoccerPlayer* player : {&Attacker(), &Teammate(), &Opponent()}) {
        player->Controller()->Celebrate(false);
        player->StopAll();
    }
    PlaceBall({0, 0, 50});
    SwitchControlledPlayer(&Attacker());
}

void Drill::SetUpThrowIn() {
    const SetPiecePositions positions = SetPiecePositions::ThrowIn(40);
    StopPlay();
    PlaceFootballer(Teammate(), positions.takerPosition + Vec3(0, 0, 18), 180);
    SetUpSetPiece({.kind = SetPiece::ThrowIn, .taker = &Attacker()}, positions,
                  AimSettings::DefaultFor(SetPiece::ThrowIn));
}

void Drill::SetUpCorner() {
    StopPlay();
    PlaceFootballer(Teammate(), {86, 0, -12}, 135);
    SetUpSetPiece({.kind = SetPiece::Corner, .taker = &Attacker()}, SetPiecePositions::Corner(),
                  AimSettings::DefaultFor(SetPiece::Corner));
}

void Drill::SetUpPenalty() {
    StopPlay();
    isPenaltyShootout = true;
    SetUpSetPiece({.kind = SetPiece::Penalty, .taker = &Attacker()}, SetPiecePositions::Penalty(FieldSide::Right),
                  AimSettings::DefaultFor(SetPiece::Penalty));
    SetShootingArrow(8, 12);  // keeps the ball below the crossbar
}

void Drill::RestartExercise() {
    StopPlay();
    goalCount = outOfPlayCount = 0;
    ResetPositions();
    GiveBall(Attacker());
}

void Drill::SetUpDefensiveExercise() {
    StopPlay();
    PlaceFootballer(Attacker(), {30, 0, 0}, 90);
    PlaceFootballer(Teammate(), {10, 0, 16}, 90);
    PlaceFootballer(Opponent(), {50, 0, 0}, -90);
    GiveBall(Opponent());
}

void Drill::BeginCelebration() { controlledPlayer->Controller()->Celebrate(true); }

void Drill::CelebrationFinished(SoccerPlayer* player, int) {
    ++celebrationCount;
    player->Controller()->Celebrate(false);
}

// ---- Play ----

void Drill::Update() {
    static constexpr std::pair<Key, void (Drill::*)()> kKeys[] = {
        {Key::Digit1, &Drill::SetUpThrowIn},         {Key::Digit2, &Drill::SetUpCorner},
        {Key::Digit3, &Drill::SetUpPenalty},         {Key::T, &Drill::SetUpDefensiveExercise},
        {Key::C, &Drill::BeginCelebration},          {Key::R, &Drill::RestartExercise},
        {Key::G, &Drill::SwitchToPreviousGeneration}};
    for (SoccerPlayer* player : {&Attacker(), &Teammate()}) {
        if (player->IsPlayerControlled()) player->Tick(DeltaTime());
    }
    RunToIncomingPass();
    if (!GetWorld().hasWindow) return;
    for (const auto& [key, action] : kKeys) {
        if (GetWorld().GetService<Input>().WasKeyPressed(key)) (this->*action)();
    }
    if (Opponent().HasBall()) DribbleBackAndForth(Opponent());

    // Seconds until the exercise restarts after the ball has gone out or into the goal.
    constexpr float kPause = 2;
    timeSinceOutOfPlay = goalCount + outOfPlayCount == 0 ? 0 : timeSinceOutOfPlay + DeltaTime();
    if (timeSinceOutOfPlay > kPause) RestartExercise();
}

/// Makes the controlled footballer run to meet a pass that is meant for him.
void Drill::RunToIncomingPass() {
    const BallController& ball = *BallController::Instance();
    AbstractController& controller = *controlledPlayer->Controller();
    const bool isForHim =
        IsPlaying() && !ball.HasOwner() && ball.IsMoving() && ball.PreviousOwner() != controlledPlayer;
    if (isForHim && !controller.IsLockedOnBall() && controller.MovePlayerTo(ball.Target(), true, false, {}))
        controller.LockOnBall(true);
}

}  // namespace Corvane::KeldarFootball
