#include "game/legacy/ai/FormationLines.h"

#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {

using enum PlayerRolePosition;

PlayerRolePosition RoleOf(const SoccerPlayer& player) {
    const FormationPosition* slot = player.GetFormationPosition();
    return slot ? slot->role.position : None;
}

/// The range of grid columns that contain a team's outfield players, or only those with the given role. Columns are
/// counted from the goal defended by `player`. If there are no such footballers, `first` is greater than `last`.
struct Columns {
    int first = std::numeric_limits<int>::max(), last = -1;

    Columns(const SoccerPlayer& player, const Team& team, PlayerRolePosition role = None) {
        for (const SoccerPlayer* other : team.Players()) {
            if (!other || other->IsGoalkeeper() || (role != None && RoleOf(*other) != role)) continue;
            const Region& cell = player.RegionByPosition(other->Position());
            const int column = player.Regions()->XBySide(cell.x, player.ParentTeam()->fieldSide);
            first = std::min(first, column);
            last = std::max(last, column);
        }
    }
};

}  // namespace

int OffsideLineX(const SoccerPlayer& player, const Team& opponents) {
    return std::max(Columns(player, opponents).last, 0);
}

int GetFormationLowerY(const SoccerPlayer& player, bool isDefending) {
    if (RoleOf(player) != Attacker || !isDefending) return -1;
    return Columns(player, *player.ParentTeam(), Midfielder).last;
}

int GetFormationUpperY(const SoccerPlayer& player, bool isDefending) {
    const PlayerRolePosition role = RoleOf(player);
    if (role != Defender && role != Midfielder) return std::numeric_limits<int>::max();
    const bool isLimitedByAttackers = role == Midfielder || isDefending;
    return Columns(player, *player.ParentTeam(), isLimitedByAttackers ? Attacker : Midfielder).first;
}

}  // namespace Corvane::KeldarFootball::AI::v1
