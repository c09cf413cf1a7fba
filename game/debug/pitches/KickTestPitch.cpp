#include "game/debug/pitches/KickTestPitch.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/draw/Effects.h"
#include "engine/ui/Widgets.h"
#include "game/debug/pitches/TrajectorySamples.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<KickTestPitch> kKickTestPitch;

struct Spot {
    Vec3 position;
    float yaw;
};
constexpr Spot kSpots[] = {
    {{76, 0, 0}, 90}, {{66, 0, -17}, 72}, {{0, 0, 0}, 90}, {{99, 0, -59}, 337.5f}, {{45, 0, -60}, 0}};

constexpr float kMaxElevation = 45;

}  // namespace

constexpr KickPreset KickTestPitch::kKickPresets[] = {{KickType::Pass, "pass", "Pass", Core::BallZeroY},
                                                      {KickType::Shot, "shot", "Shoot", Core::BallZeroY},
                                                      {KickType::ThrowIn, "throw", "Special", Core::ThrowinBallY}};

void KickTestPitch::Describe(Type<KickTestPitch>& type) {
    type.SetLateUpdateOrder(LateUpdateOrder::kAfterCamera);
    type.Fields<&KickTestPitch::camera, &KickTestPitch::buttons, &KickTestPitch::aimArea, &KickTestPitch::aimLine,
                &KickTestPitch::predictedPath, &KickTestPitch::flownPath, &KickTestPitch::settingsText,
                &KickTestPitch::flightText, &KickTestPitch::verdictText, &KickTestPitch::powerBar>();
    type.Action("MoveToNextSpot", &KickTestPitch::MoveToNextSpot);
}

void KickTestPitch::OnStart() {
    aimArea->dragMoved.Subscribe<&KickTestPitch::OnAimDragged>(this);
    StartRoutine(SetUpScene());
}

void KickTestPitch::OnDisable() {
    if (aimArea) aimArea->dragMoved.Unsubscribe(this);
}

Routine KickTestPitch::SetUpScene() {
    World& world = GetWorld();
    constexpr std::string_view kDefaultStadium = "stadium_kingdom";
    const std::string& detail = GetObject().GetScene()->options;
    const bool isFirst = detail == "first";
    usesSampledPasses = detail == "samples";
    const std::string wanted = isFirst || usesSampledPasses ? "" : detail;
    auto load = world.scenes.Load(wanted.empty() ? kDefaultStadium : wanted, SceneLoadMode::Additive);
    co_await load;
    if (!Stadium::Instance()) {
        RejectScene(world, "there is no stadium \"" + wanted + "\"");
        load = world.scenes.Load(kDefaultStadium, SceneLoadMode::Additive);
        co_await load;
    }
    ball = world.Spawn(isFirst ? "legacy/ball" : "pitch/ball")->Get<BallController>();
    spotIndex = std::size(kSpots) - 1;
    MoveToNextSpot();
    cameraFocus = kick.ballPosition;
    if (world.hasWindow) co_return;
    world.GetService<DefaultRunTime>().seconds = 0;
    co_await (usesSampledPasses ? RunSampledPassSeries() : RunKickSeries());
    world.Quit();
}

// ---- Aiming ----

void KickTestPitch::MoveToNextSpot() {
    spotIndex = (spotIndex + 1) % std::size(kSpots);
    kick.ballPosition = kSpots[spotIndex].position;
    kick.yaw = kSpots[spotIndex].yaw;
    PlaceBall();
}

void KickTestPitch::PlaceBall() {
    if (!ball) return;
    ball->Stop();
    ball->PlaceOnGround(kick.ballPosition);
    isBallFlying = false;
}

void KickTestPitch::UpdateAim() {
    constexpr float kTurnSpeed = 50, kElevationSpeed = 20;  // degrees per second
    const auto& input = GetWorld().GetService<Input>();
    kick.yaw = WrapAngle(kick.yaw + input.Axis("Horizontal") * kTurnSpeed * DeltaTime());
    kick.elevation =
        std::clamp(kick.elevation + input.Axis("Vertical") * kElevationSpeed * DeltaTime(), 0.0f, kMaxElevation);
    if (input.WasButtonPressed("Slide")) MoveToNextSpot();
}

