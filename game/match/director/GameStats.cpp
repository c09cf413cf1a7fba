#include "game/match/director/GameStats.h"

#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GameStats> kGameStats;
}

TeamStatsSummary GameStats::CreateSummary(TeamSide side) const {
    const GameTeamStats& team = Stats(side);
    const double total = Stats(TeamSide::Home).possession + Stats(TeamSide::Away).possession;
    return {.shots = team.shots,
            .shotsOnTarget = team.ShotsOnTarget(),
            .passes = team.passes,
            .completedPasses = team.completedPasses,
            .saves = team.saves,
            .corners = team.corners,
            .throwIns = team.throwIns,
            .possession = total > 0 ? int(std::nearbyint(team.possession * 100 / total)) : 0};
}

// ---- Possession ----

void GameStats::StartLogging() { possessionStartTime = GetWorld().clock.RealTime(); }

void GameStats::StopLogging() {
    AddPosession();
    sideInPossession.reset();
}

void GameStats::AddPossessionOnPause() {
    AddPosession();
    StartLogging();
}

void GameStats::AddPosession() {
    if (sideInPossession) Stats(*sideInPossession).possession += GetWorld().clock.RealTime() - possessionStartTime;
}

void GameStats::UpdatePosession(const BallOwner* owner) {
    if (const Team* team = owner ? owner->ParentTeam() : nullptr) {
        PassFinished(team->teamSide);
        if (sideInPossession != team->teamSide) {
            AddPosession();
            StartLogging();
            sideInPossession = team->teamSide;
        }
    }
    shootingSide.reset();
}

// ---- Passes and shots ----

void GameStats::PassStart(TeamSide side) { passingSide = side; }

void GameStats::PassFinished(TeamSide side) {
    if (!passingSide) return;
    const TeamSide passer = *std::exchange(passingSide, std::nullopt);
    const bool hasArrived = side == passer;
    ++Stats(passer).passes;
    Stats(passer).completedPasses += hasArrived;
    StatUpdated.Raise(passer, GameStatType::Pass, hasArrived);
}

void GameStats::ShotOnTarget(TeamSide defendingSide, bool wasSaved) {
    const auto shooter = std::exchange(shootingSide, std::nullopt);
    if (!shooter || shooter == defendingSide) return;
    ++Stats(*shooter).shots;
    Stats(defendingSide).saves += wasSaved;
}

void GameStats::ShotOffTarget(TeamSide defendingSide) {
    const auto shooter = std::exchange(shootingSide, std::nullopt);
    if (!shooter || shooter == defendingSide) return;
    ++Stats(*shooter).shots;
    ++Stats(*shooter).shotsOffTarget;
}

}  // namespace Corvane::KeldarFootball
