#include "game/training/levels/shots/FreeKickSpot.h"

#include "game/control/widgets/PowerBooster.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/marks/TackleIndicators.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void FreeKickSpot::Describe(Type<FreeKickSpot>& type) {
    type.Field("ballPosition", &FreeKickSpot::ballPosition);
    type.Field("playerPosition", &FreeKickSpot::playerPosition);
    type.Field("cameraPosition", &FreeKickSpot::cameraPosition);
}

void FreeKickSpot::PrepareKicks() {
    PratciseGame& host = *PratciseGame::Instance();
    host.powerBooster->SetMode(PratciseGameMode::FreeKick, GameState::Unknown, false, false);
    host.ShowPlayerArrow(false);
}

void FreeKickSpot::BeginAim(SoccerPlayer& kicker, const ControlLayout& layout) {
    constexpr Vec3 kBesideBall{-2.2f, 2.105f, -2.2f};  // so that the eye sees both
    constexpr float kTurnIn = 37;
    PratciseGame& host = *PratciseGame::Instance();
    canSwitch = true;
    host.SetMode(PratciseGameMode::FreeKick);
    host.gameControls->SwitchByState(GameState::FreeKick, false, false);
    host.gameControls->SetupControls(layout);
    host.SwitchControlledPlayer(&kicker, true, false);
    if (TackleIndicators* marks = kicker.Controller()->Indicators()) marks->Hide();
    host.pratciseCamera->SwitchCameraMode(Core::CameraModeFreeKick);
    host.pratciseCamera->SetPositionAndRotation(cameraPosition->Position(), cameraPosition->Heading());
    playerPosition->SetLocalPosition(kBesideBall);
    playerPosition->SetLocalRotation(AroundY(kTurnIn));
    kicker.StopAll(true);
    kicker.SetPosition(playerPosition->Position(), true);
    kicker.SetAngle(playerPosition->Heading());
}

void FreeKickSpot::ShowArrow(float elevation, float yaw) const {
    PratciseGame& host = *PratciseGame::Instance();
    host.penaltyArrow->SetScale(2);
    host.penaltyArrow->Setup(ballPosition->Position(), yaw);
    host.SetShootingArrow(0, elevation);
    host.ShootingArrowShow();
}

bool FreeKickSpot::EndAim(const ControlLayout& layout) {
    PratciseGame& host = *PratciseGame::Instance();
    if (!std::exchange(canSwitch, false) || host.mode != PratciseGameMode::FreeKick) return false;
    host.SetMode(PratciseGameMode::Normal);
    host.gameControls->SwitchByState(GameState::Match, false, false);
    host.gameControls->SetupControls(layout);
    host.pratciseCamera->SwitchCameraMode(Core::CameraModeDefault);
    host.pratciseCamera->ForceUpdate();
    return true;
}

}  // namespace Corvane::KeldarFootball
