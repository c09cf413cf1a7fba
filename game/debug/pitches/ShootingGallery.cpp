#include "game/debug/pitches/ShootingGallery.h"

#include "engine/animation/Animator.h"
#include "engine/device/Input.h"
#include "engine/ui/Pointer.h"
#include "game/debug/pitches/Crossing.h"
#include "game/legacy/control/LegacyGoalkeeperController.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ShootingGallery> kShootingGallery;
constexpr float kLongestRunUp = 3, kLongestFlight = 4, kPause = 1.2f;
}  // namespace

void ShootingGallery::Describe(Type<ShootingGallery>& type) {
    type.Base<PracticePitch>();
    type.Action("TogglePenalties", &ShootingGallery::TogglePenalties);
    type.Action("DiveLeft", &ShootingGallery::DiveLeft);
    type.Action("DiveRight", &ShootingGallery::DiveRight);
}

void ShootingGallery::OnStart() {
    SelectGoalkeeperGeneration();
    PracticePitch::OnStart();
    SetUpShot(shooterPosition);
}

void ShootingGallery::SelectGoalkeeperGeneration() {
    const std::string& detail = GetObject().GetScene()->options;
    const std::string generation = detail.substr(0, detail.find('/'));
    if (generation == "second" || generation == "first")
        ReplaceFootballer(awayPlayers[0], "legacy/goalkeeper_" + generation);
}

Branka& ShootingGallery::TargetGoal() const { return *awayTeam->branka; }

// ---- Input ----

void ShootingGallery::Update() {
    if (!IsPenalty() && !WouldShooterBeTackled()) Goalkeeper().Tick(DeltaTime());
    if (!GetWorld().hasWindow) return;
    const Input& input = GetWorld().GetService<Input>();
    if (input.WasKeyPressed(Key::P)) TogglePenalties();
    for (const Touch& touch : input.Touches()) {
        const bool isFree = !GetWorld().GetService<PointerInput>().DidTouchBeginOverUi(touch.fingerId);
        if (touch.phase == TouchPhase::Began && isFree) OnTouch(touch.position);
    }
    if (IsPenalty()) {
        if (input.WasKeyPressed(Key::Left) || input.WasButtonPressed("Pass")) DiveLeft();
        if (input.WasKeyPressed(Key::Right) || input.WasButtonPressed("Shoot")) DiveRight();
        return;
    }
    if (isBallReturning && Shooter().HasBall()) SetUpShot(shooterPosition);
    timeSinceShot = IsShooting() || Shooter().HasBall() ? 0 : timeSinceShot + DeltaTime();
    if (timeSinceShot > kPause) ReturnBallToShooter();
}

/// True if the shooter is waiting so close to the goal that the goalkeeper would come out to tackle him.
bool ShootingGallery::WouldShooterBeTackled() const {
    constexpr float kComesOut = 22;
    return GetWorld().hasWindow && !IsShooting() && Shooter().HasBall() &&
           glm::distance(Shooter().Position(), Goalkeeper().Controller()->BasePosition()) < kComesOut;
}

/// Returns the ball to the shooter. If the goalkeeper holds the ball, the goalkeeper passes or kicks it back.
void ShootingGallery::ReturnBallToShooter() {
    constexpr float kRollingTime = 4, kFar = 45;
    if (!Goalkeeper().HasBall()) {
        if (!isBallReturning || timeSinceShot > kRollingTime) SetUpShot(shooterPosition);
    } else if (!Goalkeeper().IsLocked() && Goalkeeper().Controller()->IsReady()) {
        isBallReturning = true;
        if (glm::distance(Shooter().Position(), Goalkeeper().Position()) > kFar) {
            Goalkeeper().ShootBall(Shooter().Position(), false);
        } else {
            Goalkeeper().PassBall(&Shooter());
        }
    }
}

void ShootingGallery::OnTouch(Vec2 screenPoint) {
    if (IsPenalty()) return screenPoint.x < GetWorld().GetService<Screen>().size.x / 2 ? DiveLeft() : DiveRight();
    static const Curve kPowerForHeight = Curve::Linear({{0.5f, 0.3f}, {1, 0.45f}, {2, 0.6f}, {3.6f, 0.75f}, {5, 0.9f}});
    constexpr Vec3 kNearest{92, 0, 45}, kFurthest{40, 0, -45};
    const Camera* camera = Camera::Main(GetWorld());
    if (!camera || IsShooting()) return;
    const Ray ray = camera->ScreenToRay(screenPoint);
    const float line = TargetGoal().GetObject().Position().x;
    const Vec3 inMouth = ray.origin + ray.direction * ((line - ray.origin.x) / ray.direction.x);
    if (TargetGoal().IsGoal(inMouth)) return Shoot(inMouth.z, kPowerForHeight.Evaluate(inMouth.y));
    if (ray.direction.y >= 0) return;
    const Vec3 onGrass = ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
    SetUpShot(glm::clamp(onGrass, glm::min(kNearest, kFurthest), glm::max(kNearest, kFurthest)));
}

// ---- Shots ----

