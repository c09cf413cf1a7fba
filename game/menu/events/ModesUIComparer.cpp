#include "game/menu/events/ModesUIComparer.h"

namespace Corvane::KeldarFootball {

bool ModesUIComparer::operator()(const Mode& a, const Mode& b) const {
    if (a.isComplete != b.isComplete) return b.isComplete;
    return PlaceOf(a.type) < PlaceOf(b.type);
}

size_t ModesUIComparer::PlaceOf(GameModeType type) const {
    static constexpr GameModeType kOrder[] = {
        GameModeType::DailyChallenges, GameModeType::Copa,       GameModeType::Euro, GameModeType::LOC,
        GameModeType::Qatar,           GameModeType::Tournament, GameModeType::Debug};
    if (type == GameModeType::Career_Basics) return basicsAreComplete ? std::size(kOrder) : 0;
    const auto* known = std::ranges::find(kOrder, type);
    if (known == std::end(kOrder)) return 0;
    return size_t(known - kOrder) + (basicsAreComplete ? 0 : 1);
}

}  // namespace Corvane::KeldarFootball
