#include "game/menu/teameditor/TeamCustomizationPlayers.h"

#include "game/foundation/basics/Core.h"
#include "game/menu/teameditor/TeamIds.h"
#include "game/modes/Tally.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<TeamCustomizationPlayers> kTeamCustomizationPlayers;
}

void TeamCustomizationPlayers::PlayerStored(const TeamCustomizationCustomPlayer& row) {
    if (!row.IsDefault()) Count();
}
void TeamCustomizationPlayers::CaptainStored() { Count(); }
void TeamCustomizationPlayers::AllPlayersDiffer() { Tally::UpdateAchiev(Core::AchievementTeamManagementFullTeamId); }

/// Counts only the first edit after a change of team. Each club or nation also counts once by itself.
void TeamCustomizationPlayers::Count() {
    if (std::exchange(lastEditedTeamId, Team().id) == Team().id) return;
    Tally::UpdateAchiev(Core::AchievementTeamManagementAnyTeamId);
    if (TeamIds::Edited.Has(Team().id)) return;
    TeamIds::Edited.Add(Team().id);
    const bool isClub = Team().type == TeamType::Club;
    Tally::UpdateAchiev(isClub ? Core::AchievementTeamManagementClubsId : Core::AchievementTeamManagementNationsId);
}

}  // namespace Corvane::KeldarFootball
