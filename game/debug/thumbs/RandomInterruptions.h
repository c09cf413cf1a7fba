#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

/// Randomly interrupts a headless run, if the scene's name has the option "disturbed". Every few seconds, the game
/// loses focus or a button is pressed by mistake. Any screens and dialogs that open as a result are then closed.
class RandomInterruptions : public Component {
public:
    static void Describe(Type<RandomInterruptions>&) {}

    /// Prints how many interruptions of each kind there were, for example `disturbed focus=9 back=6 pause=5 replay=4
    /// fingers=7`. Prints this only once, and nothing in runs without interruptions.
    static void PrintCounts();

    void OnStart() override;
    void OnQuit() override { PrintCounts(); }

private:
    struct Interruption {
        std::string_view name;
        Routine (RandomInterruptions::*run)();
    };
    struct DismissButton;
    static const Interruption kInterruptions[];
    static const DismissButton kDismissButtons[];

    Routine RunInterruptions();
    Routine LoseFocus();
    Routine PressBack();
    Routine TapPause() { return interruptionTouches.Tap("Safe/Pause", 0); }
    Routine TapReplay() { return interruptionTouches.Tap("InPlay/Replay", 0); }
    Routine TapWithThreeFingers();
    /// Closes all screens and dialogs that an interruption has opened, after a short delay.
    Routine DismissDialogs();
    bool CanPress(const DismissButton& button) const;

    SimulatedTouches dismissalTouches{*this};     // for closing screens and dialogs
    SimulatedTouches interruptionTouches{*this};  // for interruptions, which may happen at the same time
    Random random;
    std::array<int, 5> interruptionCounts{};
    bool hasPrintedCounts = false;
};

}  // namespace Corvane::KeldarFootball
