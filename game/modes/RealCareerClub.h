#pragma once

#include "engine/content/Picture.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// The appearance of the player's club in the league career, for all code that displays a club. The career registers a
/// subclass. This base class is used if there is no career.
class RealCareerClub {
public:
    virtual ~RealCareerClub() = default;
    static RealCareerClub& Instance();

    /// The club's id, or 0 if there is no career.
    virtual int Id() const { return 0; }
    /// True if the team is the career club and the current match or screen belongs to the career. In all other modes,
    /// the club has its default appearance.
    virtual bool IsCurrentClub(int /*teamId*/) const { return false; }
    // The club's items in the career. Each function returns nullptr or an empty asset if the career doesn't replace the
    // default.
    virtual const TeamJersey* Jersey(TeamSide) const { return nullptr; }  ///< the home or the away kit
    virtual const TeamJersey* KeeperJersey() const { return nullptr; }
    virtual Asset<Picture> Logo() const { return {}; }
    virtual Asset<Picture> Ball() const { return {}; }
    virtual Asset<Picture> MenuBall() const { return {}; }

    /// Gives a shop kit to the player, after they have bought or won it. Also gives the matching career kit to the
    /// career club, and saves both together.
    virtual void AddShopKit(const CosmeticDefinition& kit);
};

}  // namespace Corvane::KeldarFootball
