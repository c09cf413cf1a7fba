/*
 * Keeps a sorted list of teams in step with a strip of name texts, where the same index means the
 * same team in both. Selections go through the strip, whose CellSelected event makes ShowTeam
 * update the badge and ratings. Setup must run before a team can be selected, as it fills the
 * list.
 */
#include "game/legacy/menu/TeamSelectMenu.h"

#include "engine/base/Text.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TeamSelectMenu> kTeamSelectMenu;
constexpr float kScrollDuration = 0.25f;
}  // namespace

void TeamSelectMenu::Describe(Type<TeamSelectMenu>& type) {
    type.Field("background", &TeamSelectMenu::bg);
    type.Fields<&TeamSelectMenu::logoGroup>();
    type.Field("logo", &TeamSelectMenu::teamLogo);
    type.Field("ratings", &TeamSelectMenu::stats);
    type.Fields<&TeamSelectMenu::nameStrip>();
    type.Field("name", &TeamSelectMenu::teamNameTemplate);
    type.Fields<&TeamSelectMenu::activeOnlyObjects, &TeamSelectMenu::animator>();
    type.Action("LeftClicked", &TeamSelectMenu::LeftClicked);
    type.Action("RightClicked", &TeamSelectMenu::RightClicked);
}

void TeamSelectMenu::OnCreate() { nameStrip->CellSelected.Subscribe<&TeamSelectMenu::ShowTeam>(this); }

// ---- List of teams ----

void TeamSelectMenu::Setup(TeamType type) {
    teams = Database::Get<TeamDatabase>().GetTeamsByType(type);
    ShowTeamNames();
    nameStrip->SelectCellByIndex(0, false, 0);
}

void TeamSelectMenu::UpdateTexts() {
    if (!SelectedTeam()) return;
    // Saves the id because sorting moves the teams, after which the old index may belong to
    // another team.
    const int id = SelectedTeam()->id;
    ShowTeamNames();
    SelectTeamById(id);
}

// Sorts the list in place but leaves the selected index alone, so callers must select a team
// afterwards.
void TeamSelectMenu::ShowTeamNames() {
    const std::string language = Loc::CurrentLanguageLabel();
    std::ranges::sort(teams, [&](const TeamDefinition* a, const TeamDefinition* b) {
        return CompareTexts(TeamDisplay::NameOf(*a), TeamDisplay::NameOf(*b), language) < 0;
    });
    // Adds texts only when the list is longer than any before. After a change from 30 teams to 20,
    // the last 10 texts remain and are blanked below.
    while (nameTexts.size() < teams.size()) {
        nameTexts.emplace_back(GetWorld().Spawn(teamNameTemplate.Address(), &nameStrip->GetObject())->Get<Text>());
    }
    for (size_t i = 0; i < nameTexts.size(); ++i) {
        nameTexts[i]->SetContent(i < teams.size() ? TeamDisplay::NameOf(*teams[i]) : "");
    }
    nameStrip->SetCellCount(int(teams.size()));
}

// ---- Selected team ----

bool TeamSelectMenu::SelectTeamById(int id) {
    const auto found = std::ranges::find(teams, id, &TeamDefinition::id);
    if (found == teams.end()) return false;
    nameStrip->SelectCellByIndex(int(found - teams.begin()), false, 0);
    return true;
}

void TeamSelectMenu::SelectRandom() {
    nameStrip->SelectCellByIndex(GetWorld().random.Range(0, int(teams.size())), false, kScrollDuration);
}

void TeamSelectMenu::ScrollBy(int offset) {
    const int count = int(teams.size());
    // Wraps around at both ends. Adding count keeps the sum from going negative: with 20 teams, a
    // step left from 0 gives 19 % 20 = 19, and a step right from 19 gives 40 % 20 = 0.
    nameStrip->SelectCellByIndex((nameStrip->SelectedIndex() + offset + count) % count, true, kScrollDuration);
}

void TeamSelectMenu::ShowTeam(int teamIndex) {
    // Requires a valid index, so the list must already be filled when the strip reports a
    // selection.
    const TeamDefinition& team = *teams[size_t(teamIndex)];
    teamLogo->SetSprite(TeamDisplay::BadgeOf(team));
    stats->SetStats(team.stats.attack, team.stats.midfield, team.stats.defense);
    animator->SetTrigger("turn");
}

void TeamSelectMenu::SetIsActive(bool active) {
    constexpr float kActiveAlpha = 1, kInactiveAlpha = 0.65f, kInactiveBadgeAlpha = 0.5f;
    isActive = active;
    bg->color.a = active ? kActiveAlpha : kInactiveAlpha;
    logoGroup->alpha = active ? 1 : kInactiveBadgeAlpha;
    // Stops the name strip from taking pointer input while inactive. A click handled by the
    // carousel itself then raises TappedWhileInactive instead of moving to the next team.
    nameStrip->GetObject().Get<TouchCatcher>()->receivesPointerEvents = active;
    for (Object* mark : activeOnlyObjects) mark->SetActive(active);
}

}  // namespace Corvane::KeldarFootball
