// One penalty per attempt, at the right goal. The player either takes it or controls the goalkeeper, depending on which
// team is theirs.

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

constexpr FieldSide kSide = FieldSide::Right;
constexpr float kHeading = 90;

/// The differences between the level on the map and the drill.
struct PenaltyStyle {
    bool hasStick = false;  ///< also with swipe controls, and for a goalkeeper, who can step along his line
    bool hasEmotions = false;
    bool hidesControls = false;  ///< once there is nothing left to do
    bool teachesDive = false;    ///< game time stops before the first dive with swipe controls
};

class Penalties : public PratciseWithEmotions {
public:
    explicit Penalties(const PenaltyStyle& style) : style(style) {}
    static void Describe(Type<Penalties>& type) { type.Base<PratciseWithEmotions>(); }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        isAttacking = teamA->isPlayerControlled;
        Host().ShowPlayerArrow(false);
        CreateMen();
        Controls().SetTeams(teamA, teamB);
        ExplainAll();
    }

    void Restart(bool first) override {
        if (first) WaitForFirstTap();
        wasShot = keeperHadBall = false;
        Host().canShoot = true;
        PutMen();
        PutBall(Spot());
        Ball().UpdateOwnership(taker);
        Host().setPiece = {.kind = SetPiece::Penalty, .taker = taker, .isForHumanTeam = isAttacking};
        isAttacking ? StageSetPiece(Spot(), kHeading) : StageDive();
        Controls().SetupControls(Layout());
        if (!first) Play();
    }
    void Play() override {
        BeginAttempt();
        Controls().Show();
        isAwaitingTaker = !isAttacking;
        waited = 0;
        if (isAttacking || !style.teachesDive) return;
        taker->SetMissOverride(!IsLesson());
        Gloves().isTaught = IsLesson();
        Controls().inputEnabled = !IsLesson();
    }

    /// Called twice: when the taker starts his run-up, and when he has kicked the ball.
    void Next() override {
        if (std::exchange(Host().canShoot, false)) return;
        wasShot = true;
        Host().penaltyArrow->Hide();
        if (isAttacking && style.hidesControls) Controls().Hide();
    }

    void CheckFlags(bool goal, bool, bool) override { End(goal == isAttacking); }

    void UpdateOnOwnerChanged(Object& who) override {
        if (&who == &keeper->GetObject()) {
            keeperHadBall = true;
        } else if (wasShot) {
            End(!isAttacking);
        }
    }

    /// This is the last moment for a dive that comes in time, so the lesson stops game time here.
    void NotifyPenaltyAngle(Vec2 angle) override {
        constexpr float kBesideHim = 4;
        if (blockAll || !style.teachesDive || !IsLesson()) return;
        Freeze();
        Controls().inputEnabled = true;
        const float side = angle.x < 0 ? kBesideHim : -kBesideHim;
        ShowHand({.state = HandState::Tap, .from = {keeper->Controller()->BasePosition().x, kBesideHim, side}});
    }

    void Update() override {
        if (blockAll || !Controls().GameIsPlaying()) return;  // nothing may resume game time during help or a pause
        if (IsFrozen() && Gloves().HasPenaltyJumpHint()) {
            ResumeTime();
            HideHand();
        }
        if (isAwaitingTaker) {
            waited += Delta();
            if (waited < Core::AIPenaltyTimeout) return;
            isAwaitingTaker = false;
            taker->ShootBall();
        } else if (wasShot && IsOver()) {
            End(!isAttacking);
        }
    }

private:
    Vec3 Spot() const { return Stadium::Instance()->BallPenaltyPoint(kSide)->Position(); }
    Player::v3::GoalKeeperController& Gloves() const {
        return dynamic_cast<Player::v3::GoalKeeperController&>(*keeper->Controller());
    }
    bool IsLesson() const { return Controls().IsSwipe() && Host().ActualObjectives() == 0; }

    ControlLayout Layout() const {
        const bool hasStick = style.hasStick || (isAttacking && !Controls().IsSwipe());
        return {.shoot = isAttacking, .jumpLeft = !isAttacking, .jumpRight = !isAttacking, .move = hasStick};
    }

    void CreateMen() {
        taker = &CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{taker.Get()});
        keeper = &CreateFootballer(*teamB, 1, true);
        teamB->SetPlayers(std::array{keeper.Get()});
        teamB->SetupBrankarByFieldSide();
        teamB->branka->SetPenaltyNotify(false);
        if (!style.hasEmotions) return;
        players = {isAttacking ? taker : keeper};
        enemyPlayers = {isAttacking ? keeper : taker};
    }

    void ExplainAll() {
        Controls().IsSwipe() ? ExplainKick()
                             : ExplainAbove(Instructions(), *Control(isAttacking ? "Shoot" : "DiveRight"));
        FollowCamera().LookAlongKick(Core::CameraModePenaltyAway, Spot(), kHeading);
    }

    void PutMen() {
        for (Team* team : {teamA.Get(), teamB.Get()}) team->CancelActions();
        Place(*taker, *Stadium::Instance()->PlayerPenaltyPoint(kSide));
        keeper->Controller()->ResetPosition();
    }

    /// Gives the player control of the goalkeeper. An invisible arrow determines the direction of the AI's kick.
    void StageDive() {
        Controls().SwitchByState();
        Host().SwitchControlledPlayer(keeper);
        Host().playerSelector->SetAnchor(nullptr);
        Host().penaltyArrow->Setup(Spot(), kHeading - 90);
    }

    /// True once the shot can't become a goal any more.
    bool IsOver() const {
        if (keeperHadBall && keeper->Controller()->IsReady()) return true;
        if (Ball().HasOwner() || IsFrozen()) return false;
        return !CanBallReachGoal();
    }

    void OnEnded(bool) override {
        if (style.hidesControls) Controls().Hide();
    }

    const PenaltyStyle style;
    Ref<SoccerPlayer> taker, keeper;
    bool isAttacking = true;
    bool isAwaitingTaker = false;  // the AI hasn't started its run-up yet
    float waited = 0;
    bool wasShot = false, keeperHadBall = false;
};

struct PenaltyPratcise final : Penalties {
    PenaltyPratcise() : Penalties({.hasStick = true}) {}
    static void Describe(Type<PenaltyPratcise>& type) { type.Base<Penalties>(); }
};
struct KicksCareer2 final : Penalties {
    KicksCareer2() : Penalties({.hasEmotions = true, .hidesControls = true, .teachesDive = true}) {}
    static void Describe(Type<KicksCareer2>& type) { type.Base<Penalties>(); }
};

const Register<PenaltyPratcise> kPenaltyPratcise;
const Register<KicksCareer2> kKicksCareer2;

}  // namespace

}  // namespace Corvane::KeldarFootball
