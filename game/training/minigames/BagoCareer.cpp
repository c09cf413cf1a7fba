// A mini-game in which footballers stand in a ring and pass through a gate in its centre. After each pass the gate
// turns, and it is only open from the front.

#include "engine/animation/Curve.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/minigames/MiniGame.h"

namespace Corvane::KeldarFootball {

namespace {

class BagoCareer final : public MiniGame {
public:
    static void Describe(Type<BagoCareer>& type) {
        type.Base<MiniGame>();
        type.Fields<&BagoCareer::cameraTarget, &BagoCareer::zoneCheckpoint, &BagoCareer::positions>();
        type.Field("gateTr", &BagoCareer::gate);
        type.Fields<&BagoCareer::badCheckpoints, &BagoCareer::blocker>();
        type.Field("aimLine", &BagoCareer::aimLine).MarkOptional();
        type.Fields<&BagoCareer::aimLineCurve, &BagoCareer::fov, &BagoCareer::rayRange, &BagoCareer::distanceCheck>();
    }

    void Init(const PratciseDefinition& level) override {
        constexpr float kTurnSpeed = 0.5f, kMostPower = 0.75f;
        MiniGame::Init(level);
        const bool isSwipe = Controls().IsSwipe();
        players = CreatePlayers(positions.size(), {.pass = true, .move = !isSwipe});
        for (const SoccerPlayer* footballer : players) {
            footballer->Controller()->LockMovement(true);
            footballer->Controller()->SetLockedTurnSpeed(kTurnSpeed);
        }
        Controls().LockJoystick(false);
        Controls().Joystick()->useDelayedPointerUp = false;
        Controls().SetShootMaxPower(kMostPower);
        ShowGameInstructions({0, -200});
        FollowCamera().SwitchCameraMode(Core::CameraModeDefaultNoTiltNoFocus);
        FollowCamera().SetTarget(cameraTarget);
        FollowCamera().ForceUpdate();
    }

    void Restart(bool isFirstAttempt) override {
        spawnedGates = 0;
        gateRotIdx = -1;
        for (size_t i = 0; i < players.size(); ++i) {
            players[i]->StopAll();
            PlaceAt(*players[i], *positions[i]);
        }
        const bool isBallFree =
            std::ranges::none_of(players, [](const SoccerPlayer* footballer) { return footballer->HasBall(); });
        if (isBallFree) players[size_t(GetWorld().random.Range(0, int(players.size())))]->GiveBall(&Ball());
        RotateGate();
        zoneCheckpoint->GreenColors();
        ResetObjectives();
        ResetAndBeginAttempt(isFirstAttempt);
    }

    void Update() override {
        if (blockAll) return;
        if (!Ball().HasOwner() && !Ball().IsMoving()) FetchBall();
        UpdateClock();
        if (blockAll) return;
        const SoccerPlayer* owner = dynamic_cast<SoccerPlayer*>(Ball().Owner());
        if (owner && gateState != GateState::Waiting) HandlePass();
        UpdateBlocker(owner);
        DrawAim(owner);
        KeepInPlace();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || gateState != GateState::Waiting || &other != &Ball().GetObject()) return;
        if (&zone == gate) {
            gateState = GateState::Passed;
            gate->GreenColors();
            blocker->GetObject().SetActive(false);
        } else if (zone.intData == kBad) {
            MissGate();
        }
    }

    /// Fails the attempt if the ball or a footballer leaves the playing area.
    void UpdateProgressExit(PratciseCheckpoint& zone, Object&) override {
        if (!blockAll && zone.intData == kBoundary) Fail();
    }

    void UpdateOnOwnerChanged(Object& owner) override {
        if (!Controls().IsSwipe()) return;
        for (const SoccerPlayer* footballer : players)
            footballer->Controller()->LockMovement(&footballer->GetObject() != &owner);
    }

protected:
    void OnAttemptEnded(bool isSuccess) override {
        if (aimLine) aimLine->Show(false);
        gate->GetObject().SetActive(false);
        if (!isSuccess) zoneCheckpoint->RedColors();
    }

private:
    static constexpr int kBad = -1, kBoundary = -2;
    /// The state of the current gate: the ball hasn't reached it yet, has passed through it, or has missed it.
    enum class GateState { Waiting, Passed, Missed };

    // ---- Gate ----

