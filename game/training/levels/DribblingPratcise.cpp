// A level with tricks and a sprint, each of which is only allowed in its own zone.

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/ActionZones.h"

namespace Corvane::KeldarFootball {

namespace {

class DribblingPratcise final : public PratciseData {
public:
    static void Describe(Type<DribblingPratcise>& type) {
        type.Base<PratciseData>();
        type.Fields<&DribblingPratcise::checkpoints, &DribblingPratcise::playerPos>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseData::Init(level);
        actionZones.zones = checkpoints;
        player = &CreatePlayer(Layout());
        ShowBubble(Instructions());
        FollowCamera().SwitchCameraMode(Core::CameraModeDefaultNoTilt);
        FollowCamera().SetTarget(player->Controller()->cameraTransform);
    }

    void Restart(bool isFirstAttempt) override {
        if (IsMoveInProgress(Controller())) return void(StartRoutine(RestartLater(isFirstAttempt)));
        actionZones.Reset();
        Controls().SetupControls(Layout());
        EnsureHasBall(*player);
        player->StopMovement();
        PlaceAt(*player, *playerPos);
        FollowCamera().ForceUpdate();
        isFirstAttempt ? WaitForFirstTap() : Play();
    }

    void OnAttemptEnded(bool isSuccess) override {
        if (!isSuccess) actionZones.ShowMissedZones();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || &other != &player->GetObject()) return;
        actionZones.currentZone = &zone;
        Controls().SetupControls(Layout());
        if (zone.intData != actionZones.completedCount + 1) Fail();
    }
    void UpdateProgressExit(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || &other != &player->GetObject()) return;
        actionZones.currentZone = nullptr;
        Controls().SetupControls(Layout());
        if (zone.intData > actionZones.completedCount) Fail();
    }

    void Update() override {
        if (blockAll) return;
        const Move requiredMove = RequiredMove(), currentMove = CurrentMove();
        if (currentMove != Move::Run && currentMove != requiredMove) return Fail();
        if (!actionZones.currentZone || currentMove != requiredMove ||
            actionZones.completedCount == actionZones.currentZone->intData)
            return;
        actionZones.CompleteCurrentZone();
        if (actionZones.completedCount == actionZones.LastZoneNumber()) Success();
    }

private:
    enum class Move { Run, Trick, Sprint };

    AbstractController& Controller() const { return *player->Controller(); }
    Move CurrentMove() const {
        return Controller().IsSpecialMove() ? Move::Trick : Controller().IsSprinting() ? Move::Sprint : Move::Run;
    }
    /// The move required in the current zone. The last zone only has to be reached.
    Move RequiredMove() const {
        static constexpr Move kMoves[] = {Move::Run, Move::Trick, Move::Sprint, Move::Trick};
        const size_t number = actionZones.currentZone ? size_t(actionZones.currentZone->intData) : 0;
        return number < std::size(kMoves) ? kMoves[number] : Move::Run;
    }

    /// The controls for the current zone. Sprinting is disabled in trick zones, so that a long press also starts a
    /// trick.
    ControlLayout Layout() const {
        const bool isTrickZone = RequiredMove() == Move::Trick;
        return {.special = true, .move = true, .sprint = !isTrickZone};
    }

    /// Restarts the attempt once the footballer has finished his trick or sprint.
    Routine RestartLater(bool isFirstAttempt) {
        while (IsMoveInProgress(Controller())) co_await NextFrame();
        Restart(isFirstAttempt);
    }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;
    Ref<Object> playerPos;
    Ref<SoccerPlayer> player;
    ActionZones actionZones;
};

const ComponentRegistration<DribblingPratcise> kDribblingPratcise;

}  // namespace

}  // namespace Corvane::KeldarFootball
