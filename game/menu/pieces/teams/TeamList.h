#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/catalogue/modes/Cups.h"
#include "game/menu/pieces/teams/QuickMatchScrollRect.h"

namespace Corvane::KeldarFootball {

/// The teams of a region, sorted by name.
std::vector<const TeamDefinition*> SelectableTeams(TeamType type, TeamTypeFlag region, int excludedTeamId = 0);
std::vector<const TeamDefinition*> SelectableTeams(const Cup& cup);

/// A tile with a team's crest and short name.
class QuickMatchTeam : public Component, public ClickHandler {
public:
    static void Describe(Type<QuickMatchTeam>& type);

    void Setup(const TeamDefinition& newTeam, bool isEdited);
    void LoadLogo();
    void UpdateName();
    void Select(bool selected);
    const TeamDefinition* Team() const { return team; }
    Event<QuickMatchTeam&> Clicked;

    void OnPointerClick(const PointerEvent&) override { Clicked.Raise(*this); }

private:
    const TeamDefinition* team = nullptr;
    Ref<Image> logo;
    Ref<Text> nameText;
    Ref<Object> editedImg;  ///< shown if the player has edited the team
    Ref<Panel> frame;
};

/// A list in which the player selects a team. Arrows switch between regions. One team is always selected.
class TeamList : public Component {
public:
    static void Describe(Type<TeamList>& type);

    /// Raised when a team is selected, by the player or by code, even if it was already selected.
    Event<const TeamDefinition&> TeamSelected;
    std::function<bool()> isInputBlocked;   ///< taps are ignored while it returns true
    std::function<bool(int)> isTeamEdited;  ///< returns whether to mark a team as edited
    int excludedTeamId = 0;                 ///< ID of a team that is offered in no region; ignored for cups
    int defaultIndex = 0;                   ///< index of the team that is selected by default

    const TeamDefinition* SelectedTeam() const { return selectedTile ? selectedTile->Team() : nullptr; }
    TeamType CurrentTeamType() const { return teamType; }
    int TeamCount() const { return int(teams.size()); }
    const TeamDefinition& TeamAt(int index) const { return *teams[size_t(index)]; }
    const Object& TileObjectAt(int index) { return GetOrCreateTile(size_t(index)).GetObject(); }
    /// Whether some tiles or their crests are still loading.
    bool IsLoadingTiles() const { return !pendingTiles.empty(); }
    TeamTypeFlag Region() const { return region; }
    /// The region in which a team is listed.
    static TeamTypeFlag RegionOf(const TeamDefinition& team);

    /// Switches to a team's region, scrolls to the team and selects it. Does nothing if the team doesn't exist.
    void ShowTeam(int teamId);
    /// Shows a region and selects the team `teamId`. If that team isn't in the region, selects the default team.
    void ShowRegion(TeamType newType, TeamTypeFlag newRegion, int teamId = 0);
    void ShowCup(const Cup& newCup, int teamId = 0);
    void SwitchType(TeamType newType) {
        if (newType != teamType) ShowRegion(newType, region);
    }
    /// Switches to the next or previous region. Wraps around at both ends.
    void SwitchGroup(bool forward);
    /// Selects a random team from a random region, but none of the teams in `excludedTeamIds`.
    void SelectRandomTeam(TeamType newType, std::initializer_list<int> excludedTeamIds);
    /// Updates the tiles. Call this after the language or the edited teams have changed.
    void Refresh();

    void Update() override;

private:
    void ReplaceTeams(std::vector<const TeamDefinition*> newTeams, std::string_view titleKey);
    void SelectTeamOrDefault(int teamId);
    QuickMatchTeam& GetOrCreateTile(size_t index);
    void PrioritizePendingTiles(size_t centerIndex);
    void SelectTile(QuickMatchTeam& tile);
    void OnTileClicked(QuickMatchTeam& tile);

    Ref<QuickMatchScrollRect> list;
    Ref<Text> regionName;
    std::vector<Ref<Object>> arrows;  ///< switch between regions; hidden for a cup
    Asset<Template> tileTemplate;
    Vec2 step{192, 176};
    std::vector<const TeamDefinition*> teams;
    std::vector<Ref<QuickMatchTeam>> tiles;  // in the order of `teams`; created on demand
    std::vector<size_t> pendingTiles;        // indices of empty tiles; filled from the back
    TeamType teamType = TeamType::Club;
    TeamTypeFlag region = TeamTypeFlag::None;
    const Cup* cup = nullptr;  // nullptr while a region is shown
    Ref<QuickMatchTeam> selectedTile;
};

}  // namespace Corvane::KeldarFootball
