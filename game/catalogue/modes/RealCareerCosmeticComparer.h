#pragma once

#include "game/catalogue/modes/RealCareerDatabase.h"

namespace Corvane::KeldarFootball {

/// The sort order for cosmetic items of one type: default items, owned items, items for sale, then items that can only
/// be won. Each group is sorted by price. Use with std::ranges::stable_sort to keep equal items in catalogue order.
class RealCareerCosmeticComparer {
public:
    using OwnershipCheck = std::function<bool(const RealCareerCosmeticDefinition&)>;
    /// `isOwned` returns whether the player owns an item. If it is empty, no item counts as owned.
    explicit RealCareerCosmeticComparer(OwnershipCheck isOwned = {}) : isOwned(std::move(isOwned)) {}

    /// Returns `less` if `x` comes first.
    std::strong_ordering Compare(const RealCareerCosmeticDefinition& x, const RealCareerCosmeticDefinition& y) const {
        return SortKeyOf(x) <=> SortKeyOf(y);
    }
    bool operator()(const RealCareerCosmeticDefinition& x, const RealCareerCosmeticDefinition& y) const {
        return Compare(x, y) < 0;
    }

private:
    std::tuple<bool, bool, bool, int> SortKeyOf(const RealCareerCosmeticDefinition& item) const {
        return {!item.useDefault, !(isOwned && isOwned(item)), item.fromDailyQuests, item.price};
    }
    OwnershipCheck isOwned;
};

}  // namespace Corvane::KeldarFootball
