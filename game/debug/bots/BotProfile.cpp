#include "game/debug/bots/BotProfile.h"

#include "game/debug/bots/TrialMatch.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Skill TouchErrors(float stick, float hold, float tap, float swipe) {
    return {.hold = hold, .tap = tap, .swipe = swipe, .stickAim = stick, .isFingerStationary = true};
}

/// An average player with some preferences.
constexpr BotProfile AveragePlayer(std::string_view name, float longShotChance, bool prefersCrosses,
                                   float perceptionDelay = 0.25f, float decisionInterval = 0.2f) {
    return {.name = name,
            .seesLate = perceptionDelay,
            .decidesEvery = decisionInterval,
            .thumbs = TouchErrors(8, 0.05f, 2, 4),
            .shootsFrom = 46,
            .misjudges = 0.35f,
            .longShots = longShotChance,
            .weighs = true,
            .crosses = prefersCrosses,
            .holdsPress = true};
}

constexpr BotProfile kProfiles[] = {
    AveragePlayer("usual", 0.12f, false),
    AveragePlayer("winger", 0.12f, true),
    AveragePlayer("hopeful", 0.4f, false),
    AveragePlayer("practised", 0.12f, false, 0.22f, 0.15f),
    {.name = "child",
     .seesLate = 0.35f,
     .decidesEvery = 0.4f,
     .thumbs = TouchErrors(15, 0.12f, 4, 8),
     .shootsFrom = 55,
     .shootsOnce = 0.33f,
     .passesOnce = 0.03f},
    {.name = "expert",
     .seesLate = 0.2f,
     .decidesEvery = 0.1f,
     .thumbs = TouchErrors(4, 0.03f, 1, 2),
     .shootsFrom = 50,
     .misjudges = 0.05f,
     .longShots = 0.03f,
     .weighs = true,
     .holdsPress = true},
    {.name = "runner",
     .seesLate = 0.2f,
     .decidesEvery = 0.15f,
     .thumbs = TouchErrors(9, 0.04f, 1.5f, 3),
     .shootsFrom = 36,
     .shootsOnce = 1,
     .holdsPress = true},
    {.name = "shooter",
     .seesLate = 0.25f,
     .decidesEvery = 0.1f,
     .thumbs = TouchErrors(8, 0.05f, 2, 4),
     .shootsFrom = 250,
     .shootsOnce = 1,
     .holdsPress = true},
};

}  // namespace

BotProfile BotProfile::Named(const TrialMatch& trial) {
    const auto* found =
        std::ranges::find_if(kProfiles, [&](const BotProfile& profile) { return trial.HasOption(profile.name); });
    BotProfile profile = found == std::end(kProfiles) ? kProfiles[0] : *found;
    profile.isHasty = trial.HasOption("hasty");
    profile.sprints = trial.HasOption("sprints");
    profile.showsOff = trial.HasOption("tricks");
    profile.copies = trial.HasOption("copycat");
    return profile;
}

}  // namespace Corvane::KeldarFootball
