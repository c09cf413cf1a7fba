#include "game/modes/daily/AdRewards.h"

#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/saves/SavedTimePoint.h"
#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

int64_t AdRewards::Now() { return World::Get().clock.UnixSeconds(); }

void AdRewards::Load() {
    stage = GameData::GetIntOr(StageKey, 0);
    if (stage < 0 || stage > kStageCount) stage = 0;
    restartTime = SavedTimePoint::Read(TimerKey).value_or(0);
    RestartIfExpired();
}

void AdRewards::Save() const {
    SavedTimePoint::Write(TimerKey, restartTime);
    GameData::SetInt(StageKey, stage);
}

bool AdRewards::RestartIfExpired() {
    if (stage == 0) return false;
    const int64_t now = Now();
    if (restartTime > now + kCycleSeconds) {  // the clock was set back
        restartTime = now + kCycleSeconds;
        Save();
    }
    if (restartTime > now) return false;
    stage = 0;
    Save();
    return true;
}

int AdRewards::SecondsLeft() const {
    return stage == 0 ? 0 : int(std::clamp<int64_t>(restartTime - Now(), 0, kCycleSeconds));
}

int AdRewards::Claim() {
    const int coins = NextReward();
    if (coins == 0) return 0;
    const SaveTransaction transaction;
    Currency::Instance().UpdateByValue(coins);
    ++stage;
    restartTime = Now() + kCycleSeconds;
    Save();
    ProgressEvents::UpdateQuest(Core::QuestFreeCoinLadder);
    return coins;
}

}  // namespace Corvane::KeldarFootball
