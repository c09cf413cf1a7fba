#pragma once

#include <cstddef>

namespace Corvane::KeldarFootball {

/// Which of two events comes first: what is complete stands behind all else, and the training behind its like once its
/// last trophy is claimed. Otherwise they stand as content lists them.
class ModesUIComparer {
public:
    struct Mode {
        size_t place;  ///< in that list
        bool isTraining, isComplete;
    };
    explicit ModesUIComparer(bool basicsAreComplete) : basicsAreComplete(basicsAreComplete) {}
    bool operator()(const Mode& a, const Mode& b) const;

private:
    bool basicsAreComplete;
};

}  // namespace Corvane::KeldarFootball
