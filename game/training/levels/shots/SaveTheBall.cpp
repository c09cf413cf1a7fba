// A level in which the ball is passed along a chain of footballers, past moving and rotating dummies. Once the second
// footballer has the ball, a wall approaches from behind.

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/MovingRows.h"

namespace Corvane::KeldarFootball {

namespace {

class SaveTheBall final : public PratciseWithEmotions {
public:
    static void Describe(Type<SaveTheBall>& type) {
        type.Base<PratciseWithEmotions>();
        type.Fields<&SaveTheBall::positions, &SaveTheBall::wall, &SaveTheBall::train, &SaveTheBall::rotatingColliders,
                    &SaveTheBall::finishCheckpoint, &SaveTheBall::cameraFocus>();
        type.Field("aimLine", &SaveTheBall::aimLine).MarkOptional();
        type.Field("playerHighlight", &SaveTheBall::playerHighlight).MarkOptional();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        players = CreatePlayers(positions.size(), {.pass = true});
        for (const SoccerPlayer* footballer : players) footballer->Controller()->LockMovement(true);
        ShowBubble(Instructions());
        FollowCamera().SwitchCameraMode(Core::CameraModeDefaultNoTiltNoFocus);
        FollowCamera().SetTarget(cameraFocus);
    }

    void Restart(bool isFirstAttempt) override {
        if (isFirstAttempt) WaitForFirstTap();
        for (size_t i = 0; i < players.size(); ++i) {
            SoccerPlayer& footballer = *players[i];
            footballer.StopAll();
            footballer.PlaceOnGround(positions[i]->Position());
            footballer.SetAngle(Yaw(positions[i > 0 ? i - 1 : 1]->Position() - positions[i]->Position()));
        }
        EnsureHasBall(*players[0]);
        OnBallReceived(0);
        ShowPassButton(true);
        ResetObjects();
        FollowCamera().ForceUpdate();
        if (!isFirstAttempt) Play();
    }

    void UpdateOnOwnerChanged(Object& owner) override {
        const auto receiver = std::ranges::find_if(
            players, [&](const SoccerPlayer* footballer) { return &footballer->GetObject() == &owner; });
        if (blockAll || receiver == players.end()) return;
        OnBallReceived(size_t(receiver - players.begin()));
        if (!nextPlayer) Success();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || zone.intData != kObstacle || &other != &Ball().GetObject()) return;
        HighlightHitDummy(zone, Ball().Position());
        Fail();
    }

    void Update() override {
        if (blockAll) return;
        const BallOwner* owner = Ball().Owner();
        if (!owner && nextPlayer && !CanBallReach(nextPlayer->Position())) return Fail();
        DrawAim(owner);
        MoveRows(train, kTrainSpacing * float(train.size() / 2), DeltaTime());
        for (Object* pivot : rotatingColliders) RotateRows(*pivot, DeltaTime());
        if (wallMoving) wall->GetObject().SetPosition(wall->GetObject().Position() + kWallSpeed * DeltaTime());
        if (owner) TurnToNext();
        if (!Controls().IsSwipe()) ShowPassButton(owner && IsFacingNext());
    }

private:
    static constexpr int kObstacle = 1, kArmLength = 3;
    static constexpr float kTrainSpacing = 16, kHighlightHeight = 0.05f;
    static constexpr Vec3 kWallSpeed{5, 0, 0};

    /// Called when a footballer gets the ball. Selects the next footballer in the passing chain as the receiver.
    void OnBallReceived(size_t index) {
        const bool isLast = index + 1 == players.size();
        currentPlayer = players[index];
        nextPlayer = isLast ? nullptr : players[index + 1].Get();
        wallMoving |= index > 0;
        const Vec3 position = positions[index]->Position();
        cameraFocus->SetPosition(isLast ? position : FocusPointBetween(position, positions[index + 1]->Position()));
        if (playerHighlight) {
            playerHighlight->SetActive(!isLast);
            if (!isLast) playerHighlight->SetPosition(positions[index + 1]->Position() + kUp * kHighlightHeight);
        }
        for (const SoccerPlayer* footballer : players) {
            footballer->Controller()->LockMovement(footballer != currentPlayer || !Controls().IsSwipe());
        }
    }

    void TurnToNext() {
        constexpr float kTurnSpeed = 5;  // radians per second
        if (!nextPlayer || currentPlayer->IsLocked()) return;
        const Vec3 offset = nextPlayer->Position() - currentPlayer->Position();
        const float remainingAngle = FootballMath::SignedAngle(Flat(currentPlayer->Forward()), Flat(offset));
        const float maxTurn = Degrees(kTurnSpeed) * DeltaTime();
        currentPlayer->SetAngle(Yaw(currentPlayer->Forward()) + std::clamp(remainingAngle, -maxTurn, maxTurn));
    }

    /// Shows or hides the pass button. With button controls, it is hidden until the footballer with the ball faces the
    /// receiver, because he passes straight ahead.
    void ShowPassButton(bool isShown) const {
        if (Controls().Layout().pass != isShown) {
            Controls().SetupControls({.pass = isShown});
        }
    }
    bool IsFacingNext() const {
        constexpr float kMaxAngle = 1;
        return nextPlayer &&
               AngleBetween(currentPlayer->Forward(), nextPlayer->Position() - currentPlayer->Position()) < kMaxAngle;
    }

    void DrawAim(const BallOwner* owner) {
        constexpr float kLength = 40;
        if (!aimLine || Controls().IsSwipe()) return;
        aimLine->Show(owner != nullptr);
        if (owner) aimLine->Setup(Ball().GetObject(), Ball().Position() + owner->Forward() * kLength);
    }

    void ResetObjects() {
        constexpr float kBehindPitch = -250;
        wall->RedColors();
        wall->GetObject().SetLocalPosition({kBehindPitch, 0, 0});
        wallMoving = false;
        finishCheckpoint->WhiteColors();
        const bool looksDown = Host().ActualObjectives() != 1;
        for (size_t i = 0; i < train.size(); ++i) train[i]->SetPanaci(3 + int(i % 2), looksDown);
        RandomizeRows(train, kTrainSpacing);
        for (Object* pivot : rotatingColliders) {
            RandomizeRotation(*pivot);
            pivot->ForEach<PratciseCheckpoint>([](PratciseCheckpoint& arm) { arm.SetPanaci(kArmLength, true); });
        }
    }

    void OnAttemptEnded(bool isSuccess) override {
        players[0]->Controller()->StopCharacterAfter(0.15f);
        if (aimLine) aimLine->Show(false);
        isSuccess ? finishCheckpoint->GreenColors() : finishCheckpoint->RedColors();
    }

    std::vector<Ref<Object>> positions;  // in the order in which the ball travels
    Ref<PratciseCheckpoint> wall, finishCheckpoint;
    std::vector<Ref<PratciseCheckpoint>> train;
    std::vector<Ref<Object>> rotatingColliders;  // centres of the rotating arms
    Ref<Object> cameraFocus, playerHighlight;
    Ref<TackleLine> aimLine;
    Ref<SoccerPlayer> currentPlayer, nextPlayer;  // the last footballer who had the ball, and the one he has to pass to
    bool wallMoving = false;
};

const ComponentRegistration<SaveTheBall> kSaveTheBall;

}  // namespace

}  // namespace Corvane::KeldarFootball
