#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What a place means.
enum class StandingsZone { None, Up, Down, Qualified };

/// A club in a table, with its figures in the order of the table's columns.
struct StandingsRow {
    int clubId = 0;
    std::vector<int> figures;
    StandingsZone zone = StandingsZone::None;
};

/// A column of figures, by its middle.
struct StandingsColumn {
    static void Describe(Type<StandingsColumn>& type);
    std::string head;  ///< key of its text
    float at = 0;
    bool isSigned = false;  ///< "+3"
};

/// A table of clubs: place, crest, name, and whatever columns content gives it. It knows no competition.
class StandingsTable : public Component {
public:
    static void Describe(Type<StandingsTable>& type);
    /// `mine` is highlighted, and brought into view.
    void Show(std::span<const StandingsRow> rows, int mine);
    void UpdateTexts();

private:
    Object& LineAt(size_t place);
    Text& AddFigure(Object& line, float at) const;
    void Fill(Object& line, const StandingsRow& row, int place, bool isMine) const;

    Ref<ScrollView> list;
    Ref<Object> head;
    Asset<Template> row, figure;
    std::vector<StandingsColumn> columns;
    bool isShort = false;  // shows short names
    float step = 70;
    std::vector<Ref<Object>> lines;  // made when they are first needed
    std::vector<Ref<Text>> heads;
};

}  // namespace Corvane::KeldarFootball
