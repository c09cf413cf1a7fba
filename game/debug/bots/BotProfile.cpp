#include "game/debug/bots/BotProfile.h"

#include "game/debug/bots/MatchOptions.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr TouchSkill TouchErrors(float stick, float hold, float tap, float swipe) {
    return {.durationError = hold,
            .positionError = tap,
            .swipeAngleError = swipe,
            .stickAngleError = stick,
            .isFingerStationary = true};
}

/// Creates the profile of a player with average skills and the given preferences.
constexpr BotProfile AveragePlayer(std::string_view name, float longShotChance, bool prefersCrosses,
                                   float perceptionDelay = 0.25f, float decisionInterval = 0.2f) {
    return {.name = name,
            .perceptionDelay = perceptionDelay,
            .decisionInterval = decisionInterval,
            .touchSkill = TouchErrors(8, 0.05f, 2, 4),
            .shootingRange = 46,
            .maxRelativeJudgementError = 0.35f,
            .estimatedLongShotScoringChance = longShotChance,
            .choosesBestAction = true,
            .prefersCrosses = prefersCrosses,
            .holdsChaseButton = true};
}

constexpr BotProfile kProfiles[] = {
    AveragePlayer("usual", 0.12f, false),
    AveragePlayer("winger", 0.12f, true),
    AveragePlayer("hopeful", 0.4f, false),
    AveragePlayer("practised", 0.12f, false, 0.22f, 0.15f),
    {.name = "child",
     .perceptionDelay = 0.35f,
     .decisionInterval = 0.4f,
     .touchSkill = TouchErrors(15, 0.12f, 4, 8),
     .shootingRange = 55,
     .shotProbability = 0.33f,
     .passProbability = 0.03f},
    {.name = "expert",
     .perceptionDelay = 0.2f,
     .decisionInterval = 0.1f,
     .touchSkill = TouchErrors(4, 0.03f, 1, 2),
     .shootingRange = 50,
     .maxRelativeJudgementError = 0.05f,
     .estimatedLongShotScoringChance = 0.03f,
     .choosesBestAction = true,
     .holdsChaseButton = true},
    {.name = "runner",
     .perceptionDelay = 0.2f,
     .decisionInterval = 0.15f,
     .touchSkill = TouchErrors(9, 0.04f, 1.5f, 3),
     .shootingRange = 36,
     .shotProbability = 1,
     .holdsChaseButton = true},
    {.name = "shooter",
     .perceptionDelay = 0.25f,
     .decisionInterval = 0.1f,
     .touchSkill = TouchErrors(8, 0.05f, 2, 4),
     .shootingRange = 250,
     .shotProbability = 1,
     .holdsChaseButton = true},
};

}  // namespace

BotProfile BotProfile::FromOptions(const MatchOptions& matchOptions) {
    const auto* found = std::ranges::find_if(
        kProfiles, [&](const BotProfile& profile) { return matchOptions.HasOption(profile.name); });
    BotProfile profile = found == std::end(kProfiles) ? kProfiles[0] : *found;
    profile.prefersFirstTimeKicks = matchOptions.HasOption("hasty");
    profile.sprintsToGoal = matchOptions.HasOption("sprints");
    profile.prefersTricks = matchOptions.HasOption("tricks");
    profile.usesKnownExploits = matchOptions.HasOption("copycat");
    return profile;
}

}  // namespace Corvane::KeldarFootball
