// A level with a pass into space. The ball has to stop inside a zone, which changes after each success.

#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/PassTracker.h"

namespace Corvane::KeldarFootball {

namespace {

class PassCareer2 final : public PratciseWithEmotions {
public:
    static void Describe(Type<PassCareer2>& type) {
        type.Base<PratciseWithEmotions>();
        type.Fields<&PassCareer2::checkpoints, &PassCareer2::startPosition, &PassCareer2::sparksParent>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        players = {&CreatePlayer({.pass = true})};
        const bool isSwipe = Controls().IsSwipe();
        ShowBubble(Instructions(), isSwipe ? nullptr : FindControl("Pass"));
        Host().playerSelector->Show(false);
        FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
        FollowCamera().ForceUpdate();
        FollowCamera().Freeze();
    }

    void Restart(bool isFirstAttempt) override {
        if (isFirstAttempt) WaitForFirstTap();
        players[0]->StopAll();
        PlaceAt(*players[0], *startPosition);
        EnsureHasBall(*players[0]);
        const size_t current = std::min(size_t(Host().ActualObjectives()), checkpoints.size() - 1);
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            checkpoints[i]->GetObject().SetActive(i == current);
            checkpoints[i]->WhiteColors();
        }
        target = checkpoints[current];
        sparksParent->SetPosition(target->GetObject().Position());
        passTracker = {};
        isInside = false;
        if (!isFirstAttempt) Play();
    }

    void OnAttemptEnded(bool isSuccess) override {
        if (isSuccess) return;
        for (PratciseCheckpoint* zone : checkpoints) zone->RedColors();
    }

    void Update() override {
        if (blockAll) return;
        const bool isStopped = passTracker.Update(Ball(), players[0]) == PassTracker::Result::Stopped;
        if (isInside && (isStopped || (passTracker.IsBallFree() && WillBallStopIn(*target)))) return Success();
        const bool isMissed = passTracker.IsBallFree() && !isInside && !CanBallReach(*target);
        if (isStopped || isMissed) Fail();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || &other != &Ball().GetObject()) return;
        isInside = true;
        zone.GreenColors();
    }
    /// Fails the attempt if the ball rolls through the target zone instead of stopping in it.
    void UpdateProgressExit(PratciseCheckpoint&, Object& other) override {
        if (&other == &Ball().GetObject()) Fail();
    }

private:
    std::vector<Ref<PratciseCheckpoint>> checkpoints;
    Ref<Object> startPosition, sparksParent;
    Ref<PratciseCheckpoint> target;  // for this attempt
    PassTracker passTracker;
    bool isInside = false;  // the ball is in the zone
};

const ComponentRegistration<PassCareer2> kPassCareer2;

}  // namespace

}  // namespace Corvane::KeldarFootball