    /// Turns the gate towards a different footballer.
    void RotateGate() {
        constexpr float kHalfTurn = 180;
        const int previousIndex = gateRotIdx;
        while (gateRotIdx == previousIndex) gateRotIdx = GetWorld().random.Range(0, int(positions.size()));
        gate->GetObject().SetLocalRotation(YawRotation(positions[size_t(gateRotIdx)]->Heading() + kHalfTurn));
        gate->GetObject().SetActive(true);
        gate->SetAlpha({.fill = 0.8f});
        gate->WhiteColors();
        blocker->GetObject().SetActive(true);
        for (PratciseCheckpoint* zone : badCheckpoints) zone->RedColors();
        gateState = GateState::Waiting;
    }

    void MissGate() {
        gateState = GateState::Missed;
        gate->RedColors();
        if (IsTimeChallenge()) return AudioManager::Play(SoundType::PratciseCheckpointFail);
        if (!IsScoreChallenge()) return Fail();
        ++spawnedGates;
        ShowMiss(gate->GetObject().Position());
        Success(!IsLastGate());
    }

    void HandlePass() {
        constexpr int kRequiredPasses = 10;  // in a challenge ranked by attempts
        if (gateState == GateState::Passed) {
            ++spawnedGates;
            AddPoints(gate->GetObject().Position());
            if (IsTimeChallenge() || IsScoreChallenge()) {
                Success(!IsLastGate());
            } else if (objectives >= kRequiredPasses) {
                Success();
            }
        }
        if (!blockAll) RotateGate();
    }
    /// Whether the player has passed or missed the last gate of a score challenge.
    bool IsLastGate() const { return IsScoreChallenge() && spawnedGates >= TotalObjectiveCount(); }

    /// Opens the gate while the footballer with the ball is in front of it, and blocks it otherwise.
    void UpdateBlocker(const SoccerPlayer* owner) {
        if (!owner || gateState != GateState::Waiting) return;
        const Vec3 offset = Flat(owner->Position() - gate->GetObject().Position());
        const bool isInFront =
            AngleBetween(gate->GetObject().Forward(), offset) < fov && glm::length(offset) < rayRange;
        blocker->GetObject().SetActive(!isInFront);
        isInFront ? gate->ShowAsNext() : gate->RedColors();
    }

    // ---- Footballers ----

    void FetchBall() {
        const Vec3 ball = Flat(Ball().Position());
        for (SoccerPlayer* footballer : players) {
            if (glm::distance(Flat(footballer->Position()), ball) <= distanceCheck)
                return footballer->GiveBall(&Ball());
        }
        Fail();
    }
    /// Keeps the footballers at their positions. With button controls, they can still turn.
    void KeepInPlace() const {
        for (size_t i = 0; i < players.size(); ++i) {
            players[i]->PlaceOnGround(positions[i]->Position());
            if (Controls().IsSwipe() && !players[i]->IsLocked()) players[i]->SetAngle(positions[i]->Heading());
        }
    }
    /// Draws the aim line in the direction of the pass. It is shorter for passes to the side, because the teammates
    /// there are closer.
    void DrawAim(const SoccerPlayer* owner) {
        constexpr float kLength = 49, kQuarterTurn = 90;
        if (!aimLine || Controls().IsSwipe()) return;
        aimLine->Show(owner);
        if (!owner) return;
        const size_t index = size_t(owner->PlayerNumber() - 1);
        const float sideways = std::abs(DeltaAngle(positions[index]->Heading(), Yaw(owner->Forward()))) / kQuarterTurn;
        const float length = kLength * (1 - Clamp01(aimLineCurve.Evaluate(std::min(sideways, 1.0f))));
        aimLine->Setup(Ball().GetObject(), Ball().Position() + owner->Forward() * length);
    }

    Ref<Object> cameraTarget;
    std::vector<Ref<Object>> positions;  // in a ring around the gate, each facing it
    Ref<PratciseCheckpoint> zoneCheckpoint, gate, blocker;
    std::vector<Ref<PratciseCheckpoint>> badCheckpoints;  // passes must not touch them
    Ref<TackleLine> aimLine;
    Curve aimLineCurve;
    float fov = 45, rayRange = 30, distanceCheck = 7;
    int spawnedGates = 0;
    int gateRotIdx = -1;  // index of the footballer that the gate faces
    GateState gateState = GateState::Waiting;
};

const ComponentRegistration<BagoCareer> kBagoCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
