#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// The consequence of a club's final position.
enum class StandingsZone { None, Promotion, Relegation, Qualified };

/// A club's row in the table. `values` are in the order of the columns.
struct StandingsRow {
    int clubId = 0;
    std::vector<int> values;
    StandingsZone zone = StandingsZone::None;
    std::vector<MatchOutcome> recentResults = {};  ///< newest first; only for tables that show them
};

/// A club's values for the league table: played, won, drawn, lost, goals for, goals against, goal difference and
/// points.
std::vector<int> StandingsValues(const SeasonProgressTeam& row);

/// A column of numbers. `centerX` is the distance of its centre from the left edge or, if negative, from the right
/// edge. If it is 0 for all columns, they are spread over the space to the right of the names.
struct StandingsColumn {
    static void Describe(Type<StandingsColumn>& type);
    std::string headerKey;  ///< text key of the header
    float centerX = 0;
    bool isSigned = false;  ///< shows the sign, such as "+3"
};

/// A table that ranks the clubs of a competition. Shows each club's position, crest and name, and the columns that the
/// template defines.
class StandingsTable : public RowList {
public:
    static void Describe(Type<StandingsTable>& type);
    /// Shows the table. Highlights the club `playerClubId` and scrolls to it.
    void Show(std::span<const StandingsRow> rows, int playerClubId);
    void UpdateTexts();

private:
    void AddRowCells(Object& row) const override;
    Text& AddColumnText(Object& row, size_t column) const;
    void FillRow(Object& row, const StandingsRow& standing, int position, bool isPlayerClub) const;

    Ref<Object> headerRow;
    Asset<Template> numberCellTemplate;
    Asset<Template> recentResultsTemplate;  // a RecentResultsRow; if empty, the table has no such column
    std::vector<StandingsColumn> columns;
    bool usesShortNames = false;  // shows abbreviated names
    Color playerColor;            // the colour of the player's club
    std::vector<Ref<Text>> headerTexts;
};

}  // namespace Corvane::KeldarFootball
