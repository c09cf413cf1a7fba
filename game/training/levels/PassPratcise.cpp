// A level in which footballers in separate zones pass to each other. The receiver makes the next pass.

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/PassTracker.h"
#include "game/training/levels/ZoneExitTimer.h"

namespace Corvane::KeldarFootball {

namespace {

class PassPratcise final : public PratciseData {
public:
    static void Describe(Type<PassPratcise>& type) {
        type.Base<PratciseData>();
        type.Fields<&PassPratcise::playersPos>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseData::Init(level);
        Host().playSettings.adaptsPasses = true;  // otherwise receivers may let the ball roll past, and run after it
        players = CreatePlayers(playersPos.size(), {.pass = true, .move = true});
        // Freeze the camera while it still shows the middle of the pitch, i.e. before the footballers are placed.
        FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
        FollowCamera().ForceUpdate();
        FollowCamera().Freeze();
        constexpr Vec2 kBetweenFootballers{0, 0};
        Controls().IsSwipe() ? ShowInstructionsAt(kBetweenFootballers) : ShowPassInstructions();
    }

    void Restart(bool isFirstAttempt) override {
        if (isFirstAttempt) {
            WaitForFirstTap();
            for (size_t i = 0; i < players.size(); ++i) ResetFootballer(i);
        } else {
            Play();
            hasFailed ? ResetAllFootballers() : SendFootballersBack();
        }
        for (const Object* startPoint : playersPos) startPoint->GetInChildren<PratciseCheckpoint>()->GreenColors();
        passTracker = {};
        hasFailed = false;
        exitTimer = {};
        if (!Ball().HasOwner()) players[0]->GiveBall(&Ball());
    }

    void Update() override {
        if (blockAll) return;
        const PassTracker::Result result = passTracker.Update(Ball(), Ball().PreviousOwner());
        const bool hasLeftZone = exitTimer.UpdateAndCheckExpired(passTracker.IsBallFree(), DeltaTime());
        const bool hasRunAfterBall = result == PassTracker::Result::Returned && !IsBallInAnyZone();
        if (result == PassTracker::Result::Stopped || hasRunAfterBall || HasMissedAll() || hasLeftZone) return Fail();
        if (result != PassTracker::Result::None) Success();
    }

    void UpdateProgressExit(PratciseCheckpoint& zone, Object& other) override {
        if (!blockAll && IsInOwnZone(zone, other) && !passTracker.IsBallFree()) exitTimer.Start(zone);
    }
    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (!blockAll && IsInOwnZone(zone, other)) exitTimer.OnZoneEntered(zone);
    }

private:
    bool IsInOwnZone(const PratciseCheckpoint& zone, const Object& footballer) const {
        return size_t(zone.intData) < players.size() && &footballer == &players[size_t(zone.intData)]->GetObject();
    }
    bool IsBallInAnyZone() const {
        return std::ranges::any_of(playersPos, [this](const Object* startPoint) {
            return WillBallStopIn(*startPoint->GetInChildren<PratciseCheckpoint>());
        });
    }
    /// Whether the pass has missed all teammates. This ends the attempt early, because the ball may keep rolling
    /// off-screen for half a minute.
    bool HasMissedAll() const {
        const auto canGetBall = [this](const SoccerPlayer* footballer) {
            return footballer != Ball().PreviousOwner() && CanBallReach(footballer->Position());
        };
        return passTracker.IsBallFree() && std::ranges::none_of(players, canGetBall);
    }

    void ResetFootballer(size_t i) {
        players[i]->StopAll();
        PlaceAt(*players[i], *playersPos[i]);
    }
    void ResetAllFootballers() {
        for (size_t i = 0; i < players.size(); ++i) ResetFootballer(i);
    }
    void SendFootballersBack() {
        for (size_t i = 0; i < players.size(); ++i) StartRoutine(players[i]->HasBall() ? StopAndReset(i) : WalkBack(i));
    }
    /// Waits until the footballer with the ball has stopped, then moves him back to his start point.
    Routine StopAndReset(size_t i) {
        while (players[i]->Controller()->IsMoving()) co_await NextFrame();
        PlaceAt(*players[i], *playersPos[i]);
    }
    Routine WalkBack(size_t i) {
        players[i]->MoveAndChangeState(playersPos[i]->Position());
        while (players[i]->Controller()->IsMoving()) co_await NextFrame();
        players[i]->SetAngle(playersPos[i]->Heading());
    }

    void OnAttemptEnded(bool isSuccess) override {
        hasFailed = !isSuccess;
        for (SoccerPlayer* player : players) {
            if (player->HasBall()) {
                player->Controller()->StopCharacterAfter(0.25f, true);
            } else {
                player->StopAll();
            }
        }
    }

    std::vector<Ref<Object>> playersPos;  // each is the parent of its footballer's zone
    std::vector<Ref<SoccerPlayer>> players;
    PassTracker passTracker;
    ZoneExitTimer exitTimer;
    bool hasFailed = false;
};

const ComponentRegistration<PassPratcise> kPassPratcise;

}  // namespace

}  // namespace Corvane::KeldarFootball
