#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/debug/pitches/AiTest.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

void AiTest::SetManualControl(bool isManual) {
    if (TeamA().isPlayerControlled == isManual) return;
    BallController& ball = *BallController::Instance();
    TeamA().isPlayerControlled = isManual;
    ovladanie->GetObject().SetActive(isManual);
    if (!isManual) {
        ball.OwnerChanged.Unsubscribe<&AiTest::OnBallOwnerChanged>(this);
        return ReleaseControlledPlayer();
    }
    ball.OwnerChanged.Subscribe<&AiTest::OnBallOwnerChanged>(this);
    ovladanie->SetTeams(&TeamA(), &TeamB());
    ovladanie->SetArrows(directionArrow);
    SwitchControlledPlayer(TeamA().GetClosestPlayer(ball.Position()));
}

void AiTest::OnDisable() {
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&AiTest::OnBallOwnerChanged>(this);
    }
}

void AiTest::SwitchControlledPlayer(BallOwner* player) {
    const bool isOurs = player && player->ParentTeam() == &TeamA() && TeamA().isPlayerControlled;
    if (!isOurs || player == controlledPlayer || player->Type() == FieldObjectType::Goalkeeper) return;
    ReleaseControlledPlayer();
    player->SetIsPlayerControlled(true);
    controlledPlayer = player;
    ovladanie->SetCurrentController(player->Controller());
    playerSelector->SetAnchor(player->Controller()->selectorTransform.Get());
    PlayerSwitched.Raise(player);
}

void AiTest::ReleaseControlledPlayer() {
    if (controlledPlayer) {
        controlledPlayer->ClearFocus();
        controlledPlayer->SetIsPlayerControlled(false);
    }
    controlledPlayer = nullptr;
    ovladanie->SetCurrentController(nullptr);
    directionArrow->GetObject().SetActive(false);
    playerSelector->SetAnchor(nullptr);
}

}  // namespace Corvane::KeldarFootball::AI::v2
