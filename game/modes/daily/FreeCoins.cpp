#include "game/modes/daily/FreeCoins.h"

#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/saves/SavedMoment.h"
#include "game/modes/Tally.h"

namespace Corvane::KeldarFootball {

int64_t FreeCoins::Now() { return World::Get().clock.UtcSeconds(); }

void FreeCoins::Load() {
    stage = GameData::IntOr(StageKey, 0);
    if (stage < 0 || stage > kStages) stage = 0;
    end = SavedMoment::Read(TimerKey).value_or(0);
    Refresh();
}

void FreeCoins::Save() const {
    SavedMoment::Write(TimerKey, end);
    GameData::SetInt(StageKey, stage);
}

bool FreeCoins::Refresh() {
    if (stage == 0) return false;
    const int64_t now = Now();
    if (end > now + kCycle) {  // the clock was set back
        end = now + kCycle;
        Save();
    }
    if (end > now) return false;
    stage = 0;
    Save();
    return true;
}

int FreeCoins::SecondsLeft() const { return stage == 0 ? 0 : int(std::clamp<int64_t>(end - Now(), 0, kCycle)); }

int FreeCoins::Claim() {
    const int coins = Reward();
    if (coins == 0) return 0;
    const SaveTransaction transaction;
    Currency::Instance().UpdateByValue(coins);
    ++stage;
    end = Now() + kCycle;
    Save();
    Tally::UpdateQuest(Core::QuestFreeCoinLadder);
    return coins;
}

}  // namespace Corvane::KeldarFootball
