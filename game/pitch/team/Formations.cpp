#include "game/pitch/team/Formations.h"

#include "engine/base/Log.h"

namespace Corvane::KeldarFootball {

void PlayerRole::Describe(Type<PlayerRole>& type) { type.Fields<&PlayerRole::position, &PlayerRole::side>(); }

std::string PlayerRole::ToString() const {
    if (position == PlayerRolePosition::Goalkeeper) return "GK";
    static constexpr std::string_view kPositions[] = {"", "D", "M", "F"}, kSides[] = {"", "L", "C", "R"};
    return std::string(kPositions[int(position)]) + std::string(kSides[int(side)]);
}

void FormationPosition::Describe(Type<FormationPosition>& type) {
    type.Fields<&FormationPosition::role>();
    type.Field("attack", &FormationPosition::attackRegionIndex);
    type.Field("defense", &FormationPosition::defenseRegionIndex);
    type.Field("moveStart", &FormationPosition::moveStartIndex);
    type.Field("moveEnd", &FormationPosition::moveEndIndex);
}

void FormationSO::Describe(Type<FormationSO>& type) { type.Fields<&FormationSO::positions>(); }

const FormationPosition* FormationSO::GetPositionByRole(PlayerRolePosition position, PlayerRoleSide side) const {
    const auto found = std::ranges::find(positions, PlayerRole{position, side}, &FormationPosition::role);
    return found == positions.end() ? nullptr : &*found;
}

void TeamFormationPosition::Describe(Type<TeamFormationPosition>& type) {
    type.Fields<&TeamFormationPosition::type, &TeamFormationPosition::side>();
    type.Field("defending", &TeamFormationPosition::defendingPosition);
    type.Field("default", &TeamFormationPosition::defaultPosition);
    type.Field("attacking", &TeamFormationPosition::attackingPosition);
}

void AITeamFormation::Describe(Type<AITeamFormation>& type) { type.Fields<&AITeamFormation::positions>(); }

void TeamPositionsBase::Describe(Type<TeamPositionsBase>& type) { type.Fields<&TeamPositionsBase::positions>(); }

Vec3 TeamPositionsBase::PositionByIndex(int index) const {
    if (index < 0 || size_t(index) >= positions.size()) Fail("a formation has too few positions");
    return {positions[size_t(index)].x, 0, positions[size_t(index)].y};
}

}  // namespace Corvane::KeldarFootball
