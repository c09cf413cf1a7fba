#pragma once

#include "game/catalogue/modes/RealCareerDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// Manages the badges, balls and kits of the career club.
class RealCareerCosmetics {
public:
    using Item = RealCareerCosmeticDefinition;
    /// Whether the club owns the item, because it is free, was bought, or belongs to a shop kit that the player owns.
    static bool IsOwned(const Item& item);
    /// Whether the club currently uses the item, for example as its home or away kit.
    static bool IsEquipped(const Item& item);

    /// The kit that the item represents, or nullptr for badges and balls.
    static const TeamJersey* KitOf(const Item& item);

    /// Why an item can't be used.
    enum class LockReason {
        None,
        NotPurchased,
        LeagueTooLow,     ///< sold only in a higher league
        QuestRewardOnly,  ///< available only as a reward for daily quests
    };
    static LockReason LockReasonOf(const Item& item);

    /// Selects an item for the club to use. For a kit, `asHomeKit` selects whether it becomes the home or the away kit.
    /// If it is already the other one, the two kits are swapped. Returns false if nothing changes.
    static bool Equip(const Item& item, bool asHomeKit = true);
    /// Buys an item. Returns false if the item isn't for sale or the player has too few coins.
    static bool Buy(const Item& item);
};

}  // namespace Corvane::KeldarFootball
