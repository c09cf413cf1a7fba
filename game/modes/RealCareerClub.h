#pragma once

#include "engine/content/Picture.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// Provides the appearance of the player's club in the league career. The career registers a subclass; this base class
/// is used if there is no career.
class RealCareerClub {
public:
    virtual ~RealCareerClub() = default;
    static RealCareerClub& Instance();

    /// The club's id, or 0 if there is no career.
    virtual int Id() const { return 0; }
    /// Returns whether this team is the career club, and the current match or screen belongs to the career.
    virtual bool IsCurrentClub(int /*teamId*/) const { return false; }
    // The items that the club uses in the career. If a function returns nullptr or an empty asset, the default item is
    // used.
    virtual const TeamJersey* Jersey(TeamSide) const { return nullptr; }  ///< the home or the away kit
    virtual const TeamJersey* KeeperJersey() const { return nullptr; }
    virtual Asset<Picture> Logo() const { return {}; }
    virtual Asset<Picture> Ball() const { return {}; }
    virtual Asset<Picture> MenuBall() const { return {}; }

    /// Adds a shop kit that the player has bought or won, including its version for the career club.
    virtual void AddShopKit(const CosmeticDefinition& kit);
};

}  // namespace Corvane::KeldarFootball
