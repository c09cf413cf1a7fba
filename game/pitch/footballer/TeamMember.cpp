#include "game/pitch/footballer/TeamMember.h"

#include "game/catalogue/PlayerDefinition.h"
#include "game/modes/TeamDisplay.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

void TeamMember::OnCreate() {
    BallOwner::OnCreate();
    if (!controller) Fail("a footballer needs an AbstractController");
    regions = GetObject().Get<class Regions>();
}

// ---- Identity ----

int TeamMember::ID() const { return playerDef ? playerDef->playerId : 0; }

void TeamMember::SetupData(Team* team, int shirtNumber, const TeamPlayerDefinition* definition) {
    parentTeam = team;
    playerDef = definition;
    SetPlayerNumber(definition ? TeamDisplay::NameAndNumberOf(*definition).number : shirtNumber);
}

void TeamMember::SetupDataPratcise(Team* team, int shirtNumber) {
    parentTeam = team;
    SetPlayerNumber(shirtNumber);
    controller->SetAnimSpeed(1);
}

void TeamMember::SetupDefinitions(const TeamDefinition* team, const TeamPlayerDefinition* player) {
    if (parentTeam && !parentTeam->teamDefinition) parentTeam->teamDefinition = team;
    playerDef = player;
}

void TeamMember::ChangeState(PlayerState newState, bool force) {
    if (state == newState && !force) return;
    state = newState;
    LocalPlayerChanged.Raise();
}

Vec3 TeamMember::AtStandingHeight(Vec3 point) const { return {point.x, controller->DefaultY(), point.z}; }

bool TeamMember::IsInHumanTeam() const { return parentTeam && parentTeam->isPlayerControlled; }

// ---- Formation ----

void TeamMember::SetupFormation(const TeamFormationPosition& position, bool resetPosition) {
    aiFormationPosition = position;
    ResetRegions(resetPosition);
}

void TeamMember::SetupFormation(const RegionFactory& regionFactory, const FormationPosition& position,
                                bool resetPosition) {
    if (!regions) Fail("a footballer with a formation of the legacy AI needs a Regions component");
    regions->Setup(regionFactory);
    formationPosition = position;
    ResetRegions(resetPosition);
}

void TeamMember::ResetRegions(bool resetPosition) {
    const FieldSide side = parentTeam ? parentTeam->fieldSide : FieldSide::Left;
    if (formationPosition) {
        const auto cell = [&](int index) { return &regions->IndexToRegion(index, side); };
        defenseRegion = cell(formationPosition->defenseRegionIndex);
        attackRegion = cell(formationPosition->attackRegionIndex);
        if (!IsGoalkeeper()) {
            moveAreaStart = cell(formationPosition->moveStartIndex);
            moveAreaEnd = cell(formationPosition->moveEndIndex);
        }
    }
    if (aiFormationPosition) {
        const auto toWorld = [&](Vec3 point) {
            if (!parentTeam) return point;
            point = parentTeam->GetObject().PointToWorld(point);
            return side == FieldSide::Left ? Vec3(-point.x, point.y, -point.z) : point;
        };
        positionType = aiFormationPosition->type;
        positionSide = aiFormationPosition->side;
        defaultFormationPosition = toWorld(aiFormationPosition->defaultPosition);
        defenseFormationPosition = toWorld(aiFormationPosition->defendingPosition);
        offenseFormationPosition = toWorld(aiFormationPosition->attackingPosition);
        const TeamAIBase* ai = parentTeam ? parentTeam->TeamAI() : nullptr;
        const class Regions* shared = ai ? ai->Regions() : nullptr;
        if (shared) attackRegion = &shared->WorldPosToRegion(offenseFormationPosition);
    }
    if (resetPosition && (aiFormationPosition || formationPosition)) ResetPosition();
}

const Region& TeamMember::RegionByPosition(Vec3 position) const {
    return regions ? regions->WorldPosToRegion(position) : Region::kInvalid;
}

Vec3 TeamMember::GetPositionByLerp(float /*teamLerp*/) const { return defaultFormationPosition; }

Vec3 TeamMember::StartPosition(std::optional<float> teamLerp) const {
    if (defenseRegion && defenseRegion->IsValid()) return regions->RegionToWorldPos(*defenseRegion);
    return teamLerp ? GetPositionByLerp(*teamLerp) : defaultFormationPosition;
}

void TeamMember::ResetPosition(std::optional<float> teamLerp) {
    StopMovement();
    PlaceOnGround(StartPosition(teamLerp));
}

// ---- Movement ----

bool TeamMember::MovePlayerTo(Vec3 destination, bool allowSprint) {
    return controller->MovePlayerTo(destination, allowSprint, false, {});
}
bool TeamMember::MovePlayerTowards(Vec3 direction, bool allowSprint) {
    return controller->MovePlayerTo(direction, allowSprint, true, {});
}

bool TeamMember::MoveAndChangeState(Vec3 destination, bool allowSprint) {
    const bool hasStarted = MovePlayerTo(destination, allowSprint);
    if (hasStarted) ChangeState(PlayerState::Moving);
    return hasStarted;
}
bool TeamMember::MoveTowardsAndChangeState(Vec3 direction, bool allowSprint) {
    const bool hasStarted = MovePlayerTowards(direction, allowSprint);
    if (hasStarted) ChangeState(PlayerState::Moving);
    return hasStarted;
}

bool TeamMember::Walk() {
    GiveBall(nullptr);
    return controller->Walk();
}

void TeamMember::StopMovement() { controller->StopCharacter(); }
void TeamMember::StopAndClearFocus() {
    StopMovement();
    ClearFocus();
}
void TeamMember::StopAll() {
    controller->StopImmediately();
    ClearFocus();
}
void TeamMember::FinishMoving() { ChangeState(PlayerState::Idle); }

bool TeamMember::IsSprintAllowed() {
    const MatchRules* match = MatchRules::Instance();
    return match && match->gameSettings && match->gameSettings->allowSprint;
}

void TeamMember::Vybeh(Vec3 entry) {
    controller->Vybeh(AtStandingHeight(entry), AtStandingHeight(StartPosition()),
                      [this] { controller->Stretch(true); });
}

void TeamMember::DoSatne(bool opposite) {
    const Stadium* stadium = Stadium::Instance();
    if (!stadium || !parentTeam) return;
    const FieldSide side = parentTeam->fieldSide;
    Vec3 path[] = {stadium->FieldEntryPosition(side)->Position(), stadium->StadiumEntryPosition(side)->Position()};
    if (opposite) {
        for (Vec3& point : path) point.z = -point.z;
    }
    controller->LookAt(AtStandingHeight(path[0]));
    controller->MovePlayerOnPath(path, false, false, {});
}

}  // namespace Corvane::KeldarFootball
