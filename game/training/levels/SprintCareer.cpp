// A level with a race without a ball. Both footballers run automatically, and the player overtakes by holding the
// sprint button.

#include "game/control/widgets/ControlButton.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/foundation/texts/Loc.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {

class SprintCareer final : public PratciseWithEmotions {
public:
    static void Describe(Type<SprintCareer>& type) {
        type.Base<PratciseWithEmotions>();
        type.Field("playerStartPosition", &SprintCareer::playerStart);
        type.Field("enemyStartPosition", &SprintCareer::enemyStart);
        type.Field("playerEndCheckpoint", &SprintCareer::playerEnd);
        type.Field("enemyEndCheckpoint", &SprintCareer::enemyEnd);
        type.Fields<&SprintCareer::cameraTarget>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        players = {&CreatePlayer(kOnlySprint)};
        Runner().GiveBall(nullptr);
        Ball().GetObject().SetActive(false);
        SoccerPlayer& opponent = CreateFootballer(*teamB, 2);
        teamB->SetPlayers(std::array{&opponent});
        enemyPlayers = {&opponent};
        for (PlayerSelector* marker : {Host().playerSelector.Get(), Host().enemyPlayerSelector.Get()}) {
            marker->Show(false);
        }
        Controls().LockJoystick(false);
        FollowCamera().SwitchCameraMode(Core::CameraModeHigherNoTiltWithOffset);
        FollowCamera().SetTarget(cameraTarget);
    }

    void Restart(bool isFirstAttempt) override {
        isHintShown = false;
        for (PratciseCheckpoint* zone : {playerEnd.Get(), enemyEnd.Get()}) zone->WhiteColors();
        Runner().StopAll();
        PlaceAt(Runner(), *playerStart);
        Opponent().StopAll();
        PlaceAt(Opponent(), *enemyStart);
        Controls().SetupControls(kOnlySprint);
        FindControl("Special")->Get<ControlButton>()->SetHasBall(true);  // selects the label for sprinting
        if (isFirstAttempt) ShowBubble(Instructions(), Controls().IsSwipe() ? nullptr : FindControl("Special"));
        isFirstAttempt ? WaitForFirstTap() : Play();
        UpdateCameraTarget();
        FollowCamera().ForceUpdate();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        constexpr int kForbidden = -1;
        const bool isRunner = &other == &Runner().GetObject(), isOpponent = &other == &Opponent().GetObject();
        if (blockAll || !(isRunner || isOpponent)) return;
        const bool hasArrived = zone.intData == (isRunner ? playerEnd : enemyEnd)->intData;
        if (!hasArrived && zone.intData != kForbidden) return;
        EndAttempt(hasArrived == isRunner);
    }

    void Update() override {
        UpdateCameraTarget();
        if (blockAll) return;
        Runner().MoveAndChangeState(playerEnd->GetObject().Position());
        Opponent().MoveAndChangeState(enemyEnd->GetObject().Position());
        if (isHintShown == Runner().Controller()->IsSprinting()) ShowSprintHint(!isHintShown);
    }

private:
    static constexpr ControlLayout kOnlySprint{.special = true, .trick = false};

    SoccerPlayer& Runner() const { return *players[0]; }
    SoccerPlayer& Opponent() const { return *enemyPlayers[0]; }

    /// Moves the camera target forward with the runner. It doesn't move sideways, so that both lanes stay visible.
    void UpdateCameraTarget() { cameraTarget->SetPosition({Runner().Position().x, 0, cameraTarget->Position().z}); }

    /// Shows or hides the hint to hold the sprint button.
    void ShowSprintHint(bool isShown) {
        isHintShown = isShown;
        if (isShown) return ShowButtonHint("Special", HandState::TapAndHold, Loc::Get("button_hold"));
        HideHand();
        Host().bubble->Hide();
    }

    void OnAttemptEnded(bool isSuccess) override {
        Host().bubble->Hide();
        for (SoccerPlayer* footballer : {&Runner(), &Opponent()}) footballer->StopMovement();
        isSuccess ? playerEnd->GreenColors() : playerEnd->RedColors();
        isSuccess ? enemyEnd->RedColors() : enemyEnd->GreenColors();
        Controls().SetupControls({.trick = false});
    }

    Ref<Object> playerStart, enemyStart, cameraTarget;
    Ref<PratciseCheckpoint> playerEnd, enemyEnd;
    bool isHintShown = false;
};

const ComponentRegistration<SprintCareer> kSprintCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
