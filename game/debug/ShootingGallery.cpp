#include "game/debug/ShootingGallery.h"

#include "engine/animation/Animator.h"
#include "game/pitch/AbstractController.h"
#include "game/pitch/BallController.h"
#include "game/pitch/Branka.h"
#include "game/pitch/GameSettings.h"
#include "game/pitch/Stadium.h"
#include "game/pitch/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ShootingGallery> kRegistered;
constexpr float kLongestFlight = 4;
}  // namespace

void ShootingGallery::Describe(Type<ShootingGallery>& type) {
    type.Field("shooter", &ShootingGallery::shooter);
    type.Field("keeper", &ShootingGallery::keeper);
    type.Field("home", &ShootingGallery::home);
    type.Field("away", &ShootingGallery::away);
    type.Field("settings", &ShootingGallery::gameSettings);
}

void ShootingGallery::OnCreate() { gameState = GameState::Match; }

void ShootingGallery::OnStart() {
    home->SetPlayers(std::array<SoccerPlayer*, 2>{nullptr, shooter.Get()});
    away->SetPlayers(std::array{keeper.Get()});
    away->SetupBrankarByFieldSide();
}

Branka& ShootingGallery::Goal() const { return *away->branka; }

void ShootingGallery::SetUp(Vec3 spot) {
    StopRoutine(running);
    running = nullptr;
    BallController& ball = *BallController::Instance();
    if (BallOwner* owner = ball.Owner()) owner->GiveBall(nullptr);
    ball.Stop();
    ball.ResetFlags();
    for (SoccerPlayer* player : {shooter.Get(), keeper.Get()}) player->StopAll(true);
    keeper->Controller()->ResetPosition(true);
    shooter->SetPosition(spot, true);
    shooter->Controller()->LookAt(Flat(Goal().GetObject().Position()));
    ball.SetPosition(spot, true);
    ball.ClearOwnership(nullptr);
    shooter->GiveBall(&ball);
}

void ShootingGallery::Shoot(float z, float power) {
    const Vec3 line = Goal().GetObject().Position();
    shot = {};
    shot.distance = std::abs(line.x - shooter->Position().x);
    shot.power = power;
    isGoal = isWide = false;
    shooter->SetShotPower(power);
    shooter->ShootBall(Vec3(line.x, 0, z));
    running = StartRoutine(Watch());
}

Routine ShootingGallery::Watch() {
    const BallController& ball = *BallController::Instance();
    co_await Until([&ball] { return !ball.HasOwner(); });
    Predict();
    for (float seconds = 0; seconds < kLongestFlight && Result() == ShotResult::None; seconds += Delta()) {
        if (std::string save = SaveName(); !save.empty()) shot.save = std::move(save);
        co_await NextFrame();
    }
    shot.result = Result();
    if (shot.result == ShotResult::None) shot.result = ball.WasPunch() ? ShotResult::Punched : ShotResult::Wide;
    if (shot.result == ShotResult::Wide && TouchesFrame()) shot.result = ShotResult::Post;
    running = nullptr;
    Ended.Raise(shot);
}

/// Where it would go without a keeper.
void ShootingGallery::Predict() {
    const BallController& ball = *BallController::Instance();
    const BallMovement& flight = *ball.Movement();
    Vec3 crossing = ball.Position();
    const BallTrajectory path(flight.DefaultPhysicsProperties(), KickType::Shot);
    path.KdeSkonci(
        ball.Position(), flight.Velocity(), [](const BallTrajectoryPoint&) {},
        [&](Vec3 next) {
            crossing = next;
            return Goal().IsGoalX(next, false);
        });
    shot.crossing = {crossing.z, crossing.y};
    shot.isOnTarget = Goal().IsGoalX(crossing, false) && Goal().IsGoal(crossing);
}

ShotResult ShootingGallery::Result() const {
    const BallController& ball = *BallController::Instance();
    if (isGoal) return ShotResult::Goal;
    if (ball.Owner() == keeper) return ShotResult::Caught;
    if (isWide) return ball.WasPunch() ? ShotResult::Punched : ShotResult::Wide;
    return ShotResult::None;
}

bool ShootingGallery::TouchesFrame() const {
    constexpr float kBall = 0.6f;
    const float side = std::abs(std::abs(shot.crossing.x) - Goal().Width() / 2);
    const float bar = std::abs(shot.crossing.y - Goal().Height());
    const bool isInside = std::abs(shot.crossing.x) < Goal().Width() / 2 + kBall && shot.crossing.y < Goal().Height() + kBall;
    return isInside && std::min(side, bar) < kBall;
}

std::string ShootingGallery::SaveName() const {
    const Animator& body = *keeper->GetObject().Get<Animator>();
    const AnimatorState next = body.Next();
    const std::string_view name = body.NameOf(next.name ? next.name : body.Current().name);
    const bool isSave = name.starts_with("Catch") || name.starts_with("Punch") || name.starts_with("Kick Save");
    return std::string(isSave ? name : "");
}

}  // namespace Corvane::KeldarFootball
