#pragma once

#include "engine/animation/Animator.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/widgets/TeamStat.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A carousel for selecting a team. It shows the selected team's badge and ratings, and a strip of team names that can
/// be dragged or scrolled with arrows. If a screen has several carousels, only one of them accepts input at a time.
class TeamSelectMenu : public Component, public ClickHandler {
public:
    static void Describe(Type<TeamSelectMenu>& type);

    /// Displays all nations or all clubs, sorted by name, and selects the first one.
    void Setup(TeamType type);
    /// Selects the team with this id. Returns false if it isn't in the list.
    bool SelectTeamById(int id);
    void SelectRandom();
    /// The selected team, or nullptr before the first call of Setup.
    const TeamDefinition* SelectedTeam() const {
        return teams.empty() ? nullptr : teams[size_t(nameStrip->SelectedIndex())];
    }

    void LeftClicked() { ScrollBy(-1); }
    void RightClicked() { ScrollBy(1); }
    void SetIsActive(bool active);
    Event<> TappedWhileInactive;  ///< raised when the carousel is tapped while it is inactive

    /// Call after a language change, because the teams are sorted by their localized names.
    void UpdateTexts();
    void OnPointerClick(const PointerEvent&) override { isActive ? RightClicked() : TappedWhileInactive.Raise(); }
    void OnCreate() override;

private:
    void ShowTeamNames();
    void ShowTeam(int teamIndex);
    void ScrollBy(int offset);

    Ref<Panel> bg;
    Ref<Group> logoGroup;
    Ref<Image> teamLogo;
    Ref<TeamStatsUI> stats;
    Ref<SnapScroll> nameStrip;
    Asset<Template> teamNameTemplate;
    std::vector<Ref<Object>> activeOnlyObjects;  ///< shown only while active: arrows, highlight and borders
    Ref<Animator> animator;

    TeamDatabase::Teams teams;
    std::vector<Ref<Text>> nameTexts;  ///< reused, never removed
    bool isActive = true;
};

}  // namespace Corvane::KeldarFootball
