#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/match/crew/CareerResult.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/match/crew/GameResultWindowRow.h"
#include "game/match/crew/TeamBadge.h"

namespace Corvane::KeldarFootball {

/// Shows the score and the statistics during breaks and pauses, and after the match. After a career match, also shows
/// the coins earned. Calls Game::EndBreak when the player closes the window after a period.
class GameResultWindow : public GameWindow, public MatchCrew {
public:
    static void Describe(Type<GameResultWindow>& type);

    void SetTeams(const TeamDefinition& home, const TeamDefinition& away);
    /// Closes the window. Further clicks during the same break are ignored.
    void ContinueClicked();
    void ResumeClicked();
    void QuitClicked();
    /// Called by the animator shortly before HideEvent. Covers the screen if the match continues, because both teams
    /// are about to be moved.
    void HidingEvent();
    /// Called by the animator when the closing animation has finished.
    void HideEvent();

    void SetUp(Game& game) override;
    bool ShowBreakWindow(const PeriodSummary& summary) override;
    bool OnPauseChanged(bool isPaused) override;
    void OnMatchExited() override;
    bool IsShowing() override;

    void Update() override;

private:
    void SetTitle(std::string_view titleKey, std::string_view iconName);
    void SetScore(Score mainScore, const std::optional<Score>& secondaryScore, std::string_view suffix = {});
    void SetShootoutScore(const std::optional<Score>& goals);
    void SetNextStepText(const std::string& text);
    void SetValues();
    void SetCountUpProgress(float progress);
    void Open(std::string_view animationTrigger, std::string newRecordDetails);

    Ref<Animator> animator;
    Ref<Text> header, scoreValue, penaltyScoreValue;
    Ref<Text> shootoutScore;
    Ref<Text> nextStepText;   ///< what the result means for the competition
    Ref<Text> continueLabel;  ///< after a draw, names the next phase, such as extra time
    Ref<Image> windowIcon;
    Ref<UI::Team> homeTeam, awayTeam;
    std::vector<Ref<GameResultWindowRow>> newStats;  ///< shots, on target, passes, corners, throw-ins, possession
    Ref<Object> continueButton, pauseButtons;
    Ref<Object> confetti;  ///< shown after a win
    Ref<CareerResult> careerResult;

    Ref<Game> match;
    bool isPauseWindow = false, isContinueClicked = false, isFollowedByPlay = false;
    float countUpProgress = 1;
    DisplayTimer displayTimer{"result"};
    std::string recordDetails;  // for DisplayRecord::details
};

}  // namespace Corvane::KeldarFootball
