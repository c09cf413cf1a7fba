// A level with a run through a course of zones, of which only the next one is visible.

#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/Course.h"

namespace Corvane::KeldarFootball {

namespace {

class MovementCareer1 final : public PratciseWithEmotions {
public:
    static void Describe(Type<MovementCareer1>& type) {
        type.Base<PratciseWithEmotions>();
        type.Fields<&MovementCareer1::checkpoints, &MovementCareer1::startPosition>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        course.zones = checkpoints;
        course.StorePositions();
        players = {&CreatePlayer({.move = true})};
        Runner().Controller()->SetGlobalLocomotionSpeedMod(1.2f);
        Controls().LockJoystick(false);
        ShowBubble(Instructions());
        FollowCamera().SwitchCameraMode(Core::CameraModeDefaultNoTilt);
        FollowCamera().SetTarget(Runner().Controller()->cameraTransform);
        Host().playerSelector->Show(false);
    }

    void Restart(bool isFirstAttempt) override {
        isFirstAttempt ? WaitForFirstTap() : Play();
        Runner().StopAll();
        PlaceAt(Runner(), *startPosition);
        FollowCamera().ForceUpdate();
        EnsureHasBall(Runner());
        nextZone = 0;
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            checkpoints[i]->Unmark();
            checkpoints[i]->ShowAsNext();
            if (i + 1 < checkpoints.size()) checkpoints[i]->StopParticles();
            if (i > 0) checkpoints[i]->SetAlpha(PratciseCheckpoint::kHiddenAlphas);
        }
        course.ShuffleLanes(1);
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object&) override {
        if (blockAll) return;
        if (zone.intData != nextZone) {
            Fail();
            return zone.RedColors();
        }
        zone.Mark();
        if (nextZone > 0) checkpoints[size_t(nextZone) - 1]->PlayParticles();
        ++nextZone;
        if (size_t(nextZone) == checkpoints.size()) {
            Success();
        } else {
            checkpoints[size_t(nextZone)]->FadeIn(PratciseCheckpoint::kNextAlphas);
        }
        zone.GreenColors();
    }

private:
    SoccerPlayer& Runner() const { return *players[0]; }
    void OnAttemptEnded(bool) override { Runner().Controller()->StopCharacterAfter(0.15f); }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;
    Ref<Object> startPosition;
    Course course;
    int nextZone = 0;
};

const ComponentRegistration<MovementCareer1> kMovementCareer1;

}  // namespace

}  // namespace Corvane::KeldarFootball
