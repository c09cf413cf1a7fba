#pragma once

#include "game/pitch/contracts/LevelRules.h"

namespace Corvane::KeldarFootball {

/// Who answers the buttons on the screens of a level: these, and those of every pause.
class LevelHost : public LevelRules {
public:
    /// The host of the scene, or none.
    static LevelHost* Instance() { return dynamic_cast<LevelHost*>(LevelRules::Instance()); }

    /// Opens or closes the help. Time stands still meanwhile.
    virtual void HintClicked() = 0;
    /// The choice after a level, once: back to the menu, or all over again.
    virtual void ResultClicked(bool quits) = 0;
    virtual void RestartClicked() = 0;
    /// Counts as won.
    virtual void SkipClicked() = 0;
};

}  // namespace Corvane::KeldarFootball