void KickTestPitch::OnAimDragged(const PointerEvent& event) {
    constexpr float kAcross = 90, kUpwards = 60;  // in degrees, for a drag across the whole screen
    if (isBallFlying) return;
    const Vec2 fraction = event.delta / GetWorld().GetService<Screen>().size;
    kick.yaw = WrapAngle(kick.yaw + fraction.x * kAcross);
    kick.elevation = std::clamp(kick.elevation + fraction.y * kUpwards, 0.0f, kMaxElevation);
}

bool KickTestPitch::IsKickButtonHeld(size_t presetIndex) const {
    return GetWorld().GetService<Input>().IsButtonDown(kKickPresets[presetIndex].buttonName) ||
           buttons[presetIndex]->IsPressed();
}

/// Increases the power of a kick while its button is held, and kicks the ball when the button is released.
void KickTestPitch::UpdatePower() {
    constexpr float kSecondsToFull = 1.5f;
    if (chargedPresetIndex) {
        if (!IsKickButtonHeld(*chargedPresetIndex)) return KickBall();
        kick.power = std::min(kick.power + DeltaTime() / kSecondsToFull, 1.0f);
        return;
    }
    for (size_t kind = 0; kind < std::size(kKickPresets); ++kind) {
        if (!IsKickButtonHeld(kind)) continue;
        if (isBallFlying) PlaceBall();
        chargedPresetIndex = kind;
        kick.preset = &kKickPresets[kind];
        kick.power = 0;
        return;
    }
}

// ---- The kick ----

void KickTestPitch::KickBall() {
    chargedPresetIndex.reset();
    outcome = {};
    ball->Stop();
    ball->PlaceAt({kick.ballPosition.x, kick.preset->startHeight, kick.ballPosition.z});
    if (kick.preset->type == KickType::Shot) {
        ball->AngleShoot(kick.elevation, kick.power, kick.Direction());
    } else {
        ball->AnglePass(kick.elevation, kick.power, kick.Direction(), kick.preset->type == KickType::ThrowIn);
    }
    isBallFlying = true;
    kickEndTime = 0;
    flownPath->points.clear();
    DrawPrediction();
}

/// Draws the ball's predicted path, and displays where and when it is expected to end.
void KickTestPitch::DrawPrediction() {
    predictedPath->points.clear();
    predictionText.clear();
    const Vec3 velocity = ball->Movement()->Velocity();
    const bool usesTable = usesSampledPasses && kick.preset->type == KickType::Pass;
    for (const FieldSide side : {FieldSide::Left, FieldSide::Right}) {
        Branka& goal = *Stadium::Instance()->GetBranka(side);
        if (glm::dot(velocity, goal.Forward()) >= 0) continue;
        const Branka::Prediction prediction =
            usesTable ? goal.PredictTrajectoryByData(ball->Position(), velocity, kick.elevation, kick.power)
                      : goal.PredictTrajectory(ball->Position(), velocity, kick.preset->type);
        predictionText = Format("Predicted: {0} after {1:0.0} s",
                                prediction.isGoal     ? "between the posts"
                                : prediction.cezBranu ? "behind the line"
                                                      : "at rest",
                                prediction.time);
        if (!usesTable) DrawPredictedPathTo(goal);
    }
    if (usesTable) DrawSampledPath();
}

/// Draws the ball's predicted path towards `goal`. Recalculates the whole path, because the goal only stores the end of
/// long paths.
void KickTestPitch::DrawPredictedPathTo(const Branka& goal) {
    BallTrajectory(ball->Movement()->DefaultPhysicsProperties(), kick.preset->type)
        .KdeSkonci(
            ball->Position(), ball->Movement()->Velocity(),
            [this](const BallTrajectoryPoint& point) { predictedPath->points.push_back(point.position); },
            [&](Vec3 next) { return goal.IsGoalX(next); });
}

void KickTestPitch::DrawSampledPath() {
    predictedPath->points =
        TrajectorySamples(*ball, kick.elevation, kick.power).Path(ball->Position(), kick.Direction());
}

void KickTestPitch::UpdateBallFlags(bool isGoal, bool isBehindGoal, bool isOut) {
    if (!isBallFlying || !outcome.exitEvent.empty()) return;
    outcome.exitEvent = isGoal ? "goal" : isBehindGoal ? "behind" : isOut ? "out" : "";
}

