#include "game/training/levels/PassingPair.h"

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void PassingPair::Describe(Type<PassingPair>& type) {
    type.Base<PratciseWithEmotions>();
    type.Fields<&PassingPair::playersPos>();
}

void PassingPair::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    players = CreatePlayers(2, layout);
    ShowInstructions();
    // Freeze the camera while it still shows the middle of the pitch, i.e. before the footballers are placed.
    FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
    FollowCamera().ForceUpdate();
    FollowCamera().Freeze();
}

void PassingPair::ShowInstructions() {
    ShowBubble(Instructions(), Controls().IsSwipe() ? nullptr : FindControl("Pass"));
}

PratciseCheckpoint& PassingPair::ZoneOf(const SoccerPlayer& footballer) const {
    return *StartPointOf(footballer).GetInChildren<PratciseCheckpoint>();
}

void PassingPair::Restart(bool first) {
    if (first) {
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
    if (!first) Play();
}

void PassingPair::OnAttemptEnded(bool isSuccess) {
    if (isSuccess) firstPlayerBall = !firstPlayerBall;
    for (SoccerPlayer* footballer : players) footballer->StopAndClearFocus();
}

}  // namespace Corvane::KeldarFootball
