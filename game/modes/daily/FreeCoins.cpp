#include "game/modes/daily/FreeCoins.h"

#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/saves/SavedTimePoint.h"
#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

int64_t FreeCoins::Now() { return World::Get().clock.UtcSeconds(); }

void FreeCoins::Load() {
    stage = GameData::GetIntOr(StageKey, 0);
    if (stage < 0 || stage > kStageCount) stage = 0;
    endTime = SavedTimePoint::Read(TimerKey).value_or(0);
    Refresh();
}

void FreeCoins::Save() const {
    SavedTimePoint::Write(TimerKey, endTime);
    GameData::SetInt(StageKey, stage);
}

bool FreeCoins::Refresh() {
    if (stage == 0) return false;
    const int64_t now = Now();
    if (endTime > now + kCycleSeconds) {  // the clock was set back
        endTime = now + kCycleSeconds;
        Save();
    }
    if (endTime > now) return false;
    stage = 0;
    Save();
    return true;
}

int FreeCoins::SecondsLeft() const {
    return stage == 0 ? 0 : int(std::clamp<int64_t>(endTime - Now(), 0, kCycleSeconds));
}

int FreeCoins::Claim() {
    const int coins = Reward();
    if (coins == 0) return 0;
    const SaveTransaction transaction;
    Currency::Instance().UpdateByValue(coins);
    ++stage;
    endTime = Now() + kCycleSeconds;
    Save();
    ProgressEvents::UpdateQuest(Core::QuestFreeCoinLadder);
    return coins;
}

}  // namespace Corvane::KeldarFootball
