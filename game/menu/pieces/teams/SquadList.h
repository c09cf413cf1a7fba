#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/menu/pieces/RowList.h"
#include "game/modes/PlayerStats.h"

namespace Corvane::KeldarFootball {

/// A shirt with a number. The number is dark on light shirts, and light on dark shirts.
class SquadShirt : public Component {
public:
    static void Describe(Type<SquadShirt>& type);
    /// Shows a shirt in the team's colour or, for the goalkeeper (`lineupIndex` 0), in the goalkeeper's colour.
    void Show(Color teamColor, int lineupIndex, int number);

private:
    Ref<Image> shirt;
    Ref<Text> numberText;
};

enum class SquadStat { Played, Goals, Assists, Points, Rating };

/// A footballer's value in a statistic, or 0 if he hasn't played. SquadStat::Points is the sum of goals and assists.
float StatValue(const PlayerStats& stats, SquadStat stat);

/// Formats the value of a statistic. Ratings below 10 have one decimal, all other values have none.
std::string StatText(float value, SquadStat stat);

struct SquadMember {
    const TeamPlayerDefinition* player = nullptr;
    int lineupIndex = 0;  ///< position in the line-up; 0 is the goalkeeper
    PlayerStats stats;
};

/// Sorts footballers by a statistic. Ties in points are broken by goals, and ties in goals by assists.
struct SquadSortOrder {
    SquadStat primaryStat = SquadStat::Points;
    bool isDescending = true;
    bool operator()(const SquadMember& a, const SquadMember& b) const;
};

/// A column of numbers. Tapping its header sorts the list by this column.
struct SquadColumn {
    static void Describe(Type<SquadColumn>& type);
    Ref<Text> header;
    SquadStat stat = SquadStat::Played;
};

/// A team's starting eleven with their stats in a competition. The template defines the columns.
class SquadList : public RowList {
public:
    static void Describe(Type<SquadList>& type);
    /// Shows the footballers of a team who have an entry in `stats`. If `stats` is nullptr, shows all footballers, but
    /// without numbers.
    void Show(const TeamDefinition& team, const TeamStats* stats, Color newShirtColor);

    /// Sorts the list by a statistic, highest value first. A second call with the same statistic reverses the order.
    void Sort(SquadStat stat);
    /// Sorts by position in the line-up.
    void SortDefault();

private:
    void AddRowCells(Object& row) const override;
    void FillRow(Object& row, const SquadMember& member, size_t rowIndex) const;
    void UpdateRows();

    std::vector<SquadColumn> columns;
    Asset<Template> numberCellTemplate;
    bool listsForwardsFirst = false;

    Color shirtColor;
    bool hasStats = false;
    std::vector<SquadMember> squad;
    std::optional<SquadSortOrder> sortOrder;  // empty while the list is sorted by line-up
};

}  // namespace Corvane::KeldarFootball
