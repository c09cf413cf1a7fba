#include "game/debug/Drill.h"

#include "engine/device/Input.h"
#include "game/control/touch/SetPieceAiming.h"
#include "game/foundation/basics/Core.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/footballer/FootballerLook.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/marks/Sipka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Drill> kDrill;
}

void Drill::Describe(Type<Drill>& type) {
    type.UpdateOrder(-100);  // before those whom it steers
    type.Field("man", &Drill::man);
    type.Field("mate", &Drill::mate);
    type.Field("opponent", &Drill::opponent);
    type.Field("home", &Drill::home);
    type.Field("away", &Drill::away);
    type.Field("eye", &Drill::eye);
    type.Field("directionArrow", &Drill::directionArrow);
    type.Field("settings", &Drill::gameSettings);
    type.Field("arrow", &Drill::penaltyArrow);
}

void Drill::OnStart() {
    const std::string& detail = GetObject().GetScene()->detail;
    if (detail == "second") BecomeOneOf(man, PlayerGeneration::Second);
    if (detail == "first") BecomeOneOf(man, PlayerGeneration::First);
    SetUpTeams();
    SwitchControlledPlayer(man, true, true);
    GiveBall(*man);
}

void Drill::SetUpTeams() {
    home->SetPlayers(std::array{man.Get(), mate.Get()});
    away->SetPlayers(std::array{opponent.Get()});
}

// ---- Generations ----

/// Another body in the same clothes takes his place.
void Drill::BecomeOneOf(Ref<SoccerPlayer>& who, PlayerGeneration generation) {
    static constexpr std::string_view kTemplates[] = {"", "elders/footballer_first", "elders/footballer_second",
                                                      "pitch/footballer"};
    Object& former = who->GetObject();
    const auto dress = [&](Object& made) {
        made.SetName(former.Name());
        made.SetPlace(former.Position(), former.Rotation());
        const auto& from = *former.Get<FootballerLook>();
        auto& to = *made.Get<FootballerLook>();
        to.team = from.team;
        to.place = from.place;
    };
    who = GetWorld().Spawn(kTemplates[size_t(generation)], nullptr, dress)->Get<SoccerPlayer>();
    former.Destroy();
}

void Drill::ChangeGeneration() {
    if (setPiece) return;
    Ref<SoccerPlayer>& who = controlledPlayer == man ? man : mate;
    const bool hasBall = who->HasBall();
    const int before = who->generation - 1;
    if (hasBall) who->GiveBall(nullptr);
    who->StopAll(true);
    BecomeOneOf(who, before > 0 ? PlayerGeneration(before) : PlayerGeneration::Third);
    SetUpTeams();
    SwitchControlledPlayer(who, true, true);
    if (hasBall) GiveBall(*who);
}

void Drill::SwitchControlledPlayer(BallOwner* player, bool, bool) {
    if (!player || player == controlledPlayer) return;
    if (controlledPlayer) {
        controlledPlayer->SetIsPlayerControlled(false);
        controlledPlayer->Controller()->SetArrows(nullptr);
    }
    controlledPlayer = player;
    player->SetIsPlayerControlled(true);
    player->Controller()->SetArrows(directionArrow);
    directionArrow->SetTarget(player->Controller());
    PlayerSwitched.Raise(player);
}

void Drill::CelebrationFinished(SoccerPlayer* player, int) {
    ++celebrations;
    player->Controller()->Celebrate(false, false, 0);
}

// ---- What can be practised ----

void Drill::Place(SoccerPlayer& player, Vec3 position, float yaw) {
    player.StopAll(true);
    player.SetPosition(position, true);
    player.SetAngle(yaw);
}

void Drill::PutBall(Vec3 position) {
    BallController& ball = *BallController::Instance();
    if (BallOwner* owner = ball.Owner()) owner->GiveBall(nullptr);
    ball.Stop();
    ball.SetPosition(position, true);
    ball.ResetFlags();
}

void Drill::GiveBall(SoccerPlayer& player) {
    PutBall(player.Position());
    player.GiveBall(BallController::Instance());
}

