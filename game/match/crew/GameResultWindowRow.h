#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A figure of both teams, with bars that share their length as the numbers do.
class GameResultWindowRow : public Component {
public:
    static void Describe(Type<GameResultWindowRow>& type);

    /// Both bars are empty when both numbers are 0.
    void UpdateUI(int home, int away);
    /// How much of numbers and bars is seen, from 0 to 1.
    void Grow(float share);

private:
    Ref<Text> homeScoreText, awayScoreText;
    Ref<Panel> homeSlider, awaySlider;
    std::string unit;  ///< behind the numbers
    int home = 0, away = 0;
};

}  // namespace Corvane::KeldarFootball
