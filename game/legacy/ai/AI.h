#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::AI::v1 {

/// Controls which cells of the region grid attract a footballer, in addition to those near the ball and other
/// footballers.
struct AISettings {
    static void Describe(Type<AISettings>& type);
    bool useMovementBoundaryRegions = false;  ///< whether he is drawn to the cells in his movement area
    bool useGoalRegions = true;  ///< whether he is drawn to the opponents' goal when he is close to it with the ball
};

/// The AISettings for one role.
struct AIPositionSetting {
    static void Describe(Type<AIPositionSetting>& type);
    PlayerRolePosition position = PlayerRolePosition::None;
    PlayerRoleSide side = PlayerRoleSide::None;
    std::optional<AISettings> settings;
};

/// The settings of a team's AI: its update rate, and the AISettings for each role.
class AI : public Component {
public:
    static void Describe(Type<AI>& type);

    int updateFrameTimeout = 1;  ///< frames between the updates of two footballers
    bool useSkipUpdateBall = false;
    int skipUpdateBallDistance = 7;  ///< footballers further from the ball, in cells, are updated less often
    int numBestRegions = 3;          ///< number of candidates for a footballer's next cell; ties are broken at random

    /// nullptr if neither the role nor the team has settings, in which case the footballer never chooses a cell.
    const AISettings* GetSettingsForPosition(PlayerRolePosition position, PlayerRoleSide side) const;

private:
    std::optional<AISettings> defaultSettings;
    std::vector<AIPositionSetting> settings;
};

}  // namespace Corvane::KeldarFootball::AI::v1
