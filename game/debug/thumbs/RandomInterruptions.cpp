#include "game/debug/thumbs/RandomInterruptions.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Registration.h"
#include "engine/ui/Graphic.h"
#include "game/debug/ReportText.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RandomInterruptions> kRandomInterruptions;

/// Adds RandomInterruptions to a run if the scene's name has the option "disturbed". Removes the option, so that the
/// scene doesn't have to handle it.
class RandomInterruptionsExtension final : public AppExtension {
    void OnRunStart(World& world) override {
        world.scenes.sceneLoading.Subscribe(this, [&world](Scene& scene) {
            if (!RemoveOption(scene.options, "disturbed") || world.hasWindow || world.FindFirst<RandomInterruptions>())
                return;
            Object& interrupter = world.Create("Disturber");
            interrupter.Add<RandomInterruptions>();
            world.MakePersistent(interrupter);
        });
    }
};
const Registration<AppExtension, RandomInterruptionsExtension> kRandomInterruptionsExtension;

}  // namespace

constexpr RandomInterruptions::Interruption RandomInterruptions::kInterruptions[] = {
    {"focus", &RandomInterruptions::LoseFocus},
    {"back", &RandomInterruptions::PressBack},
    {"pause", &RandomInterruptions::TapPause},
    {"replay", &RandomInterruptions::TapReplay},
    {"fingers", &RandomInterruptions::TapWithThreeFingers},
};

void RandomInterruptions::OnStart() {
    GetWorld().ExemptFromFreeze(GetObject());
    random = GetWorld().random;
    StartRoutine(RunInterruptions());
    StartRoutine(DismissDialogs());
}

void RandomInterruptions::PrintCounts() {
    auto* interrupter = World::Get().FindFirst<RandomInterruptions>();
    if (!interrupter || std::exchange(interrupter->hasPrintedCounts, true)) return;
    std::string line = "disturbed";
    for (size_t i = 0; i < std::size(kInterruptions); ++i) {
        line += Format(" {0}={1}", kInterruptions[i].name, interrupter->interruptionCounts[i]);
    }
    Report(line);
}

// ---- Interruptions ----

Routine RandomInterruptions::RunInterruptions() {
    constexpr float kMinDelay = 1, kMaxDelay = 8;
    for (;;) {
        co_await RealSeconds(random.Range(kMinDelay, kMaxDelay));
        const auto index = size_t(random.Range(0, int(std::size(kInterruptions))));
        co_await (this->*kInterruptions[index].run)();
        interruptionCounts[index] += interruptionTouches.HasSucceeded();
    }
}

/// Removes the focus from the game for a moment, as an incoming message would.
Routine RandomInterruptions::LoseFocus() {
    constexpr float kMinDuration = 0.1f, kMaxDuration = 3;
    co_await EndOfFrame();
    GetWorld().SetFocused(false);
    co_await RealSeconds(random.Range(kMinDuration, kMaxDuration));
    co_await EndOfFrame();
    GetWorld().SetFocused(true);
}

/// Presses the device's Back key. If the game then asks whether to leave, taps No.
Routine RandomInterruptions::PressBack() {
    constexpr const char* kNoButton = "ConfirmWindow/No";
    constexpr float kAnswerDelay = 0.3f;
    const bool wasDialogOpen = interruptionTouches.FindVisibleObject(kNoButton);
    interruptionTouches.PressBack();
    co_await RealSeconds(kAnswerDelay);
    if (!wasDialogOpen && interruptionTouches.FindVisibleObject(kNoButton)) co_await interruptionTouches.Tap(kNoButton);
}

/// Runs, sprints and passes with three fingers that touch down one after another.
Routine RandomInterruptions::TapWithThreeFingers() {
    constexpr float kDelay = 0.3f, kHoldDuration = 1;
    constexpr Vec2 kPitchPoint{300, 100};
    const char* sprint =
        interruptionTouches.CanTouch("Controls/SwipeSpecial") ? "Controls/SwipeSpecial" : "Controls/Special";
    StartRoutine(interruptionTouches.Hold("Controls/Stick/Base", kHoldDuration, 0));
    if (!interruptionTouches.HasSucceeded()) co_return;
    co_await RealSeconds(kDelay);
    StartRoutine(interruptionTouches.Hold(sprint, kHoldDuration, 0));
    if (!interruptionTouches.HasSucceeded()) co_return;
    co_await RealSeconds(kDelay);
    const bool hasButton = interruptionTouches.CanTouch("Controls/Pass");
    co_await interruptionTouches.Tap(
        hasButton ? SimulatedTouches::TouchTarget("Controls/Pass") : SimulatedTouches::TouchTarget(kPitchPoint), 0);
}

// ---- Closing screens and dialogs ----

/// A button that closes a dialog or resumes play.
struct RandomInterruptions::DismissButton {
    const char* path;
    const char* iconPath = nullptr;  ///< must show the pause icon, because otherwise the button has another function
};
constexpr RandomInterruptions::DismissButton RandomInterruptions::kDismissButtons[] = {
    {"Resume"}, {"Result/Right/Button", "Result/Disc/Icon"}, {"Replay/Screen/Close"}, {"Panel/Board/Close"}};

bool RandomInterruptions::CanPress(const DismissButton& button) const {
    if (!dismissalTouches.CanTouch(button.path)) return false;
    const Object* icon = button.iconPath ? dismissalTouches.FindVisibleObject(button.iconPath) : nullptr;
    return !button.iconPath || (icon && icon->Get<Image>()->Sprite().Address() == "icons/pause");
}

Routine RandomInterruptions::DismissDialogs() {
    constexpr float kCheckInterval = 0.25f, kMinDelay = 0.2f, kMaxDelay = 3;
    for (;;) {
        co_await RealSeconds(kCheckInterval);
        const auto found = std::ranges::find_if(kDismissButtons,
                                                [this](const DismissButton& candidate) { return CanPress(candidate); });
        if (found == std::end(kDismissButtons)) continue;
        co_await RealSeconds(random.Range(kMinDelay, kMaxDelay));
        if (CanPress(*found)) co_await dismissalTouches.Tap(found->path, 0);
    }
}

}  // namespace Corvane::KeldarFootball
