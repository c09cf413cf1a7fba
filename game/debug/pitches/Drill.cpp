#include "game/debug/pitches/Drill.h"

#include "engine/device/Input.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Drill> kDrill;
}

void Drill::Describe(Type<Drill>& type) {
    type.Base<PracticePitch>();
    type.UpdateOrder(-100);  // before the footballers that it controls
}

void Drill::OnStart() {
    const std::string& detail = GetObject().GetScene()->detail;
    if (detail == "second") BecomeOneOf(homePlayers[0], PlayerGeneration::Second);
    if (detail == "first") BecomeOneOf(homePlayers[0], PlayerGeneration::First);
    PracticePitch::OnStart();
    BeginControls();
    SwitchControlledPlayer(&Man());
    GiveBall(Man());
}

// ---- Generations ----

void Drill::BecomeOneOf(Ref<SoccerPlayer>& footballer, PlayerGeneration generation) {
    static constexpr const char* kBodies[] = {"", "legacy/footballer_first", "legacy/footballer_second",
                                              "pitch/footballer"};
    Replace(footballer, kBodies[size_t(generation)]);
}

void Drill::ChangeGeneration() {
    if (setPiece) return;
    Ref<SoccerPlayer>& footballer = homePlayers[controlledPlayer == &Man() ? 0 : 1];
    const bool hasBall = footballer->HasBall();
    const int before = footballer->generation - 1;
    if (hasBall) footballer->GiveBall(nullptr);
    footballer->StopAll();
    BecomeOneOf(footballer, before > 0 ? PlayerGeneration(before) : PlayerGeneration::Third);
    SwitchControlledPlayer(footballer);
    if (hasBall) GiveBall(*footballer);
}

// ---- Exercises ----

void Drill::EndPlay() {
    PlayOn();
    isPenaltyShootout = false;
    for (SoccerPlayer* player : {&Man(), &Mate(), &Opponent()}) {
        player->Controller()->Celebrate(false);
        player->StopAll();
    }
    PutBall({0, 0, 50});
    SwitchControlledPlayer(&Man());
}

void Drill::SetUpThrowIn() {
    const KickPlace positions = KickPlace::ThrowIn(40);
    EndPlay();
    Place(Mate(), positions.taker + Vec3(0, 0, 18), 180);
    StageKick({.kind = SetPiece::ThrowIn, .taker = &Man()}, positions, AimRange::Of(SetPiece::ThrowIn));
}

void Drill::SetUpCorner() {
    EndPlay();
    Place(Mate(), {86, 0, -12}, 135);
    StageKick({.kind = SetPiece::Corner, .taker = &Man()}, KickPlace::Corner(), AimRange::Of(SetPiece::Corner));
}

void Drill::SetUpPenalty() {
    EndPlay();
    isPenaltyShootout = true;
    StageKick({.kind = SetPiece::Penalty, .taker = &Man()}, KickPlace::Penalty(FieldSide::Right),
              AimRange::Of(SetPiece::Penalty));
    SetShootingArrow(8, 12);  // below the crossbar
}

void Drill::Restart() {
    EndPlay();
    goals = outs = 0;
    TakePlaces();
    GiveBall(Man());
}

void Drill::Defend() {
    EndPlay();
    Place(Man(), {30, 0, 0}, 90);
    Place(Mate(), {10, 0, 16}, 90);
    Place(Opponent(), {50, 0, 0}, -90);
    GiveBall(Opponent());
}

void Drill::Celebrate() { controlledPlayer->Controller()->Celebrate(true); }

void Drill::CelebrationFinished(SoccerPlayer* player, int) {
    ++celebrations;
    player->Controller()->Celebrate(false);
}

// ---- Play ----

void Drill::Update() {
    static constexpr std::pair<Key, void (Drill::*)()> kKeys[] = {
        {Key::Digit1, &Drill::SetUpThrowIn}, {Key::Digit2, &Drill::SetUpCorner},
        {Key::Digit3, &Drill::SetUpPenalty}, {Key::T, &Drill::Defend},
        {Key::C, &Drill::Celebrate},         {Key::R, &Drill::Restart},
        {Key::G, &Drill::ChangeGeneration}};
    for (SoccerPlayer* player : {&Man(), &Mate()}) {
        if (player->IsPlayerControlled()) player->Tick(Delta());
    }
    MeetFreeBall();
    if (!GetWorld().hasWindow) return;
    for (const auto& [key, action] : kKeys) {
        if (GetWorld().Use<Input>().WentDown(key)) (this->*action)();
    }
    if (Opponent().HasBall()) Dribble(Opponent());

    // A ball that went out or into the goal comes back after a moment.
    constexpr float kPause = 2;
    timeOut = goals + outs == 0 ? 0 : timeOut + Delta();
    if (timeOut > kPause) Restart();
}

/// Sends the controlled footballer to meet a pass that is meant for him.
void Drill::MeetFreeBall() {
    const BallController& ball = *BallController::Instance();
    AbstractController& controller = *controlledPlayer->Controller();
    const bool isForHim =
        IsPlaying() && !ball.HasOwner() && ball.IsMoving() && ball.PreviousOwner() != controlledPlayer;
    if (isForHim && !controller.IsLockedOnBall() && controller.MovePlayerTo(ball.Target(), true, false, {}))
        controller.LockOnBall(true);
}

}  // namespace Corvane::KeldarFootball
