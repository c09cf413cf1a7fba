#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::AI::v1 {

/// Options for how the AI weighs the cells of the pitch grid when it decides where a footballer should run.
struct AISettings {
    static void Describe(Type<AISettings>& type);
    bool useMovementBoundaryRegions = false;  ///< whether the footballer is drawn to the cells in his movement area
    /// Whether the opponents' goal attracts the footballer when he is close to it with the ball.
    bool useGoalRegions = true;
};

/// The AISettings for one role.
struct AIPositionSetting {
    static void Describe(Type<AIPositionSetting>& type);
    PlayerRolePosition position = PlayerRolePosition::None;
    PlayerRoleSide side = PlayerRoleSide::None;
    std::optional<AISettings> settings;
};

/// The settings of a legacy team AI, such as its update rate and the AISettings for each role.
class AI : public Component {
public:
    static void Describe(Type<AI>& type);

    int updateFrameTimeout = 1;  ///< frames between the updates of two footballers
    bool useSkipUpdateBall = false;
    int skipUpdateBallDistance = 7;  ///< footballers further from the ball than this, in cells, are updated less often
    int numBestRegions = 3;          ///< number of candidates for a footballer's next cell; ties are broken at random

    /// The settings for a role, or the default settings if the role has none. If neither exists, returns nullptr, and
    /// the AI doesn't move footballers with this role.
    const AISettings* GetSettingsForPosition(PlayerRolePosition position, PlayerRoleSide side) const;

private:
    std::optional<AISettings> defaultSettings;
    std::vector<AIPositionSetting> settings;
};

}  // namespace Corvane::KeldarFootball::AI::v1
