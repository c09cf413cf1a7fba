#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/modes/RealCareer.h"
#include "game/modes/RealCareerClub.h"

namespace Corvane::KeldarFootball {

namespace {

using Kind = RealCareerCosmeticDefinitionType;

/// The player's club wears what it uses in the career.
class CareerClub final : public RealCareerClub {
public:
    int Id() const override { return RealCareer::Club(); }
    bool Is(int teamId) const override {
        return GameInfo::Instance().gameType == GameType::RealCareer && teamId > 0 && teamId == Id() &&
               (RealCareerProgress::Instance().IsLoaded() || RealCareer::Load());
    }

    /// Kits 1 and 2 are the club's own, whichever it wears at home.
    const TeamJersey* Jersey(TeamSide side) const override {
        constexpr int kOwnHome = 1, kOwnAway = 2;
        const bool isHome = side == TeamSide::Home;
        const int used = RealCareerProgress::Instance().GetUsedCosmeticIdByType(Kind::PlayerKits, isHome);
        const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(Id());
        if (used == kOwnHome) return &club.homeJersey;
        if (used == kOwnAway) return &club.awayJersey;
        const RealCareerCosmeticDefinition* item = Used(Kind::PlayerKits, isHome);
        return item ? &item->kit : nullptr;
    }
    const TeamJersey* KeeperJersey() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::GoalieKits);
        return item && item->kit.id > 0 ? &item->kit : nullptr;
    }
    Asset<Picture> Logo() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::Logos);
        return item ? Asset<Picture>(item->spriteRefTexture.Address()) : Asset<Picture>();
    }
    Asset<Picture> Ball() const override {
        const RealCareerCosmeticDefinition* item = Used(Kind::Balls);
        return item ? Asset<Picture>(item->text2DRefTexture.Address()) : Asset<Picture>();
    }

private:
    static const RealCareerCosmeticDefinition* Used(Kind kind, bool home = true) {
        const int id = RealCareerProgress::Instance().GetUsedCosmeticIdByType(kind, home);
        const auto* catalogue = Database::Find<RealCareerDatabase>();
        return catalogue ? catalogue->GetCosmeticById(kind, id) : nullptr;
    }
};

const Joins<RealCareerClub, CareerClub> kCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
