#pragma once

#include "engine/ui/Widgets.h"
#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball {

/// A row of a line-up: a footballer's name, shirt number and, optionally, position.
class QuickMatchRosterPlayer : public Component {
public:
    static void Describe(Type<QuickMatchRosterPlayer>& type);
    /// Fills the row. Rows with an odd `index` have a fainter background. `number` may be empty.
    void Setup(std::string_view position, std::string_view name, std::string_view number, int index);

private:
    Ref<Text> posText, numText, nameText;
    Ref<Graphic> background;
};

/// A team's line-up, with the captain marked.
class TeamRoster : public Component {
public:
    static void Describe(Type<TeamRoster>& type);
    void Show(const TeamDefinition& team);

    /// The abbreviated position of a row, such as "GK" for row 0, or an empty string after the eleventh row.
    static std::string_view PositionOf(int row);

private:
    QuickMatchRosterPlayer& GetOrCreateRow(size_t index);

    Asset<Template> rowTemplate;
    float rowSpacing = 54;
    bool showsPositions = false;        // shows the footballers' positions next to their numbers
    bool isCaptainMarkInFront = false;  // puts the captain's mark in front of his name, for the right side of a screen
    std::vector<Ref<QuickMatchRosterPlayer>> rows;
};

/// Shows the selected team's crest, name, region and rating. When the team changes, the rating counts up or down to its
/// new value.
class QuickMatchSelectedTeam : public Component {
public:
    static void Describe(Type<QuickMatchSelectedTeam>& type);
    void Setup(const TeamDefinition& newTeam);
    /// Updates the team's name and region after a language change.
    void UpdateTexts();
    void Update() override;

private:
    const TeamDefinition* team = nullptr;
    Ref<Text> overall, teamName, group;
    Ref<Image> logo;
    struct RatingAnimation {
        int from = 0, to = 0;
        float progress = 1;
    } ratingAnimation;
};

}  // namespace Corvane::KeldarFootball
