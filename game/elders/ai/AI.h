#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::AI::v1 {

/// What draws a footballer, besides the others and the ball.
struct AISettings {
    static void Describe(Type<AISettings>& type);
    bool useMovementBoundaryRegions = false;  ///< cells of the area in which he may move
    bool useGoalRegions = true;               ///< the goal, once he is near it with the ball
};

/// The AISettings of one role.
struct AIPositionSetting {
    static void Describe(Type<AIPositionSetting>& type);
    PlayerRolePosition position = PlayerRolePosition::None;
    PlayerRoleSide side = PlayerRoleSide::None;
    std::optional<AISettings> settings;
};

/// How often the footballers of a team think, and their settings by role.
class AI : public Component {
public:
    static void Describe(Type<AI>& type);

    int updateFrameTimeout = 1;  ///< frames for one footballer, before the next one thinks
    bool useSkipUpdateBall = false;
    int skipUpdateBallDistance = 7;  ///< in cells: who is further from the ball thinks less often
    int numBestRegions = 3;          ///< how many of the best he looks at; of equal ones he takes any

    /// None if neither the role nor the team has any: such a footballer never chooses a cell.
    const AISettings* GetSettingsForPosition(PlayerRolePosition position, PlayerRoleSide side) const;

private:
    std::optional<AISettings> defaultSettings;
    std::vector<AIPositionSetting> settings;
};

}  // namespace Corvane::KeldarFootball::AI::v1
