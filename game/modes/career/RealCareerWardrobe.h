#pragma once

#include "game/catalogue/modes/RealCareerDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// What the career's club owns and uses, and what it can buy.
class RealCareerWardrobe {
public:
    using Item = RealCareerCosmeticDefinition;
    /// Everybody has it, it was bought, or the shop's kit that it comes with was.
    static bool Owns(const Item& item);
    /// A kit may be the first or the second.
    static bool IsUsed(const Item& item);

    /// What it looks like on a man: kits 1 and 2 are the club's own. None for what is no kit.
    static const TeamJersey* KitOf(const Item& item);

    /// Why it cannot be used.
    enum class Lock {
        None,
        Price,
        League,  ///< for sale only from a higher one on
        Quests,  ///< never for sale
    };
    static Lock LockOf(const Item& item);

    /// `home`: as the first kit. One that was the other changes places with it. False if nothing changes.
    static bool Use(const Item& item, bool home = true);
    /// Coins and ownership go to the disk together. False if it is not for sale, or dearer than he can pay.
    static bool Buy(const Item& item);
};

}  // namespace Corvane::KeldarFootball
