#pragma once

#include "game/foundation/widgets/Sparks.h"
#include "game/menu/pieces/NodeMapNode.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

/// A mark on a gauge for a number of stars. It lights up and emits sparks when it is reached.
struct CupGaugeMark {
    static void Describe(Type<CupGaugeMark>& type);
    /// Places the mark. On a dial, the number is inside the circle.
    void Place(Vec2 point, bool isOnDial) const;
    int stars = 0;
    Ref<Text> number;
    Ref<Sparks> sparks;
};

/// Shows the player's stars, and whether they suffice to qualify for the matches. Its shape is a line or part of a
/// circle. It is a node of the map, but can't be selected.
class CupGauge : public NodeMapNode {
public:
    static void Describe(Type<CupGauge>& type);

    /// Shows the stars. Those from the last level, `newStars`, are only added by SliderAnimation.
    void Setup(const CupProgress& shown, int newStars, bool wasQualified);
    /// Adds the new stars, and shows if the player has now qualified.
    Routine SliderAnimation();
    void UpdateTexts();

    void OnPointerClick(const PointerEvent&) override;

private:
    enum class State { NotQualified, NotFinished, Qualified };
    State StateWith(int stars) const;
    void ShowStars(float stars);
    void ShowState(State next);
    Routine SwapState(State next);

    const CupProgress* shown = nullptr;
    int shownStars = 0;
    State state = State::NotQualified;
    Ref<Ribbon> way;
    float length = 300;  ///< for a line
    float radius = 0;    ///< for a circle, whose ends are at the bottom, `gap` degrees apart
    float gap = 100;
    Ref<Object> handle;   ///< moves along the gauge
    Ref<Text> stitokNum;  ///< number of stars, on the handle
    std::vector<CupGaugeMark> marks;
    std::vector<Ref<Object>> states;
    Ref<Text> qualifyInfo;
};

}  // namespace Corvane::KeldarFootball
