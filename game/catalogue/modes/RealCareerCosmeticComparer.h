#pragma once

#include "game/catalogue/modes/RealCareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Sorts cosmetics of one type: default items, owned items, items for sale, then items that can only be won. Each group
/// is sorted by price. Use with std::ranges::stable_sort to keep equal items in catalogue order.
class RealCareerCosmeticComparer {
public:
    using Owns = std::function<bool(const RealCareerCosmeticDefinition&)>;
    /// Without `isOwned`, the player owns nothing.
    explicit RealCareerCosmeticComparer(Owns isOwned = {}) : owns(std::move(isOwned)) {}

    /// Less if `x` comes first.
    std::strong_ordering Compare(const RealCareerCosmeticDefinition& x, const RealCareerCosmeticDefinition& y) const {
        return RankOf(x) <=> RankOf(y);
    }
    bool operator()(const RealCareerCosmeticDefinition& x, const RealCareerCosmeticDefinition& y) const {
        return Compare(x, y) < 0;
    }

private:
    std::tuple<bool, bool, bool, int> RankOf(const RealCareerCosmeticDefinition& item) const {
        return {!item.useDefault, !(owns && owns(item)), item.fromDailyQuests, item.price};
    }
    Owns owns;
};

}  // namespace Corvane::KeldarFootball
