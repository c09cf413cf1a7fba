#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Sweeps a shine effect across a random button every few seconds, but never across the same button twice in a row.
class MainMenuButtonsAnimation : public Component {
public:
    static void Describe(Type<MainMenuButtonsAnimation>& type);

    void Show();
    void Hide();

private:
    struct Shine {
        Ref<Object> object;
        float defaultX = 0;
    };
    void Init();
    void DefaultPositions();
    static void ResetShine(const Shine& shine);
    Routine RepeatShine();
    static Routine AnimateShine(Shine shine);
    /// A random shine, but not the same one twice in a row. Returns nullptr if there are none.
    const Shine* PickRandomShine();

    std::vector<Ref<Object>> buttonShine;
    std::vector<Shine> shines;  ///< one per button
    int lastNum = -1;
};

}  // namespace Corvane::KeldarFootball
