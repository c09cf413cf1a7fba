#pragma once

#include "game/catalogue/modes/RealCareerDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// The items that the career club owns, uses or can buy.
class RealCareerWardrobe {
public:
    using Item = RealCareerCosmeticDefinition;
    /// True if the item is free, or if the player has bought it or the shop kit that it belongs to.
    static bool IsOwned(const Item& item);
    /// True if the club uses the item. A kit can be used as the home or the away kit.
    static bool IsUsed(const Item& item);

    /// The item's kit, or nullptr if the item is not a kit. Kits 1 and 2 are the club's original kits.
    static const TeamJersey* KitOf(const Item& item);

    /// Why an item can't be used.
    enum class LockReason {
        None,
        Price,
        League,  ///< sold only in a higher league
        Quests,  ///< available only as a reward for daily quests
    };
    static LockReason LockReasonOf(const Item& item);

    /// Makes the club use an item. A kit becomes the home or the away kit, depending on `asHomeKit`. If the kit is
    /// already in use as the other of the two, the home and away kits are swapped. Returns false if nothing changes.
    static bool Use(const Item& item, bool asHomeKit = true);
    /// Buys an item and saves it together with the coins. Returns false if it is not for sale or too expensive.
    static bool Buy(const Item& item);
};

}  // namespace Corvane::KeldarFootball
