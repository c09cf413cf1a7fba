#pragma once

#include "engine/ui/Widgets.h"
#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball {

/// A footballer's row in a line-up, with his name, his number and, optionally, his position.
class QuickMatchRosterPlayer : public Component {
public:
    static void Describe(Type<QuickMatchRosterPlayer>& type);
    /// `number` may be empty. Odd rows have a fainter background.
    void Setup(std::string_view position, std::string_view name, std::string_view number, int index);

private:
    Ref<Text> posText, numText, nameText;
    Ref<Graphic> background;
};

/// A team's eleven with their current names. The captain is marked.
class TeamRoster : public Component {
public:
    static void Describe(Type<TeamRoster>& type);
    void Show(const TeamDefinition& team);

    /// The abbreviated position of a row, such as "GK" for row 0. Empty after the eleventh row.
    static std::string_view PositionOf(int row);

private:
    QuickMatchRosterPlayer& RowAt(size_t index);

    Asset<Template> rowTemplate;
    float step = 54;
    bool showsPositions = false;        // shows the footballers' positions next to their numbers
    bool isCaptainMarkInFront = false;  // puts the captain's mark in front of his name, for the right side of a screen
    std::vector<Ref<QuickMatchRosterPlayer>> rows;
};

/// The selected team with its crest, name, region, and a rating that counts from the last team's to its own.
class QuickMatchSelectedTeam : public Component {
public:
    static void Describe(Type<QuickMatchSelectedTeam>& type);
    void Setup(const TeamDefinition& newTeam);
    /// Updates the team's name and region. Call this when the language has changed.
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
