// The first level of the game, in which the player runs through five zones in order. New players first get a welcome
// message.

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/foundation/texts/Loc.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/Course.h"

namespace Corvane::KeldarFootball {

namespace {

class MovementPratcise final : public PratciseData {
public:
    static void Describe(Type<MovementPratcise>& type) {
        type.Base<PratciseData>();
        type.Fields<&MovementPratcise::checkpoints, &MovementPratcise::startPosition>();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseData::Init(level);
        course.zones = checkpoints;
        course.StorePositions();
        player = &CreatePlayer({.move = true});
        Controls().LockJoystick(false);  // no swipes here, so the area around the joystick also accepts touches
        FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
        FollowCamera().SetTarget(player->Controller()->cameraTransform);
        showsWelcome = GetWorld().GetService<Preferences>().GetInt(kFirstRunKey, 0) == 0;
        if (!showsWelcome) return ShowBubble(Instructions(), FindControl("Base"));
        constexpr Vec2 kBelowFootballer{0, -170};  // in the centre, the bubble would hide the footballer
        Host().bubble->Setup(
            Format("<size=56>{0}</size>\n{1}", Loc::Get("menu_tutorial_0"), Loc::Get("onboarding_welcome")),
            kBelowFootballer, PratciseBubbleDirection::Center, {.centerText = true, .swipeMode = true});
    }

    bool Prepare() override {
        if (!std::exchange(showsWelcome, false)) return true;
        GetWorld().GetService<Preferences>().SetInt(kFirstRunKey, 1);
        ShowBubble(Instructions(), FindControl("Base"));
        return false;
    }

    void Restart(bool isFirstAttempt) override {
        isFirstAttempt ? WaitForFirstTap() : Play();
        PlaceAt(*player, *startPosition);
        FollowCamera().ForceUpdate();
        nextZone = 1;
        for (PratciseCheckpoint* zone : checkpoints) zone->Unmark();
        PratciseCheckpoint::ShowCourseProgress(checkpoints, 0);
        course.ShuffleLanes(2);
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object&) override {
        if (blockAll) return;
        zone.Mark();
        if (zone.intData != nextZone) {
            Fail();
            zone.SetAlpha(PratciseCheckpoint::kNextAlphas);
            return zone.RedColors();
        }
        if (zone.intData == kLast) Success();
        zone.GreenColors();
        PratciseCheckpoint::ShowCourseProgress(checkpoints, size_t(nextZone++));
    }

private:
    static constexpr std::string_view kFirstRunKey = "pratciseFirstRun";
    static constexpr int kLast = 5;

    void OnAttemptEnded(bool) override { player->Controller()->StopCharacterAfter(0.5f); }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;
    Ref<Object> startPosition;
    Course course;
    Ref<SoccerPlayer> player;
    int nextZone = 1;
    bool showsWelcome = false;
};

const ComponentRegistration<MovementPratcise> kMovementPratcise;

}  // namespace

}  // namespace Corvane::KeldarFootball
