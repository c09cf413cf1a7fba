#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/menu/pieces/RowList.h"
#include "game/modes/PlayerStats.h"

namespace Corvane::KeldarFootball {

/// A shirt with its number, dark on light colours and light on dark ones.
class SquadShirt : public Component {
public:
    static void Describe(Type<SquadShirt>& type);
    /// `place`: 0 is the goalkeeper, whose shirt has a colour of its own.
    void Show(Color teamColor, int place, int number);

private:
    Ref<Image> shirt;
    Ref<Text> numberText;
};

enum class SquadStat { Played, Goals, Assists, Points, Rating };

/// A footballer's value in a statistic; 0 if he hasn't played. Points are goals plus assists.
float FigureOf(const PlayerStats& stats, SquadStat figure);

/// Ratings below 10 have one decimal, halves rounded to even. Everything else is a whole number.
std::string FigureText(float value, SquadStat figure);

/// A footballer in the list.
struct SquadMember {
    const TeamPlayerDefinition* player = nullptr;
    int place = 0;  ///< in the line-up; 0 is the goalkeeper
    PlayerStats stats;
};

/// Sorts by a statistic. Equal points are decided by goals, and equal goals by assists.
struct UserProfileComparer {
    SquadStat figure = SquadStat::Points;
    bool mostFirst = true;
    bool operator()(const SquadMember& a, const SquadMember& b) const;
};

/// A column of numbers. A button on its header sorts by them: "SquadList.SortGoals".
struct SquadColumn {
    static void Describe(Type<SquadColumn>& type);
    Ref<Text> head;
    SquadStat figure = SquadStat::Played;
};

/// A team's eleven with their stats in a competition, in the columns that the template defines.
class SquadList : public RowList {
public:
    static void Describe(Type<SquadList>& type);
    /// Shows a team. Footballers missing in `stats` are left out. If it is nullptr, all are shown without numbers.
    void Show(const TeamDefinition& team, const TeamStats* stats, Color shirts);

    /// Sorts by a statistic, highest first. A second call reverses the order.
    void Sort(SquadStat figure);
    /// Sorts the footballers by the line-up.
    void SortDefault();

private:
    void AddRowParts(Object& line) const override;
    void Fill(Object& line, const SquadMember& man, size_t place) const;
    void ShowMen();

    std::vector<SquadColumn> columns;
    Asset<Template> figure;
    bool startsWithForwards = false;

    Color shirtColor;
    bool hasStats = false;
    std::vector<SquadMember> squad;
    std::optional<UserProfileComparer> order;  // empty for the order of the line-up
};

}  // namespace Corvane::KeldarFootball
