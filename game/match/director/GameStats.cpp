#include "game/match/director/GameStats.h"

#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<GameStats> kGameStats;
}

TeamMatchStats GameStats::Figures(TeamSide side) const {
    const GameTeamStats& team = Stats(side);
    const double total = Stats(TeamSide::Home).possession + Stats(TeamSide::Away).possession;
    return {.shots = team.shots,
            .onTarget = team.ShotsOnTarget(),
            .passes = team.passes,
            .arrived = team.passesCompleted,
            .saves = team.gkSaves,
            .corners = team.corners,
            .throwIns = team.throwIns,
            .possession = total > 0 ? int(std::nearbyint(team.possession * 100 / total)) : 0};
}

// ---- Possession ----

void GameStats::StartLogging() { logPosessionStart = GetWorld().clock.RealTime(); }

void GameStats::StopLogging() {
    AddPosession();
    currentPosession.reset();
}

void GameStats::AddPossessionOnPause() {
    AddPosession();
    StartLogging();
}

void GameStats::AddPosession() {
    if (currentPosession) Stats(*currentPosession).possession += GetWorld().clock.RealTime() - logPosessionStart;
}

void GameStats::UpdatePosession(const BallOwner* owner) {
    if (const Team* team = owner ? owner->ParentTeam() : nullptr) {
        PassFinished(team->teamSide);
        if (currentPosession != team->teamSide) {
            AddPosession();
            StartLogging();
            currentPosession = team->teamSide;
        }
    }
    shotSide.reset();
}

// ---- Passes and shots ----

void GameStats::PassStart(TeamSide side) { passSide = side; }

void GameStats::PassFinished(TeamSide side) {
    if (!passSide) return;
    const TeamSide passer = *std::exchange(passSide, std::nullopt);
    const bool hasArrived = side == passer;
    ++Stats(passer).passes;
    Stats(passer).passesCompleted += hasArrived;
    StatUpdated.Raise(passer, GameStatType::Pass, hasArrived);
}

void GameStats::ShotOnTarget(TeamSide defender, bool gkSave) {
    const auto shooter = std::exchange(shotSide, std::nullopt);
    if (!shooter || shooter == defender) return;
    ++Stats(*shooter).shots;
    Stats(defender).gkSaves += gkSave;
}

void GameStats::ShotOffTarget(TeamSide defender) {
    const auto shooter = std::exchange(shotSide, std::nullopt);
    if (!shooter || shooter == defender) return;
    ++Stats(*shooter).shots;
    ++Stats(*shooter).shotsOffTarget;
}

}  // namespace Corvane::KeldarFootball