void Drill::EndPlay() {
    EndSetPiece();
    isPenaltyShootout = false;
    for (SoccerPlayer* player : {man.Get(), mate.Get(), opponent.Get()}) {
        player->Controller()->Celebrate(false, false, 0);
        player->StopAll(true);
    }
    PutBall({0, 0, 50});
    SwitchControlledPlayer(man, true, true);
}

void Drill::EndSetPiece() {
    setPiece = {};
    penaltyArrow->Hide();
}

/// The man takes it from where he stands.
void Drill::Aim(SetPiece::Kind kind, Vec3 from, float elevation) {
    AimRange range = AimRange::Of(kind);
    range.elevation = elevation;
    PlaceArrow(from, man->GetObject().Heading(), range);
    penaltyArrow->Show();
    setPiece = {.kind = kind, .taker = man, .mayBeTaken = true};
}

void Drill::SetUpThrowIn() {
    constexpr Vec3 kSpot{40, 0, -64.26f};
    EndPlay();
    Place(*man, kSpot, 0);
    Place(*mate, kSpot + Vec3(0, 0, 18), 180);
    man->GiveBall(BallController::Instance(), true);
    man->Controller()->ThrowAnim(Flat(mate->Position()), true);
    Aim(SetPiece::ThrowIn, kSpot, 25);
}

void Drill::SetUpCorner() {
    EndPlay();
    const StadiumCorner& corner = *Stadium::Instance()->Corner(FieldSide::Right, StadiumCornerSide::Bottom);
    PutBall(corner.BallPosition()->Position());
    BallController::Instance()->UpdateOwnership(man, true);
    Place(*man, corner.PlayerPosition()->Position(), corner.PlayerPosition()->Heading());
    Place(*mate, {86, 0, -12}, 135);
    Aim(SetPiece::Corner, corner.BallPosition()->Position(), 25);
}

void Drill::SetUpPenalty() {
    EndPlay();
    const Stadium& stadium = *Stadium::Instance();
    isPenaltyShootout = true;
    const Object& taker = *stadium.PlayerPenaltyPoint(FieldSide::Right);
    PutBall(stadium.BallPenaltyPoint(FieldSide::Right)->Position());
    BallController::Instance()->UpdateOwnership(man, true);
    Place(*man, taker.Position(), taker.Heading());
    Aim(SetPiece::Penalty, stadium.BallPenaltyPoint(FieldSide::Right)->Position(), 12);
    SetShootingArrow(8, 12);  // below the bar
}

void Drill::PenaltyShotStart(bool) { EndSetPiece(); }

// ---- Steering ----

void Drill::Update() {
    for (SoccerPlayer* player : {man.Get(), mate.Get()}) {
        if (player->IsPlayerControlled()) player->Tick(Delta());
    }
    MeetFreeBall();
    if (!GetWorld().isWatched) return;
    Steer();
    Act();
    if (opponent->HasBall() && !opponent->Controller()->IsMoving()) Dribble();

    // What went out, or into the goal, comes back after a moment.
    constexpr float kPause = 2;
    timeOut = goals + outs == settledOuts ? 0 : timeOut + Delta();
    if (timeOut > kPause) Restart();
}

/// Whom a ball is meant for goes to meet it.
void Drill::MeetFreeBall() {
    const BallController& ball = *BallController::Instance();
    AbstractController& legs = *controlledPlayer->Controller();
    const bool isForHim =
        IsPlaying() && !ball.HasOwner() && ball.IsMoving() && ball.PreviousOwner() != controlledPlayer;
    if (isForHim && !legs.IsLockedOnBall() && legs.MovePlayerTo(ball.Target(), true, false, {})) legs.LockOnBall(true);
}

void Drill::Steer() {
    const Input& input = GetWorld().Use<Input>();
    constexpr float kWalk = 0.75f;  // a stick that is not pushed all the way
    const float push = input.IsDown(Key::Control) ? kWalk : 1;
    const Vec2 stick = push * Vec2(input.Axis("Horizontal"), input.Axis("Vertical"));
    AbstractController& legs = *controlledPlayer->Controller();
    if (setPiece) {
        UpdateShootingArrow(stick.x, stick.y);
    } else if (stick != Vec2(0)) {
        legs.InputMovePlayerTo(Vec3(stick, 0), true, true, {});
    }
    const bool sprints = input.IsDown(Key::Shift) || (controlledPlayer->HasBall() && input.ButtonDown("Slide"));
    legs.UpdateSprint(sprints && stick != Vec2(0) && !setPiece);
}

