// A free kick into the goal.

#include "game/control/widgets/PowerBooster.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {

class FreeKickPratcise final : public PratciseData {
public:
    static void Describe(Type<FreeKickPratcise>& type) {
        type.Base<PratciseData>();
        type.Field("ballPosition", &FreeKickPratcise::ballPosition);
        type.Field("playerPosition", &FreeKickPratcise::playerPosition);
        type.Field("cameraPosition", &FreeKickPratcise::cameraPosition);
        type.Field("wall", &FreeKickPratcise::panaciPosition).Optional();
        type.Field("withObstacles", &FreeKickPratcise::withObstacles);
    }

    void Init(const PratciseDefinition& level) override {
        PratciseData::Init(level);
        Host().powerBooster->SetMode(PratciseGameMode::FreeKick, GameState::Unknown, false, false);
        kicker = &CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{kicker.Get()});
        Controls().SetTeams(teamA, teamB);
        defaultPos = ballPosition->Position();
        if (panaciPosition) panaciPosition->SetActive(withObstacles);
        Explain(Instructions());
    }

    void Restart(bool first) override {
        first ? Await() : Play();
        canSwitch = true;
        Host().SetMode(PratciseGameMode::FreeKick);
        Controls().SwitchByState(GameState::FreeKick, false, false);
        Controls().SetupControls({.shoot = true, .move = true, .trick = true, .swipeSlide = true});
        Host().SwitchControlledPlayer(kicker, true, false);
        PlaceKick();
    }
    void Play() override { BeginTry(); }

    void Success(bool) override { End(true); }
    void Fail(bool) override { End(false); }

    /// The ball has been struck.
    void Next() override {
        if (!std::exchange(canSwitch, false) || Host().mode != PratciseGameMode::FreeKick) return;
        Host().SetMode(PratciseGameMode::Normal);
        Controls().SwitchByState(GameState::Match, false, false);
        Controls().SetupControls({.move = true, .trick = true, .swipeSlide = true});
        Eye().SwitchCameraMode(Core::CameraModeDefault);
        Eye().ForceUpdate();
    }

    void CheckFlags(bool goal, bool, bool) override { goal ? PratciseData::Success() : PratciseData::Fail(); }

    void Update() override {
        if (!blockAll && Host().mode == PratciseGameMode::Normal && !Ball().IsMoving()) PratciseData::Fail();
    }

private:
    /// Ball, camera, arrow and kicker: somewhere else in every try.
    void PlaceKick() {
        constexpr float kSpread = 10, kElevation = 15;
        constexpr Vec3 kBesideBall{1, 2.105f, -4.3f};
        constexpr float kTurnIn = -15;
        Random& random = GetWorld().random;
        const float x = random.Range(-kSpread, kSpread), z = random.Range(-kSpread, kSpread);
        ballPosition->SetPosition(defaultPos + Vec3(x, 0, z));
        Eye().SwitchCameraMode(Core::CameraModeFreeKick);
        Eye().SetPositionAndRotation(cameraPosition->Position(), cameraPosition->Heading());

        BallController& ball = Ball();
        if (BallOwner* owner = ball.Owner()) owner->GiveBall(nullptr);
        ball.SetParent(nullptr);
        ball.Stop();
        ball.SetPosition(ballPosition->Position(), true);
        ball.ResetFlags();

        playerPosition->SetLocalPosition(kBesideBall);
        playerPosition->SetLocalRotation(AroundY(kTurnIn));
        kicker->Controller()->ForceStop();
        Place(*kicker, *playerPosition);

        PenaltyArrow& arrow = *Host().penaltyArrow;
        arrow.SetScale(2);
        arrow.Setup(ballPosition->Position(), 0);
        Host().SetShootingArrow(0, kElevation);
        Host().ShootingArrowShow();
    }

    void End(bool isSuccess) {
        if (Report(isSuccess)) teamA->StopAllPlayers(false, true);
    }

    Ref<Object> ballPosition, playerPosition, cameraPosition, panaciPosition;
    bool withObstacles = false;
    Vec3 defaultPos{0};
    Ref<SoccerPlayer> kicker;
    bool canSwitch = false;  // the kick of this try is still to come
};

const Register<FreeKickPratcise> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
