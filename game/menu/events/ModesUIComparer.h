#pragma once

#include <cstddef>

namespace Corvane::KeldarFootball {

/// Sorts the modes on the events screen. Completed modes come last. Once the basics are complete, the training comes
/// last in its group. Otherwise, the modes keep their order from the template.
class ModesUIComparer {
public:
    struct Mode {
        size_t templateIndex;  ///< index in the template
        bool isTraining, isComplete;
    };
    explicit ModesUIComparer(bool areBasicsComplete) : basicsAreComplete(areBasicsComplete) {}
    bool operator()(const Mode& a, const Mode& b) const;

private:
    bool basicsAreComplete;
};

}  // namespace Corvane::KeldarFootball
