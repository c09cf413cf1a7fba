#include "game/modes/TeamCustomizationProgress.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/texts/NameRule.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kMaxShirtNumber = 99;

bool IsInSquad(int playerId, int teamId) {
    return playerId > 0 && Database::Get<PlayerDatabase>().GetTeamPlayerById(playerId, teamId);
}

int FindChosenCaptain(int teamId, bool) {
    const TeamCustomizationTeam* team = TeamCustomizationProgress::Instance().GetTeamById(teamId);
    return team && IsInSquad(team->captainId, teamId) ? team->captainId : 0;
}

/// Lets PlayerDatabase look up the captains that the player has chosen.
const bool kIsRegistered = (PlayerDatabase::chosenCaptainIdProvider = &FindChosenCaptain, true);

}  // namespace

void TeamCustomizationPlayer::Describe(Type<TeamCustomizationPlayer>& type) {
    type.Fields<&TeamCustomizationPlayer::id, &TeamCustomizationPlayer::firstName, &TeamCustomizationPlayer::lastName,
                &TeamCustomizationPlayer::jerseyNumber, &TeamCustomizationPlayer::teamId>();
}

void TeamCustomizationTeam::Describe(Type<TeamCustomizationTeam>& type) {
    type.Fields<&TeamCustomizationTeam::id, &TeamCustomizationTeam::captainId, &TeamCustomizationTeam::teamName,
                &TeamCustomizationTeam::teamAbbreviation>();
}

void TeamCustomizationSave::Describe(Type<TeamCustomizationSave>& type) {
    type.Fields<&TeamCustomizationSave::customPlayers, &TeamCustomizationSave::customTeams,
                &TeamCustomizationSave::version>();
}

TeamCustomizationProgress& TeamCustomizationProgress::Instance() {
    auto& store = ProgressManager::Instance().Get<TeamCustomizationProgress>();
    if (!store._loaded) {
        store.LoadProgress();
        store._loaded = true;  // an unreadable file counts as empty
    }
    return store;
}

/// Sanitizes all names with the rules of their input fields, because the file may have been modified outside the game.
void TeamCustomizationProgress::OnSaveFileLoadSuccess() {
    for (auto& [id, player] : save.customPlayers) {
        player.id = id;
        player.firstName = NameRule::PersonName.Sanitize(player.firstName);
        player.lastName = NameRule::PersonName.Sanitize(player.lastName);
        if (player.jerseyNumber < 1 || player.jerseyNumber > kMaxShirtNumber) player.teamId = 0;
    }
    for (auto& [id, team] : save.customTeams) {
        team.id = id;
        team.teamName = NameRule::ClubName.Sanitize(team.teamName);
        team.teamAbbreviation = NameRule::Abbreviation.Sanitize(team.teamAbbreviation);
    }
}

// ---- Changes ----

bool TeamCustomizationProgress::SetPlayer(const TeamPlayerDefinition& player,
                                          const TeamDisplay::NameAndNumber& nameAndNumber) {
    if (nameAndNumber == TeamDisplay::NameAndNumberOf(player)) return false;
    const TeamDisplay::NameAndNumber defaults = TeamDisplay::DefaultNameAndNumberOf(player);
    TeamCustomizationPlayer* existing = save.customPlayers.Find(player.playerId);
    TeamCustomizationPlayer updated = existing ? *existing : TeamCustomizationPlayer();
    updated.id = player.playerId;
    updated.firstName = nameAndNumber.firstName;
    updated.lastName = nameAndNumber.lastName;
    if (nameAndNumber.number != defaults.number || updated.teamId == player.teamId) {
        updated.jerseyNumber = nameAndNumber.number;
        updated.teamId = nameAndNumber.number == defaults.number ? 0 : player.teamId;
    }
    const bool hasDefaultName = updated.firstName == defaults.firstName && updated.lastName == defaults.lastName;
    if (hasDefaultName && updated.teamId == 0) return RemovePlayer(player.playerId);
    save.customPlayers[player.playerId] = updated;
    if (!IsTeamEdited(player.teamId)) save.customTeams[player.teamId].id = player.teamId;
    return true;
}

void TeamCustomizationProgress::SetTeam(int teamId, int captainId, std::string_view teamName,
                                        std::string_view teamAbbreviation) {
    save.customTeams[teamId] = {teamId, captainId, std::string(teamName), std::string(teamAbbreviation)};
}
void TeamCustomizationProgress::SetCaptain(int teamId, int captainId) {
    TeamCustomizationTeam& team = save.customTeams[teamId];
    team.id = teamId;
    team.captainId = captainId;
}

void TeamCustomizationProgress::Clear() {
    save.customPlayers.Clear();
    save.customTeams.Clear();
}

}  // namespace Corvane::KeldarFootball
