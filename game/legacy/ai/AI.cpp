/*
 * Registers the AI component, describes its fields and those of its settings types, and finds the
 * settings that apply to a footballer's role.
 */
#include "game/legacy/ai/AI.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
const ComponentRegistration<AI> kAI;
}

void AISettings::Describe(Type<AISettings>& type) {
    type.Fields<&AISettings::useMovementBoundaryRegions, &AISettings::useGoalRegions>();
}

void AIPositionSetting::Describe(Type<AIPositionSetting>& type) {
    type.Fields<&AIPositionSetting::position, &AIPositionSetting::side, &AIPositionSetting::settings>();
}

void AI::Describe(Type<AI>& type) {
    type.Fields<&AI::updateFrameTimeout, &AI::useSkipUpdateBall, &AI::skipUpdateBallDistance, &AI::numBestRegions,
                &AI::defaultSettings, &AI::settings>();
}

const AISettings* AI::GetSettingsForPosition(PlayerRolePosition position, PlayerRoleSide side) const {
    const auto isMatch = [&](const AIPositionSetting& entry) {
        // An entry without settings doesn't match, so the search goes on to later entries and then
        // to the default. If a role is listed twice, the first entry with settings is used.
        return entry.position == position && entry.side == side && entry.settings;
    };
    const auto found = std::ranges::find_if(settings, isMatch);
    if (found != settings.end()) return &*found->settings;
    return defaultSettings ? &*defaultSettings : nullptr;
}

}  // namespace Corvane::KeldarFootball::AI::v1
