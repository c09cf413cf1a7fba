// A level in which the player has to get past the goalkeeper with a trick, then score.

#include "game/control/footballer/PlayerController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/team/Team.h"
#include "game/training/levels/TrickLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class TrickCareer4 final : public TrickLevel {
public:
    static void Describe(Type<TrickCareer4>& type) { type.Base<TrickLevel>(); }
    TrickCareer4() : TrickLevel({.requiresFinalShot = true, .hintDelay = 0, .cameraMode = Core::CameraModeDefault}) {}

    void Init(const PratciseDefinition& level) override {
        constexpr float kTrickSpeed = 1.3f, kMaxShotPower = 0.1f;
        TrickLevel::Init(level);
        if (auto* controller = dynamic_cast<Player::v3::PlayerController*>(&Controller())) {
            controller->settings.trickSpeedMod = kTrickSpeed;
        }
        SoccerPlayer& goalkeeper = CreateFootballer(*teamB, 1, true);
        teamB->SetPlayers(std::array{&goalkeeper});
        teamB->SetupBrankarByFieldSide();
        enemyPlayers = {&goalkeeper};
        Controls().SetShootMaxPower(kMaxShotPower);
    }

    void Update() override {
        if (!blockAll && !HasPerformedAction() && IsAtKeeper()) Keeper().GiveBall(&Ball());
        if (!blockAll && Keeper().HasBall()) Fail();
        TrickLevel::Update();
    }
    void OnAttemptEnded(bool isSuccess) override {
        TrickLevel::OnAttemptEnded(isSuccess);
        Keeper().StopMovement();
    }

private:
    SoccerPlayer& Keeper() const { return *enemyPlayers[0]; }

    /// Whether the runner has come close enough for the goalkeeper to take the ball.
    bool IsAtKeeper() const {
        return Runner().HasBall() &&
               glm::distance(Flat(Ball().Position()), Flat(Keeper().Position())) < Core::GkTackleDist;
    }

    void ResetAttempt(bool) override {
        const Vec3 runner = Runner().Position();
        Keeper().StopAll();
        Keeper().PlaceOnGround(Keeper().InterpolateGkPosition(runner));
        Keeper().Controller()->LookAt(runner);
        SetBeaten(false);
    }

    bool ShouldPerformAction() const override {
        constexpr float kClose = 5;
        return glm::distance(Runner().Position(), Keeper().Position()) < kClose;
    }

    void OnActionStarted() override {
        SetBeaten(true);
        Keeper().StopMovement();
    }

    /// Sets whether the goalkeeper has been beaten. If so, he stands still and the ball passes through him.
    void SetBeaten(bool beaten) {
        AbstractController& controller = *Keeper().Controller();
        controller.LockMovement(beaten);
        auto& keeper = dynamic_cast<IBrankarController&>(controller);
        keeper.SetCompleteBlock(beaten);
        keeper.ToggleDefaultCollider(!beaten);
    }
};

const ComponentRegistration<TrickCareer4> kTrickCareer4;

}  // namespace

}  // namespace Corvane::KeldarFootball
