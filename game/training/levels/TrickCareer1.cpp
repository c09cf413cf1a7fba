// A trick in the first zone, then on into the second. Until the first success he runs by himself, and play stands still
// until he has found the button.

#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/foundation/texts/Loc.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {

class TrickCareer1 final : public PratciseWithEmotions {
public:
    static void Describe(Type<TrickCareer1>& type) {
        type.Base<PratciseWithEmotions>();
        type.Field("checkpoints", &TrickCareer1::checkpoints);
        type.Field("playerPos", &TrickCareer1::playerPos);
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        InitParticles();
        players = {&CreatePlayer(kFree)};
        Controls().LockJoystick(false);
        Explain(Instructions(), nullptr, true);
        Host().SetupHintBubble(Instructions(), false);
        Host().PratciseFluff(0);
        Eye().SwitchCameraMode(Core::CameraModeDefaultNoTiltWithOffset);
        Eye().SetTarget(playerPos);
        Eye().ForceUpdate();
        Eye().SetTarget(&Ball().GetObject());
        Host().playerSelector->Show(false);
    }

    void Restart(bool first) override {
        if (Legs().IsSpecialMove() || Legs().IsSprinting()) return void(StartRoutine(RestartAfter(first)));
        actualCheckpoint = nullptr;
        doingTrick = false;
        counter = 0;
        stage = Stage::RunIn;
        stageTime = 0;
        wasTutorial = Host().ActualObjectives() > 0 || Host().GameType() != GameType::Pratcise;
        Controls().SetupControls(wasTutorial ? kFree : kOnlyLooking);
        ReturnBall(Runner());
        Runner().StopAll(true);
        Place(Runner(), *playerPos);
        for (PratciseCheckpoint* zone : checkpoints) zone->WhiteColors();
        first ? Await() : Play();
    }
    void Play() override { BeginTry(); }

    void Success(bool) override { End(true); }
    void Fail(bool) override { End(false); }

    void UpdateProgress(PratciseCheckpoint& zone, Object& who) override {
        if (blockAll) return;
        if (&who == &Runner().GetObject()) {
            actualCheckpoint = &zone;
            if (counter + 1 < zone.intData) PratciseData::Fail();
        }
        if (zone.intData == kForbidden) PratciseData::Fail();
    }
    void UpdateProgressExit(PratciseCheckpoint& zone, Object& who) override {
        if (blockAll || !actualCheckpoint || &who != &Runner().GetObject()) return;
        if (zone.intData == kTrickHere) Host().bubble->Hide();
        actualCheckpoint = nullptr;
    }

    void Update() override {
        if (blockAll) return;
        Judge();
        if (!blockAll && !wasTutorial) Guide();
    }

private:
    static constexpr int kTrickHere = 1, kForbidden = -1;
    static constexpr ControlLayout kFree{.special = true, .move = true, .trick = true, .swipeSlide = true};
    static constexpr ControlLayout kOnlyLooking{.trick = true, .swipeSlide = true};
    static constexpr ControlLayout kOnlyTrick{.special = true, .trick = true, .swipeSlide = true};
    enum class Stage { RunIn, Waiting };

    SoccerPlayer& Runner() const { return *players[0]; }
    AbstractController& Legs() const { return *Runner().Controller(); }

    /// He ends what he is doing first.
    Routine RestartAfter(bool first) {
        while (Legs().IsSpecialMove() || Legs().IsSprinting()) co_await NextFrame();
        Restart(first);
    }

    void Judge() {
        const bool isTrick = Legs().IsSpecialMove();
        if (!actualCheckpoint) {
            if (!isTrick && !Legs().IsSprinting()) doingTrick = false;
            return;
        }
        if (actualCheckpoint->intData == kTrickHere) {
            const bool begins = isTrick && !std::exchange(doingTrick, isTrick);
            if (begins && counter < kTrickHere) Credit();
        } else if (actualCheckpoint->intData == int(checkpoints.size())) {
            if (actualCheckpoint->intData != counter + 1) return PratciseData::Fail();
            actualCheckpoint->GreenColors(false);
            PratciseData::Success();
        }
    }

    void Credit() {
        actualCheckpoint->GreenColors(false);
        ++counter;
        GoOn();
        Host().bubble->Hide();
    }

    // ---- The guided try ----

    void Guide() {
        constexpr float kRunIn = 0.3f;
        if (stage == Stage::RunIn) {
            if (!Legs().IsMoving()) Runner().MoveAndChangeState(checkpoints[1]->GetObject().Position(), false);
            if (!actualCheckpoint || actualCheckpoint->intData != kTrickHere) return;
            stageTime += Delta();
            if (stageTime >= kRunIn) Teach();
        } else if (doingTrick) {
            wasTutorial = true;
            HideHand();
        }
    }

    void Teach() {
        stage = Stage::Waiting;
        Freeze();
        Controls().SetupControls(kOnlyTrick);
        const bool isSwipe = Controls().IsSwipe();
        const Object& button = *Control(isSwipe ? "SwipeSpecial" : "Special");
        PratciseBubble& bubble = *Host().bubble;
        const Vec2 at = bubble.PointAt(button);
        const Vec2 below = at - Vec2(0, button.GetRect()->Size().y / 2);  // it would hide the hand
        bubble.Setup(Loc::Get("button_tap"), at, PratciseBubbleDirection::RightBottom,
                     {.centerText = true, .swipeMode = isSwipe});
        bubble.Show();
        ShowHand({.state = HandState::Tap, .from = Vec3(below, 0), .isWorldPos = false});
    }

    void End(bool isSuccess) {
        if (!Report(isSuccess)) return;
        Host().bubble->Hide();
        Legs().StopCharacterAfter(0.15f, true);
        for (size_t i = size_t(counter); !isSuccess && i < checkpoints.size(); ++i) checkpoints[i]->RedColors();
        Controls().SetupControls(kOnlyLooking);
    }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;
    Ref<Object> playerPos;
    Ref<PratciseCheckpoint> actualCheckpoint;  // that he is in
    bool doingTrick = false;                   // and it has been seen
    int counter = 0;                           // tricks that counted
    bool wasTutorial = true;
    Stage stage = Stage::RunIn;
    float stageTime = 0;
};

const Register<TrickCareer1> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
