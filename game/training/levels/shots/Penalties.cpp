// Levels with one penalty per attempt, at the right goal. The player either takes it or controls the goalkeeper,
// depending on which team is theirs.

#include "game/control/keeper/GoalKeeperController.h"
#include "game/control/touch/SetPieceAiming.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr FieldSide kGoalSide = FieldSide::Right;
constexpr float kHeading = 90;

/// Settings that differ between the penalty level on the training map and the penalty drill.
struct PenaltySettings {
    bool hasJoystick = false;  ///< even with swipe controls or as a goalkeeper, who can step along his line
    bool hasEmotions = false;
    bool hidesControls = false;  ///< after the player's shot, and at the end of an attempt
    bool teachesDive = false;    ///< with swipe controls, pauses game time before each dive until the first success
};

class Penalties : public PratciseWithEmotions {
public:
    explicit Penalties(const PenaltySettings& settings) : settings(settings) {}
    static void Describe(Type<Penalties>& type) { type.Base<PratciseWithEmotions>(); }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        isAttacking = teamA->isPlayerControlled;
        Host().ShowPlayerArrow(false);
        CreateFootballers();
        Controls().SetTeams(teamA, teamB);
        ShowPenaltyInstructions();
    }

    void Restart(bool isFirstAttempt) override {
        if (isFirstAttempt) WaitForFirstTap();
        wasShot = keeperHadBall = false;
        Host().canShoot = true;
        PlaceFootballers();
        PlaceBall(PenaltySpot());
        Ball().UpdateOwnership(taker);
        Host().setPiece = {.kind = SetPiece::Penalty, .taker = taker, .isForHumanTeam = isAttacking};
        isAttacking ? BeginSetPieceAiming(PenaltySpot(), kHeading) : StageDive();
        Controls().SetupControls(Layout());
        if (!isFirstAttempt) Play();
    }
    void Play() override {
        BeginAttempt();
        Controls().Show();
        isAwaitingTaker = !isAttacking;
        waitTime = 0;
        if (isAttacking || !settings.teachesDive) return;
        taker->SetMissOverride(!IsLesson());
        KeeperController().isPenaltyLesson = IsLesson();
        Controls().inputEnabled = !IsLesson();
    }

    /// Called when the penalty taker starts his run-up, and again when he kicks the ball.
    void Next() override {
        if (std::exchange(Host().canShoot, false)) return;
        wasShot = true;
        Host().penaltyArrow->Hide();
        if (isAttacking && settings.hidesControls) Controls().Hide();
    }

    void CheckFlags(bool isGoal, bool, bool) override { EndAttempt(isGoal == isAttacking); }

    void UpdateOnOwnerChanged(Object& owner) override {
        if (&owner == &keeper->GetObject()) {
            keeperHadBall = true;
        } else if (wasShot) {
            EndAttempt(!isAttacking);
        }
    }

    /// Called at the last moment for a dive. During the lesson, pauses game time and shows the player where to tap.
    void NotifyPenaltyAngle(Vec2 angle) override {
        constexpr float kHandOffset = 4;
        if (blockAll || !settings.teachesDive || !IsLesson()) return;
        PauseTime();
        Controls().inputEnabled = true;
        const float side = angle.x < 0 ? kHandOffset : -kHandOffset;
        ShowHand({.state = HandState::Tap, .from = {keeper->Controller()->BasePosition().x, kHandOffset, side}});
    }

    void Update() override {
        if (blockAll || !Controls().IsAcceptingOrders()) return;  // the lesson must not continue during help or a pause
        if (IsTimePaused() && KeeperController().HasPenaltyJumpHint()) {
            ResumeTime();
            HideHand();
        }
        if (isAwaitingTaker) {
            waitTime += DeltaTime();
            if (waitTime < Core::AIPenaltyTimeout) return;
            isAwaitingTaker = false;
            taker->ShootBall();
        } else if (wasShot && IsShotOver()) {
            EndAttempt(!isAttacking);
        }
    }

private:
    Vec3 PenaltySpot() const { return Stadium::Instance()->BallPenaltyPoint(kGoalSide)->Position(); }
    Player::v3::GoalKeeperController& KeeperController() const {
        return dynamic_cast<Player::v3::GoalKeeperController&>(*keeper->Controller());
    }
    bool IsLesson() const { return Controls().IsSwipe() && Host().ActualObjectives() == 0; }

    ControlLayout Layout() const {
        const bool hasJoystick = settings.hasJoystick || (isAttacking && !Controls().IsSwipe());
        return {.shoot = isAttacking, .jumpLeft = !isAttacking, .jumpRight = !isAttacking, .move = hasJoystick};
    }

    void CreateFootballers() {
        taker = &CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{taker.Get()});
        keeper = &CreateFootballer(*teamB, 1, true);
        teamB->SetPlayers(std::array{keeper.Get()});
        teamB->SetupBrankarByFieldSide();
        teamB->branka->SetPenaltyNotify(false);
        if (!settings.hasEmotions) return;
        players = {isAttacking ? taker : keeper};
        enemyPlayers = {isAttacking ? keeper : taker};
    }

    void ShowPenaltyInstructions() {
        Controls().IsSwipe() ? ShowKickInstructions()
                             : ShowBubbleAbove(Instructions(), *FindControl(isAttacking ? "Shoot" : "DiveRight"));
        FollowCamera().SwitchToKickView(Core::CameraModePenaltyAway, PenaltySpot(), kHeading);
    }

    void PlaceFootballers() {
        for (Team* team : {teamA.Get(), teamB.Get()}) team->CancelActions();
        PlaceAt(*taker, *Stadium::Instance()->PlayerPenaltyPoint(kGoalSide));
        keeper->Controller()->ResetPosition();
    }

    /// Gives the player control of the goalkeeper, and prepares the AI taker's shot.
    void StageDive() {
        Controls().SwitchByState();
        Host().SwitchControlledPlayer(keeper);
        Host().playerSelector->SetAnchor(nullptr);
        Host().penaltyArrow->Setup(PenaltySpot(), kHeading - 90);
    }

    /// Whether the shot can no longer lead to a goal.
    bool IsShotOver() const {
        if (keeperHadBall && keeper->Controller()->IsReady()) return true;
        if (Ball().HasOwner() || IsTimePaused()) return false;
        return !CanBallReachGoal();
    }

    void OnAttemptEnded(bool) override {
        if (settings.hidesControls) Controls().Hide();
    }

    const PenaltySettings settings;
    Ref<SoccerPlayer> taker, keeper;
    bool isAttacking = true;
    bool isAwaitingTaker = false;  // the AI taker hasn't started his run-up yet
    float waitTime = 0;
    bool wasShot = false, keeperHadBall = false;
};

struct PenaltyPratcise final : Penalties {
    PenaltyPratcise() : Penalties({.hasJoystick = true}) {}
    static void Describe(Type<PenaltyPratcise>& type) { type.Base<Penalties>(); }
};
struct KicksCareer2 final : Penalties {
    KicksCareer2() : Penalties({.hasEmotions = true, .hidesControls = true, .teachesDive = true}) {}
    static void Describe(Type<KicksCareer2>& type) { type.Base<Penalties>(); }
};

const ComponentRegistration<PenaltyPratcise> kPenaltyPratcise;
const ComponentRegistration<KicksCareer2> kKicksCareer2;

}  // namespace

}  // namespace Corvane::KeldarFootball
