// A level with a goal kick into a zone, where the ball has to stop.

#include "game/control/widgets/TutorialHand.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/FreeKickAiming.h"

namespace Corvane::KeldarFootball {

namespace {

class KicksCareer3 final : public PratciseWithEmotions, public FreeKickAiming {
public:
    static void Describe(Type<KicksCareer3>& type) {
        type.Base<PratciseWithEmotions>();
        type.Base<FreeKickAiming>();
        type.Fields<&KicksCareer3::checkpoints, &KicksCareer3::sparksParent>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        Host().ShowPlayerArrow(false);
        players = {&CreateFootballer(*teamA, 1, true)};
        teamA->SetPlayers(std::array{players[0].Get()});
        Controls().SetTeams(teamA, teamB);
        defaultPos = ballPosition->Position();
        branka = Stadium::Instance()->GetBranka(FieldSide::Right)->GetObject().Parent();
        ShowKickInstructions();
    }

    void Restart(bool isFirstAttempt) override {
        constexpr float kSpread = 14.5f;
        if (isFirstAttempt) WaitForFirstTap();
        ballPosition->SetPosition(defaultPos + kForward * GetWorld().random.Range(-kSpread, kSpread));
        PlaceBall(ballPosition->Position());
        AimSettings aimSettings = kDefaultAimSettings;
        aimSettings.initialElevation = 25;
        aimSettings.swipeClamp = SwipeClampType::DownUp;
        StartAiming(*players[0], {.shoot = true, .move = !Controls().IsSwipe()}, aimSettings, -90);
        PlaceTarget();
        branka->SetActive(false);  // because the camera is behind it
        if (!isFirstAttempt) Play();
    }
    /// Begins the attempt. With swipe controls, the tutorial hand shows where to tap until the first success, because
    /// goal kicks in matches are aimed with a swipe instead.
    void Play() override {
        BeginAttempt();
        if (Controls().IsSwipe() && Host().ActualObjectives() == 0)
            ShowHand({.state = HandState::Tap, .from = target->GetObject().Position()});
    }

    void Next() override {
        if (!StopAiming({})) return;
        Host().penaltyArrow->Hide();
        HideHand();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || &other != &Ball().GetObject()) return;
        checkpointInt = zone.intData;
        zone.GreenColors();
    }
    /// Fails the attempt if the ball rolls through the target zone instead of stopping in it.
    void UpdateProgressExit(PratciseCheckpoint&, Object& other) override {
        if (!blockAll && &other == &Ball().GetObject()) Fail();
    }

    void Update() override {
        if (blockAll || Host().setPiece) return;
        branka->SetActive(true);
        const bool isInside = checkpointInt > 0;
        if (!Ball().IsMoving() || (isInside && WillBallStopIn(*target))) return EndAttempt(isInside);
        if (!isInside && !CanBallReach(*target)) Fail();
    }

private:
    /// Shows the target zone for this attempt. Each success moves it further away.
    void PlaceTarget() {
        constexpr float kSpread = 23, kTapDistance = 45, kDistanceStep = 10;
        constexpr Vec3 kTapZoneSize{4, 20, 4};
        checkpointInt = 0;
        const size_t index = std::min(size_t(Host().ActualObjectives()), checkpoints.size() - 1);
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            checkpoints[i]->WhiteColors();
            checkpoints[i]->GetObject().SetActive(i == index);
        }
        target = checkpoints[index];
        Object& zone = target->GetObject();
        const float x = Controls().IsSwipe() ? kTapDistance - kDistanceStep * float(index) : zone.Position().x;
        zone.SetPosition({x, zone.Position().y, GetWorld().random.Range(-kSpread, kSpread)});
        if (Controls().IsSwipe()) target->SetSize(kTapZoneSize);
        sparksParent->SetPosition(zone.Position());
    }

    void OnAttemptEnded(bool isSuccess) override {
        for (PratciseCheckpoint* zone : checkpoints) isSuccess ? zone->GreenColors() : zone->RedColors();
        players[0]->StopAll();
    }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;  // indexed by the number of successes so far
    Ref<PratciseCheckpoint> target;                    // for this attempt
    Ref<Object> sparksParent, branka;
    Vec3 defaultPos{0};
    int checkpointInt = 0;  // number of the zone that the ball is in
};

const ComponentRegistration<KicksCareer3> kKicksCareer3;

}  // namespace

}  // namespace Corvane::KeldarFootball
