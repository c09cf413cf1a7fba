#include "game/pitch/team/Team.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Team> kTeam;
}

void Team::Describe(Type<Team>& type) {
    type.Fields<&Team::isPlayerControlled>();
    type.Field("branka", &Team::branka).MarkOptional();
    type.Fields<&Team::teamSide, &Team::fieldSide, &Team::aiFormation, &Team::id>();
}

std::span<const Ref<SoccerPlayer>> Team::Players() const { return players; }

void Team::OnCreate() {
    teamAi = GetObject().Get<TeamAIBase>();
    if (teamAi) teamAi->Setup(*this);
}

void Team::Setup(int teamId, TeamSide newTeamSide, FieldSide newFieldSide) {
    id = teamId;
    teamSide = newTeamSide;
    fieldSide = newFieldSide;
    if (teamAi) teamAi->SetupRegions();
}

// ---- Footballers ----

SoccerPlayer* Team::GetPlayer(int index) const {
    return index >= 0 && index < PlayerCount() ? players[size_t(index)].Get() : nullptr;
}

void Team::ForEachPlayer(const PlayerAction& action) const {
    for (SoccerPlayer* player : players) {
        if (player) action(*player);
    }
}

void Team::SetBrankar(SoccerPlayer* player) {
    if (!players.empty()) players[0] = player;
}

void Team::SetPlayers(std::span<SoccerPlayer* const> newPlayers) {
    players.assign(newPlayers.begin(), newPlayers.end());
    for (int slot = 0; slot < PlayerCount(); ++slot) {
        if (SoccerPlayer* player = GetPlayer(slot)) player->SetupData(this, slot + 1, player->PlayerDef());
    }
    if (teamAi) teamAi->OnPlayerSetup();
}

float Team::StartRotation(FieldSide side) {
    const Stadium* stadium = Stadium::Instance();
    return stadium ? stadium->StartRotation(side) : side == FieldSide::Left ? 90.0f : -90.0f;
}

void Team::SetupBrankarByFieldSide() {
    if (const Stadium* stadium = Stadium::Instance()) branka = stadium->GetBranka(fieldSide);
    SoccerPlayer* keeper = Brankar();
    if (!keeper || !branka) return;
    keeper->PlaceOnGround(branka->BrankarSpot());
    keeper->SetAngle(branka->BrankarAngle());
    keeper->Controller()->UpdateBasePosition(true);
    keeper->Controller()->UpdateBaseRotation(true);
    branka->SetBrankar(keeper);
}

void Team::SetupPlayersByFieldSide(bool resetPosition) {
    for (SoccerPlayer* player : FieldPlayers(players)) {
        player->ResetRegions(resetPosition);
        player->SetAngle(StartRotation(fieldSide));
    }
}

void Team::SwitchSide() {
    SetupBrankarByFieldSide();
    SetupPlayersByFieldSide(true);
    if (teamAi) teamAi->SwitchSide();
}

void Team::StartPlaying() {
    if (isPlaying) return;
    isPlaying = true;
    ForEachPlayer([](SoccerPlayer& player) { player.StartPlaying(); });
    if (teamAi) teamAi->InitAI();
}

// ---- Queries ----

bool Team::HasBall() const {
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->CurrentOrLastOwner() : nullptr;
    return owner && IsSameTeam(owner->ParentTeam(), this);
}

SoccerPlayer* Team::GetClosestPlayer(Vec3 position, const BallOwner* excludedPlayer, bool includeGoalkeeper,
                                     const std::function<bool(SoccerPlayer&)>& condition) const {
    SoccerPlayer* closest = nullptr;
    float closestDistance = std::numeric_limits<float>::max();
    for (SoccerPlayer* player : players) {
        if (!player || player == excludedPlayer || (player->IsGoalkeeper() && !includeGoalkeeper)) continue;
        const Vec3 offset = player->Position() - position;
        const float distance = glm::dot(offset, offset);
        if (distance >= closestDistance || (condition && !condition(*player))) continue;
        closest = player;
        closestDistance = distance;
    }
    return closest;
}

SoccerPlayer* Team::GetRandomPlayer(const BallOwner* excludedPlayer, bool includeGoalkeeper) const {
    const auto fits = [&](const SoccerPlayer* player) {
        return player && player != excludedPlayer && (includeGoalkeeper || !player->IsGoalkeeper());
    };
    const auto found = std::ranges::find_if(players, fits);
    return found == players.end() ? nullptr : found->Get();
}

SoccerPlayer* Team::GetPlayerByID(int playerId) const {
    const auto found = std::ranges::find_if(players, [&](const SoccerPlayer* p) { return p && p->ID() == playerId; });
    return found == players.end() ? nullptr : found->Get();
}

SoccerPlayer* Team::GetPlayerByFormation(TeamPositionType type, TeamPositionSide side) const {
    const auto fits = [&](const SoccerPlayer* player) {
        const TeamFormationPosition* slot = player ? player->AiFormationPosition() : nullptr;
        return slot && slot->type == type && slot->side == side;
    };
    const auto found = std::ranges::find_if(players, fits);
    return found == players.end() ? nullptr : found->Get();
}

}  // namespace Corvane::KeldarFootball
