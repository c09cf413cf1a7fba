#pragma once

#include "game/match/crew/GoalScorerCopa.h"

namespace Corvane::KeldarFootball::UI {

/// A goal banner in the middle of the screen. Its parts appear one after another: the team's logo, a panel, the
/// scorer's name, and a line about an assist or a hat-trick.
class GoalScorer : public Component {
public:
    static void Describe(Type<GoalScorer>& type);

    void SetScorer(const Asset<Picture>& logo, const GoalBannerText& text);
    void Show();
    void Hide();
    /// Whether the banner is still opening.
    bool IsShowing() const { return showAnim; }

    void Update() override;

private:
    void UpdateAnimation();
    void RotateGradient();

    Ref<Canvas> mainCanvas, bgCanvas;
    Ref<Text> scorerName, goalsText;
    Ref<Image> teamLogo;
    Ref<Group> logoGroup;  ///< the logo and its background
    Ref<Object> goalsBg;
    Ref<Object> gradientParent;  ///< rotates the gradient around the logo
    Ref<Graphic> gradient;
    float animSpeed = 3;

    bool showAnim = false, isGoalsTextVisible = false;
    float timer = 0;
    float gradientAngle = 0;  ///< from the top, in degrees
};

}  // namespace Corvane::KeldarFootball::UI
