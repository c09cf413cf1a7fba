#include "game/debug/pitches/PracticePitch.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/control/footballer/PlayerController.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/match/director/CameraFollowTarget.h"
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

int CameraFor(const SetPiece& piece) {
    const bool isRight = piece.side == FieldSide::Right;
    switch (piece.kind) {
        case SetPiece::Corner:
            return Core::CameraModeCorner;
        case SetPiece::ThrowIn:
            return Core::CameraModeThrowIn;
        case SetPiece::Penalty:
            return isRight ? Core::CameraModePenaltyAway : Core::CameraModePenaltyHome;
        default:
            return Core::CameraModeFreeKick;
    }
}

}  // namespace

void PracticePitch::Describe(Type<PracticePitch>& type) {
    type.Fields<&PracticePitch::homeTeam, &PracticePitch::awayTeam, &PracticePitch::homePlayers,
                &PracticePitch::awayPlayers>();
    type.Field("settings", &PracticePitch::gameSettings);
    type.Fields<&PracticePitch::cameraTarget>();
    type.Field("controls", &PracticePitch::controls).MarkOptional();
    type.Field("directionArrow", &PracticePitch::directionArrow).MarkOptional();
    type.Field("arrow", &PracticePitch::penaltyArrow).MarkOptional();
    type.Field("marker", &PracticePitch::playerSelector).MarkOptional();
}

// ---- Teams ----

void PracticePitch::OnStart() {
    constexpr std::string_view kSeriesNames[] = {"", "duels", "measure", "passes", "penalties", "receiver"};
    if (!std::ranges::count(kSeriesNames, SeriesName()))
        RejectScene(GetWorld(), Format("there is no test series \"{0}\"", SeriesName()));
    SetUpTeams();
    for (const SoccerPlayer* player : AllFootballers()) {
        initialPositions.push_back({player->Position(), player->GetObject().Heading()});
    }
    const StadiumField& field = *Stadium::Instance()->Field();
    cameraTarget->SetupClampByField(field.cameraClampMin, field.cameraClampMax);
    if (controls) powerBooster = controls->GetObject().GetInChildren<PowerBooster>();
}

std::vector<SoccerPlayer*> PracticePitch::AllFootballers() const {
    std::vector<SoccerPlayer*> everybody(homePlayers.begin(), homePlayers.end());
    everybody.insert(everybody.end(), awayPlayers.begin(), awayPlayers.end());
    return everybody;
}

/// Assigns the footballers to their teams. If a team has no goalkeeper, his slot stays empty.
void PracticePitch::SetUpTeams() {
    for (const auto& [team, players] : {std::pair{homeTeam.Get(), &homePlayers}, {awayTeam.Get(), &awayPlayers}}) {
        std::vector<SoccerPlayer*> slots(players->begin(), players->end());
        if (!slots.front()->IsGoalkeeper()) slots.insert(slots.begin(), nullptr);
        team->SetPlayers(slots);
        team->SetupBrankarByFieldSide();
    }
}

void PracticePitch::ReplaceFootballer(Ref<SoccerPlayer>& footballer, const std::string& templateAddress) {
    Object& former = footballer->GetObject();
    const auto dress = [&](Object& created) {
        created.SetName(former.Name());
        created.SetPositionAndRotation(former.Position(), former.Rotation());
        const auto& from = *former.Get<FootballerLook>();
        auto& to = *created.Get<FootballerLook>();
        to.team = from.team;
        to.squadSlot = from.squadSlot;
    };
    footballer = GetWorld().Spawn(templateAddress, nullptr, dress)->Get<SoccerPlayer>();
    former.Destroy();
    SetUpTeams();
}

std::string_view PracticePitch::SeriesName() const {
    std::string_view name = GetObject().GetScene()->options;
    for (const std::string_view generation : {"first", "second"}) {
        if (name.starts_with(generation)) name.remove_prefix(std::min(name.size(), generation.size() + 1));
    }
    return name;
}

bool PracticePitch::ShouldRunTestSeries(std::string_view seriesName) const {
    if (GetWorld().hasWindow || SeriesName() != seriesName) return false;
    GetWorld().GetService<DefaultRunTime>().seconds = 0;
    return true;
}

// ---- Controls ----

/// Points the camera at the centre spot, and then activates the controls, which use this view to calibrate the length
/// of swipes.
void PracticePitch::ActivateControls() {
    cameraTarget->SwitchCameraMode(Core::CameraModeDefault);
    cameraTarget->SetTarget(Stadium::Instance()->KickoffPosition());
    cameraTarget->ForceUpdate();
    cameraTarget->SetTarget(nullptr);
    controls->GetObject().SetActive(true);
    controls->SetTeams(homeTeam, awayTeam);
    controls->SetArrows(directionArrow);
    controls->OnStart();
    controls->Joystick()->OnStart();
}

