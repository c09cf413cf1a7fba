#pragma once

#include <cstddef>

namespace Corvane::KeldarFootball {

/// Sorts the events: completed ones come last. Once the training's last trophy is claimed, the training comes after its
/// equals. Otherwise the order of the template is kept.
class ModesUIComparer {
public:
    struct Mode {
        size_t place;  ///< index in the template
        bool isTraining, isComplete;
    };
    explicit ModesUIComparer(bool basicsAreComplete) : basicsAreComplete(basicsAreComplete) {}
    bool operator()(const Mode& a, const Mode& b) const;

private:
    bool basicsAreComplete;
};

}  // namespace Corvane::KeldarFootball
