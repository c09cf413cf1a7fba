#include "game/debug/pitches/ShootingGallery.h"

#include "engine/animation/Animator.h"
#include "engine/device/Input.h"
#include "engine/ui/Pointer.h"
#include "game/debug/pitches/Crossing.h"
#include "game/legacy/control/LegacyGoalkeeper.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ShootingGallery> kShootingGallery;
constexpr float kLongestRunUp = 3, kLongestFlight = 4, kPause = 1.2f;
}  // namespace

void ShootingGallery::Describe(Type<ShootingGallery>& type) {
    type.Base<PracticePitch>();
    type.Action("TogglePenalties", &ShootingGallery::TogglePenalties);
    type.Action("DiveLeft", &ShootingGallery::DiveLeft);
    type.Action("DiveRight", &ShootingGallery::DiveRight);
}

void ShootingGallery::OnStart() {
    ChooseKeeper();
    PracticePitch::OnStart();
    SetUp(spot);
}

void ShootingGallery::ChooseKeeper() {
    const std::string& detail = GetObject().GetScene()->detail;
    const std::string generation = detail.substr(0, detail.find('/'));
    if (generation == "second" || generation == "first") Replace(awayPlayers[0], "legacy/goalkeeper_" + generation);
}

Branka& ShootingGallery::Mouth() const { return *away->branka; }

// ---- Input ----

void ShootingGallery::Update() {
    if (!IsPenalty() && !WouldBeTackled()) Keeper().Tick(Delta());
    if (!GetWorld().hasWindow) return;
    const Input& input = GetWorld().Use<Input>();
    if (input.WentDown(Key::P)) TogglePenalties();
    for (const Touch& touch : input.Touches()) {
        const bool isFree = !GetWorld().Use<Pointers>().BeganOverControl(touch.finger);
        if (touch.phase == TouchPhase::Began && isFree) Touched(touch.position);
    }
    if (IsPenalty()) {
        if (input.WentDown(Key::Left) || input.ButtonWentDown("Pass")) DiveLeft();
        if (input.WentDown(Key::Right) || input.ButtonWentDown("Shoot")) DiveRight();
        return;
    }
    if (isComingBack && Shooter().HasBall()) SetUp(spot);
    pause = IsShooting() || Shooter().HasBall() ? 0 : pause + Delta();
    if (pause > kPause) GoOn();
}

/// True if the goalkeeper would come out to the shooter, who waits close to the goal.
bool ShootingGallery::WouldBeTackled() const {
    constexpr float kComesOut = 22;
    return GetWorld().hasWindow && !IsShooting() && Shooter().HasBall() &&
           glm::distance(Shooter().Position(), Keeper().Controller()->BasePosition()) < kComesOut;
}

/// If the goalkeeper holds the ball, he returns it. Otherwise the shooter just gets it back.
void ShootingGallery::GoOn() {
    constexpr float kRollingTime = 4, kFar = 45;
    if (!Keeper().HasBall()) {
        if (!isComingBack || pause > kRollingTime) SetUp(spot);
    } else if (!Keeper().IsLocked() && Keeper().Controller()->IsReady()) {
        isComingBack = true;
        if (glm::distance(Shooter().Position(), Keeper().Position()) > kFar) {
            Keeper().ShootBall(Shooter().Position(), false);
        } else {
            Keeper().PassBall(&Shooter());
        }
    }
}

void ShootingGallery::Touched(Vec2 point) {
    if (IsPenalty()) return point.x < GetWorld().Use<Screen>().size.x / 2 ? DiveLeft() : DiveRight();
    static const Curve kPowerForHeight = Curve::Linear({{0.5f, 0.3f}, {1, 0.45f}, {2, 0.6f}, {3.6f, 0.75f}, {5, 0.9f}});
    constexpr Vec3 kNearest{92, 0, 45}, kFurthest{40, 0, -45};
    const Camera* camera = Camera::Main(GetWorld());
    if (!camera || IsShooting()) return;
    const Ray ray = camera->ScreenToRay(point);
    const float line = Mouth().GetObject().Position().x;
    const Vec3 inMouth = ray.origin + ray.direction * ((line - ray.origin.x) / ray.direction.x);
    if (Mouth().IsGoal(inMouth)) return Shoot(inMouth.z, kPowerForHeight.At(inMouth.y));
    if (ray.direction.y >= 0) return;
    const Vec3 onGrass = ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
    SetUp(glm::clamp(onGrass, glm::min(kNearest, kFurthest), glm::max(kNearest, kFurthest)));
}

// ---- Shots ----

