// A mini-game in which the player dribbles through gates, which get narrower over time. Near a gate, the player can see
// where the next one will be.

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/minigames/Coin.h"
#include "game/training/minigames/MiniGame.h"

namespace Corvane::KeldarFootball {

namespace {

class ConesRunCareer final : public MiniGame {
public:
    static void Describe(Type<ConesRunCareer>& type) {
        type.Base<MiniGame>();
        type.Field("cameraTarget", &ConesRunCareer::cameraTarget).MarkOptional();
        type.Fields<&ConesRunCareer::zoneCheckpoint>();
        type.Field("gateTr", &ConesRunCareer::gate);
        type.Fields<&ConesRunCareer::kuzelLeft, &ConesRunCareer::kuzelRight, &ConesRunCareer::gateGhostTr,
                    &ConesRunCareer::ps, &ConesRunCareer::defaultSize>();
    }

    void Init(const PratciseDefinition& level) override {
        constexpr float kPace = 1.2f;
        MiniGame::Init(level);
        SoccerPlayer& runner = CreateRunner({.move = true});
        runner.Controller()->SetGlobalLocomotionSpeedMod(kPace);
        EnsureHasBall(runner);
        ShowGameInstructions({0, -440});
        FollowCamera().SwitchCameraMode(cameraTarget ? Core::CameraModeDefaultNoTiltNoFocus : Core::CameraModeDefault);
        if (cameraTarget) FollowCamera().SetTarget(cameraTarget);
        gateGhostTr->ForEach<Model>([this](Model& part) { ghostParts.push_back(&part); });
    }

    void Restart(bool isFirstAttempt) override {
        spawnedGates = 0;
        Runner().StopAll();
        PlaceAt(Runner(), zoneCheckpoint->GetObject());
        EnsureHasBall(Runner());
        PlaceFirstGate();
        Runner().Controller()->LookAt(gate->GetObject().Position());
        FollowCamera().ForceUpdate();
        zoneCheckpoint->GreenColors();
        ResetObjectives();
        ResetAndBeginAttempt(isFirstAttempt);
    }

    /// Updates the clock and gradually narrows the current gate. Both only start once the runner has passed the first
    /// gate.
    void Update() override {
        if (blockAll) return;
        constexpr float kShrinkRate = 0.1f;  // per second
        hasGateMoved = false;
        if (!Ball().HasOwner() && !Ball().IsMoving()) return Fail();
        if (spawnedGates > 0) {
            gateScale -= kShrinkRate * DeltaTime();
            UpdateGateSizes();
            UpdateClock();
        }
        if (!blockAll && gateScale <= 0) MissGate();
        ShowGhost();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || hasGateMoved || &other != &Ball().GetObject()) return;
        if (zone.intData == kOpen) PassGate();
        if (zone.intData == kCone) MissGate();
    }

    void UpdateProgressExit(PratciseCheckpoint& zone, Object& other) override {
        if (!blockAll && zone.intData == kBoundary && &other == &Runner().GetObject()) Fail();
    }

protected:
    void OnAttemptEnded(bool isSuccess) override {
        MiniGame::OnAttemptEnded(isSuccess);
        gate->GetObject().SetActive(false);
        gateGhostTr->SetActive(false);
        if (!isSuccess) zoneCheckpoint->RedColors();
    }

private:
    static constexpr int kOpen = 1, kCone = -1, kBoundary = -2;
    static constexpr float kFullScale = 1.25f;  // more than 1, so that a new gate keeps its full width for a moment

    SoccerPlayer& Runner() const { return *players[0]; }
    float RelativeWidth() const { return Clamp01(gateScale); }

    // ---- Value of gates ----

