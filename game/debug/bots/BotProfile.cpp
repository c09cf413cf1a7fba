#include "game/debug/bots/BotProfile.h"

#include "game/debug/bots/TrialMatch.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Skill Misses(float stick, float hold, float tap, float swipe) {
    return {.hold = hold, .tap = tap, .swipe = swipe, .stickAim = stick, .isFingerStationary = true};
}

/// An average player with some preferences.
constexpr BotProfile Usual(std::string_view name, float longShots, bool crosses, float seesLate = 0.25f,
                           float decidesEvery = 0.2f) {
    return {.name = name,
            .seesLate = seesLate,
            .decidesEvery = decidesEvery,
            .thumbs = Misses(8, 0.05f, 2, 4),
            .shootsFrom = 46,
            .misjudges = 0.35f,
            .longShots = longShots,
            .weighs = true,
            .crosses = crosses,
            .holdsPress = true};
}

constexpr BotProfile kSkills[] = {
    Usual("usual", 0.12f, false),
    Usual("winger", 0.12f, true),
    Usual("hopeful", 0.4f, false),
    Usual("practised", 0.12f, false, 0.22f, 0.15f),
    {.name = "child",
     .seesLate = 0.35f,
     .decidesEvery = 0.4f,
     .thumbs = Misses(15, 0.12f, 4, 8),
     .shootsFrom = 55,
     .shootsOnce = 0.33f,
     .passesOnce = 0.03f},
    {.name = "expert",
     .seesLate = 0.2f,
     .decidesEvery = 0.1f,
     .thumbs = Misses(4, 0.03f, 1, 2),
     .shootsFrom = 50,
     .misjudges = 0.05f,
     .longShots = 0.03f,
     .weighs = true,
     .holdsPress = true},
    {.name = "runner",
     .seesLate = 0.2f,
     .decidesEvery = 0.15f,
     .thumbs = Misses(9, 0.04f, 1.5f, 3),
     .shootsFrom = 36,
     .shootsOnce = 1,
     .holdsPress = true},
    {.name = "shooter",
     .seesLate = 0.25f,
     .decidesEvery = 0.1f,
     .thumbs = Misses(8, 0.05f, 2, 4),
     .shootsFrom = 250,
     .shootsOnce = 1,
     .holdsPress = true},
};

}  // namespace

BotProfile BotProfile::Named(const TrialMatch& trial) {
    const auto* named =
        std::ranges::find_if(kSkills, [&](const BotProfile& skill) { return trial.HasOption(skill.name); });
    BotProfile skill = named == std::end(kSkills) ? kSkills[0] : *named;
    skill.isHasty = trial.HasOption("hasty");
    skill.sprints = trial.HasOption("sprints");
    skill.showsOff = trial.HasOption("tricks");
    skill.copies = trial.HasOption("copycat");
    return skill;
}

}  // namespace Corvane::KeldarFootball
