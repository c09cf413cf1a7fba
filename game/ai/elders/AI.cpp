#include "game/ai/elders/AI.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
const Register<AI> kAI;
}

void AISettings::Describe(Type<AISettings>& type) {
    type.Field("useMovementBoundaryRegions", &AISettings::useMovementBoundaryRegions);
    type.Field("useGoalRegions", &AISettings::useGoalRegions);
}

void AIPositionSetting::Describe(Type<AIPositionSetting>& type) {
    type.Field("position", &AIPositionSetting::position);
    type.Field("side", &AIPositionSetting::side);
    type.Field("settings", &AIPositionSetting::settings);
}

void AI::Describe(Type<AI>& type) {
    type.Field("updateFrameTimeout", &AI::updateFrameTimeout);
    type.Field("useSkipUpdateBall", &AI::useSkipUpdateBall);
    type.Field("skipUpdateBallDistance", &AI::skipUpdateBallDistance);
    type.Field("numBestRegions", &AI::numBestRegions);
    type.Field("defaultSettings", &AI::defaultSettings);
    type.Field("settings", &AI::settings);
}

const AISettings* AI::GetSettingsForPosition(PlayerRolePosition position, PlayerRoleSide side) const {
    const auto fits = [&](const AIPositionSetting& entry) {
        return entry.position == position && entry.side == side && entry.settings;
    };
    const auto found = std::ranges::find_if(settings, fits);
    if (found != settings.end()) return &*found->settings;
    return defaultSettings ? &*defaultSettings : nullptr;
}

}  // namespace Corvane::KeldarFootball::AI::v1
