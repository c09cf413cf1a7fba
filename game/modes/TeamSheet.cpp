#include "game/modes/TeamSheet.h"

#include "engine/base/Text.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

std::string TeamSheet::Man::Name() const {
    return ToUpper(firstName.empty() ? lastName : firstName + " " + lastName, Loc::CurrentLanguageLabel());
}

TeamSheet::Man TeamSheet::Of(const TeamPlayerDefinition& player) {
    return {player.FirstName(), player.LastName(), player.jerseyNumber};
}

int TeamSheet::CaptainOf(const TeamDefinition& team) {
    const bool isRealCareer = GameInfo::Instance().gameType == GameType::RealCareer;
    return Database::Get<PlayerDatabase>().GetTeamCaptainId(team.id, isRealCareer);
}

std::string TeamSheet::NameOf(const TeamDefinition& team) { return team.Name(); }
std::string TeamSheet::AbbreviationOf(const TeamDefinition& team) { return team.shortestName; }
Asset<Picture> TeamSheet::BadgeOf(const TeamDefinition& team) { return Asset<Picture>(team.refFlag.Address()); }

Color TeamSheet::ColorOf(const TeamDefinition& team, TeamSide side) {
    const GameInfo& info = GameInfo::Instance();
    const KitType kit = side == TeamSide::Home ? info.homeTeamKit : info.awayTeamKit;
    const TeamJersey& worn = kit == KitType::Away ? team.awayJersey : team.homeJersey;
    const Kit* look = Database::Get<KitDatabase>().GetKitById(worn.id);
    return look ? look->shirt : team.color;
}

}  // namespace Corvane::KeldarFootball
