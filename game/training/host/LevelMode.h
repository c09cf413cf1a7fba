#pragma once

#include "engine/base/Registration.h"
#include "game/catalogue/modes/Levels.h"
#include "game/foundation/saves/ProgressManager.h"

namespace Corvane::KeldarFootball {

class PracticeResultUI;

/// The result of a level, or its current state if the level is paused. Used by the result screen and the game mode.
struct LevelOutcome {
    GameType gameType = GameType::Unknown;
    const BaseCareerDefinition* level = nullptr;  ///< nullptr if there is no such level
    int teamId = 0;                               ///< the player's team
    bool isLevelPaused = false;                   ///< the level is paused, not over
    bool isWon = false;

    int reward = 0;                             ///< points for the best rank that was reached in a challenge
    int progressBefore = 0, progressAfter = 0;  ///< stars in a challenge, otherwise XP
    bool hasDoubleRewards = false;

    int objectives = 0, allObjectives = 0;
    int attempts = 0, allAttempts = 0;
    int score = 0;
    float time = 0;  ///< in seconds
};

/// Base class of game modes with levels, such as training and daily challenges. Modes register themselves in their
/// source files, and are looked up by GameType. By default, a mode has no levels and saves nothing.
class LevelMode {
public:
    virtual ~LevelMode() = default;

    GameType gameType = GameType::Unknown;
    std::string_view scenePrefix;    ///< such as "copa" in "level/copa-5"; empty for training
    std::string_view teamIdSaveKey;  ///< GameData key for the id of the chosen team; empty: the default team
    bool hasPointRewards = false;    ///< ranks give points and are shown as trophies instead of stars

    virtual const BaseCareerDefinition* FindLevel(int /*levelId*/) { return nullptr; }
    /// The mode's saved progress, which includes the chosen kit. If this is nullptr, the team wears its home kit.
    virtual IGameModeProgress* Progress() { return nullptr; }
    /// The help text of a level.
    virtual std::string HelpText(const BaseCareerDefinition& level, bool isSwipe) {
        return isSwipe ? level.LocalizedLongDescriptionSwipe() : level.LocalizedLongDescription();
    }
    /// Whether the weather is always sunny, for example for beginners. Otherwise, it is random.
    virtual bool IsAlwaysSunny() { return false; }
    /// Whether the help opens automatically after two failed attempts at this level.
    virtual bool CanOpenHelpAutomatically(const BaseCareerDefinition&) { return false; }
    virtual bool HasDoubleRewards() { return false; }
    /// Saves the result if it is better than the previous best, and stores the previous progress in the LevelOutcome.
    /// Returns true if the level was won for the first time.
    virtual bool SaveResult(LevelOutcome&) { return false; }
    /// Whether the player may be asked to rate the game after a win.
    virtual bool CanAskForReview() { return true; }
    /// Adds the mode's headline, coins and requirements to the result screen.
    virtual void FillResultScreen(PracticeResultUI&, const LevelOutcome&) {}

    /// The game mode of this type that contains the level. Falls back to the first mode of this type, or to a default
    /// mode without levels.
    static LevelMode& Find(GameType type, int levelId);
    static LevelMode* FindByName(std::string_view name);
};

}  // namespace Corvane::KeldarFootball
