#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::AI::v1 {

/// What a footballer pays heed to.
struct AISettings {
    static void Describe(Type<AISettings>& type);
    bool useMovementBoundaryRegions = false;  ///< cells of the area in which he may move are worth going to
    bool useGoalRegions = true;               ///< so is the goal, once it is near
};

/// Those of a role.
struct AIPositionSetting {
    static void Describe(Type<AIPositionSetting>& type);
    PlayerRolePosition position = PlayerRolePosition::None;
    PlayerRoleSide side = PlayerRoleSide::None;
    std::optional<AISettings> settings;
};

/// How a team thinks: how often, and who pays heed to what.
class AI : public Component {
public:
    static void Describe(Type<AI>& type);

    int updateFrameTimeout = 1;  ///< frames for one footballer, before the next one thinks
    bool useSkipUpdateBall = false;
    int skipUpdateBallDistance = 7;  ///< in cells: who is further from the ball thinks less often, where that is on
    int numBestRegions = 3;          ///< from which he chooses, when they are worth the same

    /// None for a role without settings: he never knows where to go.
    const AISettings* GetSettingsForPosition(PlayerRolePosition position, PlayerRoleSide side) const;

private:
    std::optional<AISettings> defaultSettings;
    std::vector<AIPositionSetting> settings;
};

}  // namespace Corvane::KeldarFootball::AI::v1
