#pragma once

#include "game/menu/app/MenuContext.h"

namespace Corvane::KeldarFootball {

/// Which of two events comes first: what is complete stands behind all else, and the training leads until its last
/// trophy is claimed. Modes that have no place of their own come first.
class ModesUIComparer {
public:
    struct Mode {
        GameModeType type;
        bool isComplete;
    };
    explicit ModesUIComparer(bool basicsAreComplete) : basicsAreComplete(basicsAreComplete) {}
    bool operator()(const Mode& a, const Mode& b) const;

private:
    size_t PlaceOf(GameModeType type) const;
    bool basicsAreComplete;
};

}  // namespace Corvane::KeldarFootball
