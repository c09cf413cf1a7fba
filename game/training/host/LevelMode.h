#pragma once

#include "engine/base/Registration.h"
#include "game/catalogue/modes/Levels.h"
#include "game/foundation/saves/ProgressManager.h"

namespace Corvane::KeldarFootball {

class PracticeResultUI;

/// The current state or the result of a level, for its mode and for the result screen.
struct LevelOutcome {
    GameType type = GameType::Unknown;
    const BaseCareerDefinition* level = nullptr;  ///< nullptr if there is no such level
    int teamId = 0;                               ///< the player's team
    bool isPause = false;                         ///< the level is paused, not over
    bool isWon = false;

    int reward = 0;        ///< points for the best rank that was reached in a challenge
    int from = 0, to = 0;  ///< before and after: stars in a challenge, otherwise XP
    bool doubleRewards = false;

    int objectives = 0, allObjectives = 0;
    int attempts = 0, allAttempts = 0;
    int score = 0;
    float time = 0;  ///< in seconds
};

/// The level host's interface to the game mode of a level. Modes are looked up by GameType, and register themselves in
/// their source files. By default, a mode has no levels and saves nothing.
class LevelMode {
public:
    virtual ~LevelMode() = default;

    GameType type = GameType::Unknown;
    std::string_view name;      ///< prefix of its scene names: "copa" in "level/copa-5"; empty for training
    std::string_view team;      ///< GameData key of the chosen team's id; empty: the default team
    bool awardsPoints = false;  ///< ranks give points and are shown as trophies; false: shown as stars

    virtual const BaseCareerDefinition* Find(int /*id*/) { return nullptr; }
    /// The store with the chosen kit. nullptr: the team wears its home kit.
    virtual IGameModeProgress* Progress() { return nullptr; }
    /// The text of the hint bubble.
    virtual std::string Help(const BaseCareerDefinition& level, bool isSwipe) {
        return isSwipe ? level.LocalizedLongDescriptionSwipe() : level.LocalizedLongDescription();
    }
    /// If true, the weather is always sunny, for beginners. Otherwise it is random.
    virtual bool IsAlwaysSunny() { return false; }
    /// If true, the hint bubble opens automatically after two failures.
    virtual bool CanOpenHelpAutomatically(const BaseCareerDefinition&) { return false; }
    virtual bool HasDoubleRewards() { return false; }
    /// Saves the result if it is better than before, and sets `from` and `to`. Returns false if nothing was new.
    /// Everything that is saved at the end of a level is written together.
    virtual bool Complete(LevelOutcome&) { return false; }
    /// If true, the player may be asked to rate the game after a win.
    virtual bool CanAskForReview() { return true; }
    /// Adds the mode's own content to the result screen: header, coins and requirements. The rows of stats already
    /// exist.
    virtual void FillResult(PracticeResultUI&, const LevelOutcome&) {}

    /// The mode of that type that has this level, otherwise the first mode of that type, otherwise a default mode
    /// without levels.
    static LevelMode& Find(GameType type, int level);
    static LevelMode* Named(std::string_view name);
};

}  // namespace Corvane::KeldarFootball
