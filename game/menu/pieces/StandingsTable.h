#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// What a final position leads to.
enum class StandingsZone { None, Up, Down, Qualified };

/// A club in a table, with its numbers in the order of the table's columns.
struct StandingsRow {
    int clubId = 0;
    std::vector<int> figures;
    StandingsZone zone = StandingsZone::None;
    std::vector<MatchOutcome> last = {};  ///< its latest results, newest first; for tables that show them
};

/// The numbers of a club in a league: played, won, drawn, lost, scored, conceded, difference, points.
std::vector<int> FiguresOf(const SeasonProgressTeam& row);

/// A column of numbers. `at`: distance of its centre from the left edge; if negative, from the right.
struct StandingsColumn {
    static void Describe(Type<StandingsColumn>& type);
    std::string head;  ///< text key
    float at = 0;
    bool isSigned = false;  ///< such as "+3"
};

/// A table of clubs in any competition: position, crest, name, the template's columns, and optionally the latest
/// results.
class StandingsTable : public RowList {
public:
    static void Describe(Type<StandingsTable>& type);
    /// `mine`: the club to highlight and scroll to.
    void Show(std::span<const StandingsRow> rows, int mine);
    void UpdateTexts();

private:
    void AddRowParts(Object& line) const override;
    void Fill(Object& line, const StandingsRow& row, int place, bool isMine) const;

    Ref<Object> head;
    Asset<Template> figure;
    Asset<Template> results;  // a FormRow; if empty, the table has no such column
    std::vector<StandingsColumn> columns;
    bool isShort = false;  // shows short names
    std::vector<Ref<Text>> heads;
};

}  // namespace Corvane::KeldarFootball
