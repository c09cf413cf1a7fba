#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// What a place means.
enum class StandingsZone { None, Up, Down, Qualified };

/// A club in a table, with its figures in the order of the table's columns.
struct StandingsRow {
    int clubId = 0;
    std::vector<int> figures;
    StandingsZone zone = StandingsZone::None;
    std::vector<MatchOutcome> last = {};  ///< its last results, the newest first; for tables that show them
};

/// The figures of a row in a league: played, won, drawn, lost, scored, conceded, difference, points.
std::vector<int> FiguresOf(const SeasonProgressTeam& row);

/// A column of figures, by its middle: from the left edge, or below 0 from the right one.
struct StandingsColumn {
    static void Describe(Type<StandingsColumn>& type);
    std::string head;  ///< key of its text
    float at = 0;
    bool isSigned = false;  ///< "+3"
};

/// A table of clubs: place, crest, name, whatever columns content gives it, and at the right end the last results if it
/// says how they look. It knows no competition.
class StandingsTable : public RowList {
public:
    static void Describe(Type<StandingsTable>& type);
    /// `mine` is highlighted, and brought into view.
    void Show(std::span<const StandingsRow> rows, int mine);
    void UpdateTexts();

private:
    void Furnish(Object& line) const override;
    void Fill(Object& line, const StandingsRow& row, int place, bool isMine) const;

    Ref<Object> head;
    Asset<Template> figure;
    Asset<Template> results;  // a FormRow; none: the table has no such column
    std::vector<StandingsColumn> columns;
    bool isShort = false;  // shows short names
    std::vector<Ref<Text>> heads;
};

}  // namespace Corvane::KeldarFootball
