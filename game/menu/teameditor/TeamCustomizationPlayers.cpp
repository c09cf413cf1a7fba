#include "game/menu/teameditor/TeamCustomizationPlayers.h"

#include "game/foundation/basics/Core.h"
#include "game/menu/teameditor/StoredTeamIds.h"
#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TeamCustomizationPlayers> kTeamCustomizationPlayers;
}

void TeamCustomizationPlayers::OnPlayerSaved(const TeamCustomizationCustomPlayer& row) {
    if (!row.IsDefault()) CountForAchievements();
}
void TeamCustomizationPlayers::OnCaptainSaved() { CountForAchievements(); }
void TeamCustomizationPlayers::OnAllPlayersEdited() {
    ProgressEvents::UpdateAchiev(Core::AchievementTeamManagementFullTeamId);
}

/// Counts an edited team for the achievements. The achievements for clubs and nations count each team only once.
void TeamCustomizationPlayers::CountForAchievements() {
    if (std::exchange(lastEditedTeamId, Team().id) == Team().id) return;
    ProgressEvents::UpdateAchiev(Core::AchievementTeamManagementAnyTeamId);
    if (StoredTeamIds::Edited.Contains(Team().id)) return;
    StoredTeamIds::Edited.Add(Team().id);
    const bool isClub = Team().type == TeamType::Club;
    ProgressEvents::UpdateAchiev(isClub ? Core::AchievementTeamManagementClubsId
                                        : Core::AchievementTeamManagementNationsId);
}

}  // namespace Corvane::KeldarFootball