void KickTestPitch::FixedUpdate() {
    constexpr float kInAir = Core::BallZeroY + 1e-3f;
    if (!isBallFlying || !ball->IsMoving()) return;
    const Vec3 position = ball->Position();
    outcome.flightTime += GetWorld().clock.fixedDeltaTime;
    if (outcome.bounceTime > 0) return;
    if (position.y < kInAir && outcome.peakHeight > kInAir) {
        outcome.bounceTime = outcome.flightTime;
        outcome.bounceDistance = glm::distance(Flat(position), Flat(kick.ballPosition));
    }
    outcome.peakHeight = std::max(outcome.peakHeight, position.y);
}

/// True if the ball has stopped, or has been moving for more than 40 s.
bool KickTestPitch::IsKickOver() const {
    constexpr float kTimeout = 40;
    return !ball->IsMoving() || outcome.flightTime > kTimeout;
}

void KickTestPitch::Update() {
    constexpr double kTimeToRead = 2.5;
    if (!ball || !GetWorld().hasWindow) return;
    if (!isBallFlying) UpdateAim();
    UpdatePower();
    const double now = GetWorld().clock.Time();
    if (isBallFlying && kickEndTime == 0 && (IsKickOver() || !outcome.exitEvent.empty())) kickEndTime = now;
    if (isBallFlying && kickEndTime > 0 && now > kickEndTime + kTimeToRead) PlaceBall();
}

// ---- Display ----

void KickTestPitch::LateUpdate() {
    if (!ball) return;
    if (isBallFlying && ball->IsMoving()) flownPath->points.push_back(ball->CameraAnchorPosition());
    DrawAimLine();
    UpdateTexts();
    UpdateCamera();
}

void KickTestPitch::DrawAimLine() const {
    aimLine->SetEnabled(!isBallFlying);
    const float rise = Radians(kick.elevation);
    const Vec3 direction = kick.Direction() * std::cos(rise) + kUp * std::sin(rise);
    const Vec3 start = ball->Position();
    aimLine->points = {start + direction, start + direction * (chargedPresetIndex ? 4 + 6 * kick.power : 5)};
}

void KickTestPitch::UpdateTexts() const {
    constexpr std::pair<std::string_view, std::string_view> kVerdicts[] = {
        {"goal", "Goal"}, {"behind", "Behind"}, {"out", "Out"}};
    settingsText->SetContent(Format("Elevation {0:0}°    Power {1:0} %", kick.elevation, kick.power * 100));
    powerBar->visibleFraction = kick.power;
    std::string_view message;
    for (const auto& [event, text] : kVerdicts) {
        if (isBallFlying && outcome.exitEvent == event) message = text;
    }
    verdictText->SetContent(message);
    if (!kick.preset || chargedPresetIndex) return;
    std::string now = outcome.bounceTime > 0 ? Format("First bounce: {0:0.0} away after {1:0.0} s, {2:0.0} high\n",
                                                      outcome.bounceDistance, outcome.bounceTime, outcome.peakHeight)
                                             : "";
    now += Format("Now: {0:0.0} away after {1:0.0} s\n", glm::distance(Flat(ball->Position()), Flat(kick.ballPosition)),
                  outcome.flightTime);
    if (isBallFlying) flightText->SetContent(now + predictionText);
}

/// Moves the camera behind the ball, but not beyond the edges of the pitch.
void KickTestPitch::UpdateCamera() {
    constexpr float kBehind = 17, kAside = 7, kAbove = 6.5f, kEase = 4;
    constexpr Vec3 kFurthest{100, 20, 60};
    const Vec3 target = glm::clamp(ball->CameraAnchorPosition(), -kFurthest, kFurthest);
    cameraFocus = Lerp(cameraFocus, target, kEase * GetWorld().clock.RealDeltaTime());
    const Vec3 eye = cameraFocus * Vec3(1, 0.6f, 1) - kick.Direction() * kBehind + kUp * kAbove +
                     DirectionFromYaw(kick.yaw + 90) * kAside;
    camera->SetPositionAndRotation(eye, LookRotation(cameraFocus + kick.Direction() * 8.0f + kUp * 1.5f - eye));
}

}  // namespace Corvane::KeldarFootball
