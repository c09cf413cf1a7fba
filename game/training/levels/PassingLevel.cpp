#include "game/training/levels/PassingLevel.h"

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void PassingLevel::Describe(Type<PassingLevel>& type) {
    type.Base<PratciseWithEmotions>();
    type.Fields<&PassingLevel::playersPos>();
}

void PassingLevel::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    players = CreatePlayers(2, layout);
    ShowInstructions();
    // Freeze the camera while it still shows the middle of the pitch, i.e. before the footballers are placed.
    FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
    FollowCamera().ForceUpdate();
    FollowCamera().Freeze();
}

void PassingLevel::ShowInstructions() {
    ShowBubble(Instructions(), Controls().IsSwipe() ? nullptr : FindControl("Pass"));
}

PratciseCheckpoint& PassingLevel::ZoneOf(const SoccerPlayer& footballer) const {
    return *StartPointOf(footballer).GetInChildren<PratciseCheckpoint>();
}

void PassingLevel::Restart(bool isFirstAttempt) {
    if (isFirstAttempt) {
        WaitForFirstTap();
        firstPlayerBall = true;
    }
    passTracker = {};
    for (SoccerPlayer* footballer : players) {
        footballer->StopAll();
        footballer->PlaceOnGround(StartPointOf(*footballer).Position());
    }
    Passer().SetAngle(Yaw(Receiver().Position() - Passer().Position()));
    Receiver().SetAngle(Yaw(Passer().Position() - Receiver().Position()));
    EnsureHasBall(Passer());
    if (!isFirstAttempt) Play();
}

void PassingLevel::OnAttemptEnded(bool isSuccess) {
    if (isSuccess) firstPlayerBall = !firstPlayerBall;
    for (SoccerPlayer* footballer : players) footballer->StopAndClearFocus();
}

}  // namespace Corvane::KeldarFootball
