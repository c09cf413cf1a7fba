#include "game/menu/pieces/LoCGroup.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<LoCGroup> kLoCGroup;
}

void LoCGroup::Describe(Type<LoCGroup>& type) {
    type.Field("title", &LoCGroup::groupName);
    type.Fields<&LoCGroup::glow, &LoCGroup::table, &LoCGroup::isDetailed>();
    type.Action("ExpandClicked", &LoCGroup::ExpandClicked);
    type.Action("CollapseClicked", &LoCGroup::CollapseClicked);
}

void LoCGroup::OnEnable() {
    Loc::LanguageChanged.Subscribe<&LoCGroup::LanguageChanged>(this);
    LanguageChanged();
}
void LoCGroup::OnDisable() { Loc::LanguageChanged.Unsubscribe<&LoCGroup::LanguageChanged>(this); }

void LoCGroup::SetGroupNum(int number) {
    groupNum = number;
    LanguageChanged();
}

void LoCGroup::LanguageChanged() {
    groupName->SetContent(GroupNumToFullName(groupNum));
    table->UpdateTexts();
}

void LoCGroup::Show(const SeasonTable& rows, std::span<const int> through, int mine) {
    std::vector<StandingsRow> shown;
    for (const SeasonProgressTeam& row : rows) {
        const bool goesOn = std::ranges::count(through, row.clubId) > 0;
        shown.push_back({row.clubId, isDetailed ? FiguresOf(row) : std::vector{row.NumMatches(), row.NumPoints()},
                         goesOn ? StandingsZone::Qualified : StandingsZone::None});
    }
    table->Show(shown, mine);
}

}  // namespace Corvane::KeldarFootball
