#include "game/menu/challenges/DailyChallengeInfo.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DailyChallengeInfo> kDailyChallengeInfo;
}

void DailyChallengeInfo::Describe(Type<DailyChallengeInfo>& type) {
    type.Base<CareerModeInfoWindow>();
    type.Field("level", &DailyChallengeInfo::normalMode);
    type.Field("trophy", &DailyChallengeInfo::specialMode);
    type.Field("coins", &DailyChallengeInfo::coinsObj);
    type.Field("coinsCount", &DailyChallengeInfo::coinsText);
    type.Field("trophyPicture", &DailyChallengeInfo::specialImage);
    type.Field("trophyText", &DailyChallengeInfo::specialDesc);
    type.Field("glow", &DailyChallengeInfo::glowik);
    type.Field("lock", &DailyChallengeInfo::lockImg);
}

void DailyChallengeInfo::Setup(const DailyChallengeProgress& progress, const DailyChallengeCycleItem& item) {
    normalMode->SetActive(true);
    specialMode->SetActive(false);
    coinsObj->SetActive(!item.completed);
    coinsText->SetContent(std::to_string(progress.CoinsFor(item)));
    ShowLevel(*Database::Get<DailyChallengeDatabase>().GetLevelDataById(item.levelId), progress.HasDoubleRewards());
    SetButton("pratcise_play", item.open);
}

void DailyChallengeInfo::SetupSpecial(const DailyChallengeProgress& progress) {
    const TrophyDefinition& trophy = *progress.Trophy();
    const bool isClaimed = progress.TrophyIsClaimed(), canClaim = progress.HasWonTrophy() && !isClaimed;
    const bool isWon = isClaimed || canClaim;
    normalMode->SetActive(false);
    specialMode->SetActive(true);
    coinsObj->SetActive(false);
    gameMode->SetContent("");
    title->SetContent(trophy.trophyName);
    specialImage->SetSprite(isClaimed ? trophy.trophyUnlockedSprite : trophy.trophyLockedSprite);
    specialDesc->SetContent(Loc::Get(isClaimed  ? "trophy_claimed"
                                     : canClaim ? "trophy_claim"
                                                : "challenge_trophy_unlock"));
    glowik->SetActive(isWon);
    lockImg->SetActive(!isWon);
    SetButton("mainmenu_reward_claim", canClaim);
}

}  // namespace Corvane::KeldarFootball
