#include "game/menu/events/ModesUIComparer.h"

#include <tuple>

namespace Corvane::KeldarFootball {

bool ModesUIComparer::operator()(const Mode& a, const Mode& b) const {
    const auto rank = [this](const Mode& mode) {
        return std::tuple(mode.isComplete, mode.isTraining && isTrainingComplete, mode.templateIndex);
    };
    return rank(a) < rank(b);
}

}  // namespace Corvane::KeldarFootball
