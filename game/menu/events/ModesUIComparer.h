#pragma once

#include <cstddef>

namespace Corvane::KeldarFootball {

/// Defines the order of the modes on the events screen: open modes, then completed ones, each in the order of the
/// template. Once the training is complete, it comes last in its group.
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
