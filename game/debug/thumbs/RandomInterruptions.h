#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

/// Interrupts the bot that plays a headless run, if the scene name has the option "disturbed". Every few seconds, the
/// game loses focus or a button is pressed by mistake. Windows that open as a result are then closed, based only on
/// what is visible on the screen. This component has its own random numbers, so those of the game don't change.
class RandomInterruptions : public Component {
public:
    static void Describe(Type<RandomInterruptions>&) {}

    /// Prints the number of interruptions once: `disturbed focus=9 back=6 pause=5 replay=4 fingers=7`. Prints nothing
    /// in runs without a Disturber.
    static void PrintCounts();

    void OnStart() override;
    void OnQuit() override { PrintCounts(); }

private:
    struct Interruption {
        std::string_view name;
        Routine (RandomInterruptions::*happen)();
    };
    struct WayOn;
    static const Interruption kInterruptions[];
    static const WayOn kDismissButtons[];

    Routine RunInterruptions();
    Routine LoseFocus();
    Routine PressBack();
    Routine TapPause() { return interruptingTouches.Tap("Safe/Pause", 0); }
    Routine TapReplay() { return interruptingTouches.Tap("InPlay/Replay", 0); }
    Routine UseThreeFingers();
    /// Closes windows that have opened, after a short delay.
    Routine DismissWindows();
    bool CanDismiss(const WayOn& button) const;

    SimulatedTouches dismissTouches{*this};       // for closing windows
    SimulatedTouches interruptingTouches{*this};  // for interruptions, sometimes at the same time
    Random random;
    std::array<int, 5> interruptionCounts{};
    bool hasPrintedCounts = false;
};

}  // namespace Corvane::KeldarFootball
