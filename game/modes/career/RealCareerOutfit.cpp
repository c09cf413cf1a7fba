#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/modes/RealCareerClub.h"
#include "game/modes/career/RealCareer.h"
#include "game/modes/career/RealCareerCosmetics.h"

namespace Corvane::KeldarFootball {

namespace {

using Kind = RealCareerCosmeticDefinitionType;

/// The player's club in the career, with the items that the player has selected for it.
class CareerClub final : public RealCareerClub {
public:
    int Id() const override { return RealCareer::PlayerClubId(); }
    bool IsCurrentClub(int teamId) const override {
        return GameInfo::Instance().gameType == GameType::RealCareer && teamId > 0 && teamId == Id() &&
               (RealCareerProgress::Instance().IsLoaded() || RealCareer::Load());
    }

    const TeamJersey* Jersey(TeamSide side) const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::PlayerKits, side == TeamSide::Home);
        return item ? RealCareerCosmetics::KitOf(*item) : nullptr;
    }
    const TeamJersey* KeeperJersey() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::GoalieKits);
        return item ? RealCareerCosmetics::KitOf(*item) : nullptr;
    }
    Asset<Picture> Logo() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::Logos);
        return item ? Asset<Picture>(item->spriteRefTexture.Address()) : Asset<Picture>();
    }
    Asset<Picture> Ball() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::Balls);
        return item ? Asset<Picture>(item->text2DRefTexture.Address()) : Asset<Picture>();
    }
    Asset<Picture> MenuBall() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::Balls);
        return item && !item->useDefault ? Asset<Picture>(item->cosmeticRefTexture.Address()) : Asset<Picture>();
    }

    void AddShopKit(const CosmeticDefinition& kit) override {
        const SaveTransaction transaction;
        RealCareerClub::AddShopKit(kit);
        if (RealCareer::Load() && RealCareerProgress::Instance().AddShopKit(kit.id)) RealCareer::Save();
    }

private:
    static const RealCareerCosmeticDefinition* Used(Kind kind, bool home = true) {
        const int id = RealCareerProgress::Instance().GetUsedCosmeticIdByType(kind, home);
        const auto* catalogue = Database::Find<RealCareerDatabase>();
        return catalogue ? catalogue->GetCosmeticById(kind, id) : nullptr;
    }
};

const Registration<RealCareerClub, CareerClub> kCareerClub;

}  // namespace

}  // namespace Corvane::KeldarFootball
