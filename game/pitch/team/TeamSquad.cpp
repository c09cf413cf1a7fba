// Part of Team: creation of its footballers.

#include "engine/content/Content.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/FootballerLook.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

/// Creates the footballer for the next slot. If there is no template, the slot stays empty and the function returns
/// nullptr.
SoccerPlayer* Team::CreatePlayer(const std::string& address, const Squad& squad, const TeamFormationPosition& slot) {
    const size_t index = players.size();
    Object* object = address.empty() ? nullptr : GetWorld().Spawn(address, &GetObject());
    SoccerPlayer* player = object ? object->Get<SoccerPlayer>() : nullptr;
    players.push_back(player);
    if (!player) return nullptr;
    const TeamPlayerDefinition* definition = index < squad.roster.size() ? squad.roster[index] : nullptr;
    const TeamJersey* jersey = player->IsGoalkeeper() ? squad.goalkeeperJersey : squad.jersey;
    player->SetupData(this, int(index) + 1, definition);
    DressFootballer(*player, {.team = teamDefinition,
                              .player = definition,
                              .jersey = jersey,
                              .side = teamSide,
                              .isCaptain = definition && definition->playerId == squad.captainId,
                              .hasShirtNumber = squad.hasShirtNumbers});
    player->SetupFormation(slot, true);
    player->SetAngle(StartRotation(fieldSide));
    player->Controller()->SetAnimSpeed(GameBase::Settings().baseAnimSpeed);
    return player;
}

Routine Team::CreatePlayers(Squad squad) {
    const auto formation = GetWorld().GetService<Content>().Read<AITeamFormation>(aiFormation);
    if (!formation || std::exchange(isCreatingPlayers, true)) co_return;
    if (!squad.captainId) squad.captainId = Database::Get<PlayerDatabase>().GetTeamCaptainId(id);
    players.clear();
    players.reserve(formation->positions.size());
    const auto isKeeper = [](const TeamFormationPosition& slot) { return slot.type == TeamPositionType::Goalkeeper; };
    const auto keeperSlot = std::ranges::find_if(formation->positions, isKeeper);
    if (keeperSlot != formation->positions.end()) CreatePlayer(squad.goalkeeperTemplate, squad, *keeperSlot);
    SetupBrankarByFieldSide();
    for (const TeamFormationPosition& slot : formation->positions) {
        if (isKeeper(slot)) continue;
        co_await NextFrame();
        CreatePlayer(squad.playerTemplate, squad, slot);
    }
    isCreatingPlayers = false;
    if (teamAi) teamAi->SetupPlayers();
}

}  // namespace Corvane::KeldarFootball