void ShootingGallery::SetUpShot(Vec3 ballPosition) {
    StopRoutine(shotRoutine);
    shotRoutine = nullptr;
    isBallReturning = false;
    for (SoccerPlayer* player : {&Shooter(), &Goalkeeper()}) player->StopAll();
    Goalkeeper().Controller()->ResetPosition();
    if (IsPenalty()) return SetUpSetPiece(setPiece, SetPiecePositions::Penalty(FieldSide::Right), {});
    shooterPosition = ballPosition;
    const Vec3 offset = Flat(TargetGoal().GetObject().Position() - shooterPosition);
    const float yaw = Degrees(std::atan2(offset.x, offset.z));
    cameraTarget->SwitchToKickView(Core::CameraModeFreeKick, shooterPosition, yaw);
    PlaceFootballer(Shooter(), ballPosition, yaw);
    GiveBall(Shooter());
}

void ShootingGallery::Shoot(float targetZ, float power) {
    StartShotTracking(power);
    Shooter().ShootBall(Vec3(TargetGoal().GetObject().Position().x, 0, targetZ));
}

void ShootingGallery::StartShotTracking(float power) {
    shot = {};
    shot.distance = std::abs(TargetGoal().GetObject().Position().x - shooterPosition.x);
    shot.power = power;
    goalCount = outOfPlayCount = 0;
    wasBallPunched = false;
    Shooter().SetShotPower(power);
    shotRoutine = StartRoutine(TrackShot());
}

Routine ShootingGallery::TrackShot() {
    const BallController& ball = *BallController::Instance();
    for (float seconds = 0; ball.Owner() == &Shooter() && seconds < kLongestRunUp; seconds += DeltaTime())
        co_await NextFrame();
    PredictShot();
    for (float seconds = 0; seconds < kLongestFlight && CurrentShotResult() == ShotResult::None;
         seconds += DeltaTime()) {
        if (std::string save = GoalkeeperSaveAnimationName(); !save.empty()) shot.saveAnimationName = std::move(save);
        wasBallPunched |= ball.WasPunch();
        co_await NextFrame();
    }
    shot.result = CurrentShotResult();
    if (shot.result == ShotResult::None) shot.result = wasBallPunched ? ShotResult::Punched : ShotResult::Wide;
    if (shot.result == ShotResult::Wide && HasHitWoodwork()) shot.result = ShotResult::Post;
    shotRoutine = nullptr;
    ShotEnded.Raise(shot);
}

void ShootingGallery::PredictShot() {
    const Vec3 crossing = PredictGoalLineCrossing(TargetGoal());
    shot.goalLineCrossing = {crossing.z, crossing.y};
    shot.isOnTarget = IsInGoalMouth(TargetGoal(), crossing);
}

ShotResult ShootingGallery::CurrentShotResult() const {
    const BallController& ball = *BallController::Instance();
    if (goalCount > 0) return ShotResult::Goal;
    if (ball.Owner() == &Goalkeeper()) return ShotResult::Caught;
    if (outOfPlayCount > 0 || ball.HasOwner()) return wasBallPunched ? ShotResult::Punched : ShotResult::Wide;
    return ShotResult::None;
}

bool ShootingGallery::HasHitWoodwork() const {
    constexpr float kBall = 0.6f;
    const Vec2 beyond = glm::abs(shot.goalLineCrossing) - Vec2(TargetGoal().Width() / 2, TargetGoal().Height());
    const bool isPost = std::abs(beyond.x) < kBall && beyond.y < kBall;
    const bool isBar = std::abs(beyond.y) < kBall && beyond.x < kBall;
    return isPost || isBar;
}

std::string ShootingGallery::GoalkeeperSaveAnimationName() const {
    if (const auto* legacyKeeper = dynamic_cast<const Player::LegacyGoalkeeperController*>(Goalkeeper().Controller())) {
        return legacyKeeper->CurrentSave() ? legacyKeeper->CurrentSave()->state : "";
    }
    const Animator& body = *Goalkeeper().GetObject().Get<Animator>();
    const AnimatorStateSnapshot next = body.NextState();
    const std::string_view name = body.FindStateName(next.name ? next.name : body.CurrentState().name);
    const bool isSave = name.starts_with("Catch") || name.starts_with("Punch") || name.starts_with("Kick Save");
    return std::string(isSave ? name : "");
}

// ---- Penalties ----

void ShootingGallery::TogglePenalties() {
    StopRoutine(penaltyRoutine);
    penaltyRoutine = nullptr;
    setPiece =
        IsPenalty() ? SetPiece() : SetPiece{.kind = SetPiece::Penalty, .taker = &Shooter(), .isForHumanTeam = false};
    Goalkeeper().SetIsPlayerControlled(IsPenalty());
    controlledPlayer = IsPenalty() ? &Goalkeeper() : &Shooter();
    if (IsPenalty()) {
        penaltyRoutine = StartRoutine(TakePenalties());
    } else {
        SetUpShot(shooterPosition);
    }
}

Routine ShootingGallery::TakePenalties() {
    while (true) {
        SetUpShot(shooterPosition);
        co_await Seconds(kPause);
        StartShotTracking(0.7f);
        Shooter().ShootBall(0.7f);
        co_await Until([this] { return !IsShooting(); });
        co_await Seconds(kPause);
    }
}

void ShootingGallery::DiveLeft() { dynamic_cast<IBrankarController&>(*Goalkeeper().Controller()).JumpLeft(); }
void ShootingGallery::DiveRight() { dynamic_cast<IBrankarController&>(*Goalkeeper().Controller()).JumpRight(); }

}  // namespace Corvane::KeldarFootball
