#include "game/match/director/Squads.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

/// Waits until the team's flag has loaded, or has failed to load.
Routine LoadFlag(const TeamDefinition& definition) {
    const auto isFinished = std::make_shared<bool>(false);
    LazyPicture::PicturePtr flag;
    if (definition.GetOrLoadFlag(flag, [isFinished](const LazyPicture::PicturePtr&) { *isFinished = true; })) co_return;
    co_await Until([known = isFinished.get()] { return *known; });
}

}  // namespace

Routine CreateSquad(Team& team, SquadSettings settings) {
    const TeamDefinition& definition = *settings.definition;
    team.teamDefinition = &definition;
    team.Setup(definition.id, team.teamSide, team.fieldSide);
    co_await LoadFlag(definition);
    Squad squad{.playerTemplate = settings.playerPrefab,
                .goalkeeperTemplate = settings.gkPrefab,
                .roster = Database::Get<PlayerDatabase>().GetPlayersByTeamId(definition.id),
                .jersey = settings.jersey,
                .goalkeeperJersey = settings.goalkeeperJersey,
                .captainId = settings.captainId,
                .hasShirtNumbers = settings.hasShirtNumbers};
    co_await team.CreatePlayers(std::move(squad));
}

}  // namespace Corvane::KeldarFootball
