#pragma once

#include "engine/animation/Animator.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/widgets/TeamStat.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A carousel of teams: the badge and the ratings of one, and a strip with the names of all. A finger drags it, and two
/// arrows turn it round and round. Where there are several, one is active; a tap on that one turns it too.
class TeamSelectMenu : public Component, public ClickHandler {
public:
    static void Describe(Type<TeamSelectMenu>& type);

    /// Shows all nations or all clubs, in the order of their names, with the first one selected.
    void Setup(TeamType type);
    /// False, and nothing changes, if the team is not among them.
    bool SelectTeamById(int id);
    void SelectRandom();
    /// None before the first Setup.
    const TeamDefinition* Team() const { return teams.empty() ? nullptr : teams[size_t(strip->SelectedIndex())]; }

    void LeftClicked() { Turn(-1); }
    void RightClicked() { Turn(1); }
    void SetIsActive(bool active);
    Event<> Tapped;  ///< while it is not active

    /// Call it after a change of language, which also changes the order.
    void UpdateTexts();
    void OnPointerClick(const PointerEvent&) override { isActive ? RightClicked() : Tapped.Raise(); }
    void OnCreate() override;

private:
    void ShowNames();
    void ShowTeam(int place);
    void Turn(int by);

    Ref<Panel> bg;
    Ref<Group> badge;
    Ref<Image> teamLogo;
    Ref<TeamStatsUI> stats;
    Ref<SnapScroll> strip;
    Asset<Template> teamName;
    std::vector<Ref<Object>> marks;  ///< what only the active one shows: arrows, light and borders
    Ref<Animator> animator;

    TeamDatabase::Teams teams;
    std::vector<Ref<Text>> names;  ///< as many as were ever needed
    bool isActive = true;
};

}  // namespace Corvane::KeldarFootball