void ShootingGallery::SetUp(Vec3 where) {
    StopRoutine(running);
    running = nullptr;
    isComingBack = false;
    for (SoccerPlayer* player : {&Shooter(), &Keeper()}) player->StopAll();
    Keeper().Controller()->ResetPosition();
    if (IsPenalty()) return StageKick(setPiece, KickPlace::Penalty(FieldSide::Right), {});
    spot = where;
    const Vec3 offset = Flat(Mouth().GetObject().Position() - spot);
    const float yaw = Degrees(std::atan2(offset.x, offset.z));
    eye->LookAlongKick(Core::CameraModeFreeKick, spot, yaw);
    Place(Shooter(), where, yaw);
    GiveBall(Shooter());
}

void ShootingGallery::Shoot(float z, float power) {
    Begin(power);
    Shooter().ShootBall(Vec3(Mouth().GetObject().Position().x, 0, z));
}

void ShootingGallery::Begin(float power) {
    shot = {};
    shot.distance = std::abs(Mouth().GetObject().Position().x - spot.x);
    shot.power = power;
    goals = outs = 0;
    wasPunched = false;
    Shooter().SetShotPower(power);
    running = StartRoutine(Watch());
}

Routine ShootingGallery::Watch() {
    const BallController& ball = *BallController::Instance();
    for (float seconds = 0; ball.Owner() == &Shooter() && seconds < kLongestRunUp; seconds += Delta())
        co_await NextFrame();
    Predict();
    for (float seconds = 0; seconds < kLongestFlight && Result() == ShotResult::None; seconds += Delta()) {
        if (std::string save = SaveName(); !save.empty()) shot.save = std::move(save);
        wasPunched |= ball.WasPunch();
        co_await NextFrame();
    }
    shot.result = Result();
    if (shot.result == ShotResult::None) shot.result = wasPunched ? ShotResult::Punched : ShotResult::Wide;
    if (shot.result == ShotResult::Wide && TouchesFrame()) shot.result = ShotResult::Post;
    running = nullptr;
    Ended.Raise(shot);
}

void ShootingGallery::Predict() {
    const Vec3 crossing = CrossingOf(Mouth());
    shot.crossing = {crossing.z, crossing.y};
    shot.isOnTarget = IsInMouth(Mouth(), crossing);
}

ShotResult ShootingGallery::Result() const {
    const BallController& ball = *BallController::Instance();
    if (goals > 0) return ShotResult::Goal;
    if (ball.Owner() == &Keeper()) return ShotResult::Caught;
    if (outs > 0 || ball.HasOwner()) return wasPunched ? ShotResult::Punched : ShotResult::Wide;
    return ShotResult::None;
}

bool ShootingGallery::TouchesFrame() const {
    constexpr float kBall = 0.6f;
    const Vec2 beyond = glm::abs(shot.crossing) - Vec2(Mouth().Width() / 2, Mouth().Height());
    const bool isPost = std::abs(beyond.x) < kBall && beyond.y < kBall;
    const bool isBar = std::abs(beyond.y) < kBall && beyond.x < kBall;
    return isPost || isBar;
}

std::string ShootingGallery::SaveName() const {
    if (const auto* elder = dynamic_cast<const Player::LegacyGoalkeeper*>(Keeper().Controller())) {
        return elder->CurrentSave() ? elder->CurrentSave()->state : "";
    }
    const Animator& body = *Keeper().GetObject().Get<Animator>();
    const AnimatorState next = body.Next();
    const std::string_view name = body.NameOf(next.name ? next.name : body.Current().name);
    const bool isSave = name.starts_with("Catch") || name.starts_with("Punch") || name.starts_with("Kick Save");
    return std::string(isSave ? name : "");
}

// ---- Penalties ----

void ShootingGallery::TogglePenalties() {
    StopRoutine(penalties);
    penalties = nullptr;
    setPiece =
        IsPenalty() ? SetPiece() : SetPiece{.kind = SetPiece::Penalty, .taker = &Shooter(), .isForHumanTeam = false};
    Keeper().SetIsPlayerControlled(IsPenalty());
    controlledPlayer = IsPenalty() ? &Keeper() : &Shooter();
    if (IsPenalty()) {
        penalties = StartRoutine(TakePenalties());
    } else {
        SetUp(spot);
    }
}

Routine ShootingGallery::TakePenalties() {
    while (true) {
        SetUp(spot);
        co_await Seconds(kPause);
        Begin(0.7f);
        Shooter().ShootBall(0.7f);
        co_await Until([this] { return !IsShooting(); });
        co_await Seconds(kPause);
    }
}

void ShootingGallery::DiveLeft() { dynamic_cast<IBrankarController&>(*Keeper().Controller()).JumpLeft(); }
void ShootingGallery::DiveRight() { dynamic_cast<IBrankarController&>(*Keeper().Controller()).JumpRight(); }

}  // namespace Corvane::KeldarFootball
