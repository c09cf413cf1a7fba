#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Graphic.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball::UI {

/// The text of a goal banner: the scorer's number and name, and a line about the goal.
struct GoalBannerText {
    enum class Kind { Goals, Assist, Hattrick, Own, None };
    Kind kind = Kind::None;
    int number = 0;
    std::string name = {}, flavour = {};

    static GoalBannerText ForGoal(const GoalReport& goal);
};

/// The banner shown after a goal: the scorer's crest, number and name, and a line about the goal below them.
class GoalScorerCopa : public Component, public MatchCrew {
public:
    static void Describe(Type<GoalScorerCopa>& type);

    void SetScorer(const Asset<Picture>& logo, const GoalBannerText& text);
    void Show();
    /// Shows the banner without starting its animation.
    void ShowCanvas() { mainCanvas->SetEnabled(true); }
    void Hide();
    void AnimStopped() { showAnim = false; }

    void SetUp(Game& game) override;
    void ShowGoalBanner(const GoalReport& goal) override;
    void OnGoalCelebrationEnded() override { Hide(); }
    bool OnPauseChanged(bool isPaused) override;
    void OnMatchExited() override { Hide(); }
    bool IsShowing() override { return showAnim; }

private:
    Ref<Animator> showAnimation;
    Ref<Canvas> mainCanvas;
    Ref<Text> scorerNumber, scorerName, flavourText;
    Ref<Image> teamLogo;
    Ref<Object> flavourBg;
    Ref<Graphic> stripe;

    Ref<Game> match;
    bool showAnim = false;  ///< true while the banner is opening
    DisplayTimer displayTimer{"banner"};
    GoalBannerText shownText;
};

}  // namespace Corvane::KeldarFootball::UI
