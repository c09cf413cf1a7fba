#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A row of the result window, with a number for each team, and two bars that show each team's share of the total.
class GameResultWindowRow : public Component {
public:
    static void Describe(Type<GameResultWindowRow>& type);

    void UpdateUI(int home, int away);
    /// Animates the numbers and bars. `progress` runs from 0 (empty) to 1 (final values).
    void SetCountUpProgress(float progress);

private:
    Ref<Text> homeScoreText, awayScoreText;
    Ref<Panel> homeSlider, awaySlider;
    std::string unit;  ///< appended to the numbers
    int home = 0, away = 0;
};

}  // namespace Corvane::KeldarFootball
