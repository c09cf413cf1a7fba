#pragma once

#include "engine/animation/Animator.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/widgets/TeamStat.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A carousel of teams: the badge and ratings of the selected team, and a strip with the names of all teams. The strip
/// can be dragged, or scrolled with two arrows. If a screen has several carousels, only one of them is active. Tapping
/// the active carousel also scrolls it.
class TeamSelectMenu : public Component, public ClickHandler {
public:
    static void Describe(Type<TeamSelectMenu>& type);

    /// Shows all nations or all clubs, sorted by name, and selects the first one.
    void Setup(TeamType type);
    /// Selects a team. Returns false if the team isn't in the list.
    bool SelectTeamById(int id);
    void SelectRandom();
    /// The selected team, or nullptr before the first Setup.
    const TeamDefinition* SelectedTeam() const {
        return teams.empty() ? nullptr : teams[size_t(strip->SelectedIndex())];
    }

    void LeftClicked() { Scroll(-1); }
    void RightClicked() { Scroll(1); }
    void SetIsActive(bool active);
    Event<> Tapped;  ///< raised when the carousel is tapped while it is inactive

    /// Call this after a language change, because the sort order depends on the language.
    void UpdateTexts();
    void OnPointerClick(const PointerEvent&) override { isActive ? RightClicked() : Tapped.Raise(); }
    void OnCreate() override;

private:
    void ShowNames();
    void ShowTeam(int index);
    void Scroll(int offset);

    Ref<Panel> bg;
    Ref<Group> badge;
    Ref<Image> teamLogo;
    Ref<TeamStatsUI> stats;
    Ref<SnapScroll> strip;
    Asset<Template> teamNameTemplate;
    std::vector<Ref<Object>> marks;  ///< shown only while active: arrows, highlight and borders
    Ref<Animator> animator;

    TeamDatabase::Teams teams;
    std::vector<Ref<Text>> nameTexts;  ///< reused, never removed
    bool isActive = true;
};

}  // namespace Corvane::KeldarFootball
