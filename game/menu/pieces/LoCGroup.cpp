#include "game/menu/pieces/LoCGroup.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LoCGroup> kLoCGroup;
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

void LoCGroup::Show(const SeasonTable& standings, std::span<const int> qualifiedClubIds, int playerClubId) {
    std::vector<StandingsRow> tableRows;
    for (const SeasonProgressTeam& row : standings) {
        const bool isQualified = std::ranges::count(qualifiedClubIds, row.clubId) > 0;
        tableRows.push_back({row.clubId,
                             isDetailed ? StandingsValues(row) : std::vector{row.NumMatches(), row.NumPoints()},
                             isQualified ? StandingsZone::Qualified : StandingsZone::None});
    }
    table->Show(tableRows, playerClubId);
}

}  // namespace Corvane::KeldarFootball
