#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A footballer's role in a formation of the legacy AI.
struct PlayerRole {
    static void Describe(Type<PlayerRole>& type);
    PlayerRolePosition position = PlayerRolePosition::None;
    PlayerRoleSide side = PlayerRoleSide::None;

    /// The role as an abbreviation, such as "GK", "DL" or "MC".
    std::string ToString() const;
    bool operator==(const PlayerRole&) const = default;
};

/// A footballer's place in a formation of the legacy AI. All indices refer to cells of the region grid, for a team on
/// the left half.
struct FormationPosition {
    static void Describe(Type<FormationPosition>& type);
    PlayerRole role;
    int attackRegionIndex = 0, defenseRegionIndex = 0;
    int moveStartIndex = 0, moveEndIndex = 0;  ///< opposite corners of the area in which the footballer may move
};

struct FormationSO {
    static void Describe(Type<FormationSO>& type);
    std::vector<FormationPosition> positions;
    const FormationPosition* GetPositionByRole(PlayerRolePosition position, PlayerRoleSide side) const;
};

/// A footballer's role and positions in a formation. The positions are those of a team on the right half.
struct TeamFormationPosition {
    static void Describe(Type<TeamFormationPosition>& type);
    TeamPositionType type = TeamPositionType::UFO;
    TeamPositionSide side = TeamPositionSide::Unknown;
    Vec3 defendingPosition{0}, defaultPosition{0}, attackingPosition{0};
};

struct AITeamFormation {
    static void Describe(Type<AITeamFormation>& type);
    std::vector<TeamFormationPosition> positions;
    int NumPositions() const { return int(positions.size()); }
};

/// A list of positions on the pitch, used for corner kicks and ceremonies.
struct TeamPositionsBase {
    static void Describe(Type<TeamPositionsBase>& type);
    std::vector<Vec2> positions;
    /// The position at an index. Aborts the program if the index is out of range.
    Vec3 PositionByIndex(int index) const;
};
using CornerKickFormation = TeamPositionsBase;

}  // namespace Corvane::KeldarFootball
