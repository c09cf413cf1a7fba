#pragma once

#include "game/catalogue/modes/RealCareerDatabase.h"

namespace Corvane::KeldarFootball {

/// The order in which things of one kind are listed: what everybody has, what he owns, what he can buy, what can only
/// be won; each by price. For std::ranges::stable_sort, so that equals stay as the catalogue has them.
class RealCareerCosmeticComparer {
public:
    using Owns = std::function<bool(const RealCareerCosmeticDefinition&)>;
    /// Without a way to ask, he owns nothing.
    explicit RealCareerCosmeticComparer(Owns owns = {}) : owns(std::move(owns)) {}

    /// Less when `x` goes first.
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
