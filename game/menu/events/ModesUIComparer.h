#pragma once

#include <cstddef>

namespace Corvane::KeldarFootball {

/// Sorts the modes on the events screen: open modes first, then completed ones. Within both groups, modes keep the
/// order of the screen's template, except that the training moves to the end once it is complete.
class ModesUIComparer {
public:
    struct Mode {
        size_t templateIndex;  ///< index in the template
        bool isTraining, isComplete;
    };
    explicit ModesUIComparer(bool isTrainingComplete) : isTrainingComplete(isTrainingComplete) {}
    bool operator()(const Mode& a, const Mode& b) const;

private:
    bool isTrainingComplete;
};

}  // namespace Corvane::KeldarFootball
