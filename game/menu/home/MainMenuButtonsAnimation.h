#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Every few seconds, sweeps a streak of light across one of the buttons, never twice in a row across the same one.
class MainMenuButtonsAnimation : public Component {
public:
    static void Describe(Type<MainMenuButtonsAnimation>& type);

    void Show();
    void Hide();

private:
    struct Streak {
        Ref<Object> object;
        float defaultX = 0;
    };
    void Init();
    void DefaultPositions();
    static void Rest(const Streak& streak);
    Routine Shine();
    static Routine Sweep(Streak streak);
    /// Picks a random streak; nullptr if there are none.
    const Streak* Draw();

    std::vector<Ref<Object>> buttonShine;
    std::vector<Streak> streaks;  ///< one per button
    int lastNum = -1;
};

}  // namespace Corvane::KeldarFootball
