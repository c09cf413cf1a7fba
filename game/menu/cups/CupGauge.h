#pragma once

#include "game/foundation/widgets/Sparks.h"
#include "game/menu/pieces/MapNode.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

/// A tick mark on the gauge, labelled with a number of stars. Emits sparks when the player reaches that number.
struct CupGaugeMark {
    static void Describe(Type<CupGaugeMark>& type);
    /// Positions the tick mark. If `isGaugeRound` is true, also rotates it to fit the round gauge.
    void SetPosition(Vec2 position, bool isGaugeRound) const;
    int stars = 0;
    Ref<Text> number;
    Ref<Sparks> sparks;
};

/// A gauge that shows the player's stars, and whether they are enough to qualify for the cup's matches. It can be
/// straight or round.
class CupGauge : public MapNode {
public:
    static void Describe(Type<CupGauge>& type);

    /// Shows the player's stars, except the `newStars` from the last level, which SliderAnimation adds. `wasQualified`
    /// is true if the player had already qualified before that level.
    void Setup(const CupProgress& cupProgress, int newStars, bool wasQualified);
    /// Animates the gauge up to the new number of stars, and shows whether the player has qualified.
    Routine SliderAnimation();
    void UpdateTexts();

    void OnPointerClick(const PointerEvent&) override;

private:
    enum class State { NotEnoughStars, LevelsUnfinished, Qualified };
    State StateForStars(int stars) const;
    void ShowStars(float stars);
    void ShowState(State newState);
    Routine AnimateState(State newState);

    const CupProgress* progress = nullptr;
    int shownStars = 0;
    State state = State::NotEnoughStars;
    Ref<Polyline> track;
    float length = 300;  ///< length of a straight gauge
    /// Radius of a round gauge, which has an opening of `gapAngle` degrees at the bottom. 0 for a straight gauge.
    float radius = 0;
    float gapAngle = 100;
    Ref<Object> handle;   ///< moves along the gauge
    Ref<Text> stitokNum;  ///< the number of stars, on the handle
    std::vector<CupGaugeMark> marks;
    std::vector<Ref<Object>> stateObjects;
    Ref<Text> qualifyInfo;
};

}  // namespace Corvane::KeldarFootball