void PracticePitch::SwitchControlledPlayer(BallOwner* player) {
    using Player::v3::PlayerController;
    if (!controls || !player || player->ParentTeam() != homeTeam) return;
    AbstractController& controller = *player->Controller();
    if (player == controlledPlayer) return controls->SetCurrentController(&controller);
    auto* former = controlledPlayer ? dynamic_cast<PlayerController*>(controlledPlayer->Controller()) : nullptr;
    if (controlledPlayer) {
        controlledPlayer->ClearFocus();
        controlledPlayer->SetIsPlayerControlled(false);
    }
    controlledPlayer = player;
    player->SetIsPlayerControlled(true);
    controls->SetCurrentController(&controller);
    if (auto* next = dynamic_cast<PlayerController*>(&controller); next && former) next->TakeOverInput(*former);
    playerSelector->SetAnchor(controller.selectorTransform);
    PlayerSwitched.Raise(player);
}

void PracticePitch::DribbleBackAndForth(SoccerPlayer& opponent) {
    constexpr float kFarthest = 20;
    if (opponent.Controller()->IsMoving()) return;
    const Vec3 position = opponent.Position();
    opponent.MovePlayerTo({position.x, 0, position.z > 0 ? -kFarthest : kFarthest});
}

// ---- Setting up an exercise ----

void PracticePitch::ResetPositions() {
    const std::vector<SoccerPlayer*> everybody = AllFootballers();
    for (size_t i = 0; i < everybody.size(); ++i) {
        SoccerPlayer& player = *everybody[i];
        if (player.IsGoalkeeper()) {
            player.Controller()->ResetPosition();
        } else {
            PlaceFootballer(player, initialPositions[i].position, initialPositions[i].yaw);
        }
    }
}

void PracticePitch::PlaceFootballer(SoccerPlayer& player, Vec3 position, float yaw) {
    player.PlaceOnGround(position);
    player.SetAngle(yaw);
}

void PracticePitch::PlaceBall(Vec3 position) {
    BallController& ball = *BallController::Instance();
    if (BallOwner* owner = ball.Owner()) owner->GiveBall(nullptr);
    ball.UpdateOwnership(nullptr);
    ball.SetParent(nullptr);
    ball.Stop();
    ball.PlaceOnGround(position);
    ball.ResetFlags();
    ball.BlockAut(false);
}

void PracticePitch::GiveBall(SoccerPlayer& player) {
    PlaceBall(player.Position());
    player.GiveBall(BallController::Instance());
}

// ---- Set pieces ----

SetPiecePositions SetPiecePositions::ThrowIn(float x) {
    const Vec3 spot{x, 0, -64.26f};
    return {spot, spot, 0};
}
SetPiecePositions SetPiecePositions::Corner() {
    const StadiumCorner& corner = *Stadium::Instance()->Corner(FieldSide::Right, StadiumCornerSide::Bottom);
    const Object& taker = *corner.PlayerPosition();
    return {corner.BallPosition()->Position(), taker.Position(), taker.Heading()};
}
SetPiecePositions SetPiecePositions::GoalKick(FieldSide goal) {
    const Stadium& stadium = *Stadium::Instance();
    const Object& taker = *stadium.KickinPositionGoalie(goal);
    return {stadium.KickinPositionBall(goal)->Position(), taker.Position(), taker.Heading()};
}
SetPiecePositions SetPiecePositions::Penalty(FieldSide goal) {
    const Stadium& stadium = *Stadium::Instance();
    const Object &ball = *stadium.BallPenaltyPoint(goal), &taker = *stadium.PlayerPenaltyPoint(goal);
    return {ball.Position(), taker.Position(), ball.Heading(), taker.Heading()};
}

void PracticePitch::SetUpSetPiece(SetPiece newSetPiece, const SetPiecePositions& positions,
                                  const AimSettings& aimSettings) {
    SoccerPlayer& taker = *newSetPiece.taker;
    PlaceBall(positions.ballPosition);
    BallController::Instance()->UpdateOwnership(&taker);
    PlaceFootballer(taker, positions.takerPosition, positions.takerHeading);
    newSetPiece.canBeTaken = true;
    GameBase::Instance()->setPiece = newSetPiece;
    if (newSetPiece.isForHumanTeam) {
        BeginSetPieceAiming(positions.ballPosition, positions.heading, aimSettings);
    } else {
        SwitchControlledPlayer(homePlayers.front());
        if (controls) controls->SwitchByState();
    }
    cameraTarget->SwitchToKickView(CameraFor(newSetPiece), positions.ballPosition, positions.heading);
    if (newSetPiece.kind != SetPiece::ThrowIn) return;
    taker.GiveBall(BallController::Instance(), true);
    taker.Controller()->ThrowAnim(taker.Position() + taker.Forward(), true);
}

void PracticePitch::EndSetPiece() {
    setPiece = {};
    penaltyArrow->Hide();
    cameraTarget->SwitchCameraMode(Core::CameraModeDefault);
    playerSelector->SetAnchor(controlledPlayer->Controller()->selectorTransform);
    controls->SwitchByState();
    controls->LockJoystick(false);
}

}  // namespace Corvane::KeldarFootball