    void PassGate() {
        constexpr int kRequiredGates = 7;  // in a challenge ranked by attempts
        constexpr float kPoints = 100;
        const Object& passedGate = gate->GetObject();
        ps->GetObject().SetPositionAndRotation(passedGate.Position(), passedGate.Rotation());
        ps->shapeSize = {2 * defaultSize * RelativeWidth(), 0, 0.5f};
        ps->Play();
        AddPoints(passedGate.Position(), int(std::lrint(RelativeWidth() * kPoints)));
        ++spawnedGates;
        if (IsTimeChallenge() || IsScoreChallenge()) {
            Success(!IsLastGate());
        } else if (objectives >= kRequiredGates) {
            Success();
        }
        if (!blockAll) PlaceNextGate();
    }
    /// Called when the gate has closed completely, or when the ball has touched one of the gate's cones.
    void MissGate() {
        if (!IsTimeChallenge() && !IsScoreChallenge()) return Fail();
        ++spawnedGates;
        ShowMiss(gate->GetObject().Position());
        if (IsScoreChallenge()) Success(!IsLastGate());
        if (!blockAll) PlaceNextGate();
    }
    /// Whether the player has passed or missed the last gate of a score challenge.
    bool IsLastGate() const { return IsScoreChallenge() && spawnedGates >= TotalObjectiveCount(); }

    // ---- Placement of gates ----

    void PlaceFirstGate() {
        constexpr float kFromRunner = 10, kToNext = 15;
        const Vec3 runner = Flat(Runner().Position());
        PlaceGate(FindPosition(runner, kFromRunner), runner);
        PlaceGhost(kToNext);
    }
    void PlaceNextGate() {
        constexpr float kToNext = 12;
        const Vec3 last = gate->GetObject().Position();
        PlaceGate(gateGhostTr->Position(), last);
        PlaceGhost(kToNext);
    }
    Vec3 FindPosition(Vec3 neighbour, float distance) const {
        constexpr Vec3 kHalfSize{15, 0, 15};
        const Vec3 center = Flat(zoneCheckpoint->GetObject().Position());
        const Neighbour neighbours[] = {{neighbour, distance}};
        return FindFreePosition(GetWorld().random, center - kHalfSize, center + kHalfSize, neighbours);
    }
    void PlaceGate(Vec3 position, Vec3 lookAt) {
        gate->GetObject().SetPositionAndRotation(position, LookRotation(lookAt - position));
        gate->GetObject().SetActive(true);
        gate->SetAlpha({.fill = 0.8f});
        gate->WhiteColors();
        gateScale = kFullScale;
        hasGateMoved = true;
        UpdateGateSizes();
    }
    void PlaceGhost(float distance) {
        const Vec3 gatePosition = gate->GetObject().Position(), position = FindPosition(gatePosition, distance);
        gateGhostTr->SetPositionAndRotation(position, LookRotation(gatePosition - position));
        gateGhostTr->SetActive(true);
        ShowGhost();
    }

    void UpdateGateSizes() {
        constexpr float kHeight = 20, kDepth = 0.5f, kBesideCone = 0.5f;
        const float halfWidth = RelativeWidth() * defaultSize;
        gate->SetSize({2 * std::max(halfWidth - kBesideCone, 0.0f), kHeight, kDepth});
        kuzelLeft->SetLocalPosition({-halfWidth, 0, 0});
        kuzelRight->SetLocalPosition({halfWidth, 0, 0});
    }
    /// Shows a preview of the next gate, which fades in as the runner approaches the current gate.
    void ShowGhost() {
        constexpr float kFadeRate = 0.05f;  // per unit
        const bool hasNext = !IsScoreChallenge() || spawnedGates < TotalObjectiveCount() - 1;
        const float distance = glm::distance(Flat(Runner().Position()), Flat(gate->GetObject().Position()));
        const float alpha = hasNext ? 1 - Clamp01(kFadeRate * distance) : 0;
        for (Model* part : ghostParts) part->tint = Color(1, 1, 1, alpha);
    }

    Ref<Object> cameraTarget, kuzelLeft, kuzelRight, gateGhostTr;
    Ref<PratciseCheckpoint> zoneCheckpoint, gate;
    Ref<Emitter> ps;
    std::vector<Ref<Model>> ghostParts;
    float defaultSize = 7;  // half the width of a full gate
    float gateScale = kFullScale;
    int spawnedGates = 0;       // passed or missed in this attempt
    bool hasGateMoved = false;  // the gate has moved in this frame, so contacts of the ball don't count
};

const ComponentRegistration<ConesRunCareer> kConesRunCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