void Drill::Act() {
    static constexpr std::pair<const char*, void (Drill::*)()> kButtons[] = {
        {"Pass", &Drill::Pass}, {"Shoot", &Drill::Shoot}, {"Special", &Drill::Trick}, {"Slide", &Drill::Slide}};
    static constexpr std::pair<Key, void (Drill::*)()> kKeys[] = {
        {Key::Digit1, &Drill::SetUpThrowIn}, {Key::Digit2, &Drill::SetUpCorner},
        {Key::Digit3, &Drill::SetUpPenalty}, {Key::T, &Drill::Defend},
        {Key::C, &Drill::Celebrate},         {Key::R, &Drill::Restart},
        {Key::G, &Drill::ChangeGeneration}};
    const Input& input = GetWorld().Use<Input>();
    if (input.ButtonDown("Pass") && !controlledPlayer->IsFocusing()) Press();
    for (const auto& [button, action] : kButtons) {
        if (input.ButtonWentDown(button)) (this->*action)();
    }
    for (const auto& [key, action] : kKeys) {
        if (input.WentDown(key)) (this->*action)();
    }
}

void Drill::Pass() {
    SoccerPlayer& player = static_cast<SoccerPlayer&>(*controlledPlayer);
    SoccerPlayer& other = &player == man ? *mate : *man;
    if (setPiece.kind == SetPiece::ThrowIn) {
        player.ThrowBall(&other);
    } else if (player.HasBall() && player.Controller()->CanStartPass()) {
        player.PassBall(&other);
    }
}

/// Runs at whom he marks, and tackles him when he is there.
void Drill::Press() {
    SoccerPlayer& player = static_cast<SoccerPlayer&>(*controlledPlayer);
    if (opponent->HasBall() && player.Controller()->CanTackle()) player.SetFocusTarget(opponent, true);
}

void Drill::Shoot() {
    constexpr float kPower = 0.65f;
    SoccerPlayer& player = static_cast<SoccerPlayer&>(*controlledPlayer);
    if (setPiece.kind == SetPiece::ThrowIn) return Pass();
    if (!setPiece && !player.Controller()->CanStartShot()) return;
    if (setPiece.kind == SetPiece::Corner) {
        player.SetShotPower(kPower);
        player.ShootBall(mate->Position());
    } else {
        player.ShootBall(kPower);
    }
}

void Drill::Trick() {
    SoccerPlayer& player = static_cast<SoccerPlayer&>(*controlledPlayer);
    if (player.HasBall() && player.Controller()->CanSpecialMove()) player.SpecialMove();
}

void Drill::Slide() {
    SoccerPlayer& player = static_cast<SoccerPlayer&>(*controlledPlayer);
    if (!player.HasBall() && player.Controller()->CanTackle()) player.TacklePlayer(true);
}

void Drill::Celebrate() { controlledPlayer->Controller()->Celebrate(true, false, 0); }

void Drill::Restart() {
    settledOuts = goals + outs;
    EndPlay();
    Place(*man, {50, 0, 0}, 90);
    Place(*mate, {65, 0, 16}, 90);
    Place(*opponent, {75, 0, -10}, -90);
    GiveBall(*man);
}

void Drill::Defend() {
    EndPlay();
    Place(*man, {30, 0, 0}, 90);
    Place(*mate, {10, 0, 16}, 90);
    Place(*opponent, {50, 0, 0}, -90);
    GiveBall(*opponent);
}

/// The opponent runs to and fro across the pitch.
void Drill::Dribble() {
    const float side = opponent->Position().z > 0 ? -1.0f : 1.0f;
    opponent->MovePlayerTo({50, 0, 20 * side}, false);
}

/// The camera keeps behind the side line.
void Drill::LateStep() {
    constexpr Vec3 kBack{0, 22, -34};
    const Vec3 wanted = Flat(controlledPlayer->Position()) + kBack;
    eye->SetPosition(Lerp(eye->Position(), wanted, 4 * Delta()));
}

}  // namespace Corvane::KeldarFootball
