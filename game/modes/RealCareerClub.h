#pragma once

#include "engine/content/Picture.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// Provides the appearance of the player's club in the league career. The career registers a subclass, so that other
/// code doesn't depend on it.
class RealCareerClub {
public:
    virtual ~RealCareerClub() = default;
    static RealCareerClub& Instance();

    /// The club's id, or 0 if there is no career.
    virtual int Id() const { return 0; }
    /// Whether this team is the player's career club, and the career is the current game mode.
    virtual bool IsCurrentClub(int /*teamId*/) const { return false; }
    // The kits, badge and balls that the club has selected. nullptr or an empty asset stands for the default.
    virtual const TeamJersey* Jersey(TeamSide) const { return nullptr; }  ///< the home or the away kit
    virtual const TeamJersey* KeeperJersey() const { return nullptr; }
    virtual Asset<Picture> Logo() const { return {}; }
    virtual Asset<Picture> Ball() const { return {}; }
    virtual Asset<Picture> MenuBall() const { return {}; }

    /// Unlocks a shop kit that the player has bought or won. The career club can wear it, too.
    virtual void AddShopKit(const CosmeticDefinition& kit);
};

}  // namespace Corvane::KeldarFootball
