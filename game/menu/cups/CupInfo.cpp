#include "game/menu/cups/CupInfo.h"

#include "engine/base/Text.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CupInfo> kCupInfo;
}

void CupInfoSide::Describe(Type<CupInfoSide>& type) { type.Fields<&CupInfoSide::flag, &CupInfoSide::name>(); }

void CupInfo::Describe(Type<CupInfo>& type) {
    type.Base<CareerModeInfoWindow>();
    type.Fields<&CupInfo::level>();
    type.Field("team", &CupInfo::teamMode);
    type.Field("teamFlag", &CupInfo::teamLogo);
    type.Fields<&CupInfo::match, &CupInfo::home, &CupInfo::away, &CupInfo::task>();
    type.Field("nobody", &CupInfo::emptyTeamIcon);
    type.Field("trophy", &CupInfo::reward);
    type.Field("trophyPicture", &CupInfo::trophy);
}

void CupInfoSide::Show(const TeamDefinition* team, const Asset<Picture>& unknownFlag) const {
    flag->SetSprite(team ? TeamDisplay::BadgeOf(*team) : unknownFlag);
    name->SetContent(team ? ToUpper(team->ShortName(), Loc::CurrentLanguageLabel()) : "?");
}

void CupInfo::Setup(const CupDefinition& node, const CupProgress& progress) {
    const CupProgressNode& record = *progress.GetProgressById(node.id);
    const auto& teams = Database::Get<TeamDatabase>();
    const TeamDefinition* playerTeam = teams.GetTeamById(progress.PlayerTeamId());
    const TrophyDefinition* prize = Database::Get<TrophyDatabase>().GetTrophyByType(progress.cup.gameType);
    level->SetActive(node.nodeType == CupNodeType::NormalMode);
    teamMode->SetActive(node.nodeType == CupNodeType::Interactive);
    match->SetActive(node.IsMatch());
    reward->SetActive(node.nodeType == CupNodeType::Trophy);
    gameMode->SetContent("");
    switch (node.nodeType) {
        case CupNodeType::Interactive:
            title->SetContent(playerTeam ? playerTeam->ShortName() : Loc::Get(progress.cup.titleTextKey));
            if (playerTeam) {
                teamLogo->SetSprite(TeamDisplay::BadgeOf(*playerTeam));
            } else if (prize) {
                teamLogo->SetSprite(prize->trophyUnlockedSprite);
            }
            return SetButton(progress.cup.HasTwoLegs() ? "season_choose" : "tournament_choose", record.open);
        case CupNodeType::Trophy:
            title->SetContent(node.title);
            if (prize) trophy->SetSprite(record.open ? prize->trophyUnlockedSprite : prize->trophyLockedSprite);
            return SetButton("mainmenu_reward_claim", record.open && !record.completed);
        case CupNodeType::NormalMode:
            ShowLevel(node);
            return SetButton("pratcise_play", record.open);
        default:
            break;
    }
    const auto& game = static_cast<const CupMatchProgressNode&>(record);
    const bool isAway = progress.IsSecondLeg(game);
    title->SetContent(progress.MatchTitle(game));
    task->SetContent(progress.ObjectiveText(game));
    (isAway ? away : home).Show(record.open ? playerTeam : nullptr, emptyTeamIcon);
    (isAway ? home : away).Show(record.open ? teams.GetTeamById(game.enemyTeamId) : nullptr, emptyTeamIcon);
    SetButton("match_preview", record.open);
}

}  // namespace Corvane::KeldarFootball
