#include "game/foundation/saves/Currency.h"

#include "game/foundation/basics/Hashes.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SavedTimePoint.h"

namespace Corvane::KeldarFootball {

namespace {

bool SaveBalance(std::string_view key, int value) {
    SecureData::Instance().SetInt(key, value);
    return SecureData::Instance().Save();
}

/// Migrates a balance saved by an earlier release, and stores it in `value`. Returns false if there is none. The old
/// entry is only removed once the new one has been saved.
bool MigrateBalance(std::string_view key, int& value) {
    const std::string oldKey = Utils::EnergyHash(key);
    if (!GameData::GetInt(oldKey, value)) return false;
    if (SaveBalance(key, value)) GameData::RemoveKey(oldKey);
    return true;
}

bool LoadBalance(std::string_view key, int& value) {
    const SecureData& data = SecureData::Instance();
    if (!data.HasKey(key)) return MigrateBalance(key, value);
    value = data.GetInt(key, 0);
    return true;
}

int AddClamped(int a, int b, int max) {
    return int(std::clamp<int64_t>(int64_t(a) + b, std::numeric_limits<int>::min(), max));
}

}  // namespace

// ---- Coins ----

Currency::Currency(World&) {
    if (!LoadBalance(CurrencyKey, coins)) Create();
}

void Currency::Create() {
    coins = 0;
    Save();
}

void Currency::UpdateByValue(int change) {
    coins = AddClamped(coins, change, std::numeric_limits<int>::max());
    Save();
}

bool Currency::Save() { return SaveBalance(CurrencyKey, coins); }

// ---- Energy ----

namespace {
constexpr int64_t kRefillCycle = Core::EnergyRefillCycle;
}  // namespace

Energy::Energy(World& world) : clock(world.clock) {
    if (!Load()) Create();
}

bool Energy::Load() {
    ResetTimer();
    if (!LoadBalance(EnergyKey, energy)) return false;
    refillCycleStartTime = SavedTimePoint::Read(TimerKey).value_or(refillCycleStartTime);
    int count;
    RefillFromTimer(count, true);
    return true;
}

void Energy::Create() {
    energy = kRefillCap;
    ResetTimer();
    Save();
}

void Energy::ResetTimer() { refillCycleStartTime = clock.UnixSeconds(); }
int64_t Energy::SecondsSinceRefillCycleStart() const { return clock.UnixSeconds() - refillCycleStartTime; }
int Energy::SecondsToNextRefill() const {
    return int(std::clamp<int64_t>(kRefillCycle - SecondsSinceRefillCycleStart(), 0, std::numeric_limits<int>::max()));
}

bool Energy::Save() {
    SavedTimePoint::Write(TimerKey, refillCycleStartTime);
    return SaveBalance(EnergyKey, energy);
}

bool Energy::RefillFromTimer(int& refilledCount, bool shouldSave) {
    refilledCount = 0;
    const bool wasCapped = IsCapped();
    const int64_t elapsed = std::min(SecondsSinceRefillCycleStart(), kRefillCap * kRefillCycle);
    if (!wasCapped && elapsed >= kRefillCycle) {
        refilledCount = int(std::min<int64_t>(elapsed / kRefillCycle, kRefillCap - int64_t(energy)));
        energy += refilledCount;
        refillCycleStartTime = clock.UnixSeconds() - elapsed % kRefillCycle;
    }
    if (IsCapped()) ResetTimer();
    nextRefillSeconds = wasCapped ? 0 : SecondsToNextRefill();
    if (shouldSave && (wasCapped || refilledCount > 0)) Save();
    return refilledCount > 0;
}

bool Energy::IsRefilling(int& next, int& refilledCount) {
    refilledCount = 0;
    nextRefillSeconds = SecondsToNextRefill();
    if (nextRefillSeconds <= 0) RefillFromTimer(refilledCount, true);
    if (IsCapped()) {
        ResetTimer();
        nextRefillSeconds = 0;
    }
    next = nextRefillSeconds;
    return refilledCount > 0;
}

void Energy::UpdateByValue(int change) {
    if (change < 0 && IsCapped()) {  // spending from a full balance starts a new refill cycle
        ResetTimer();
        nextRefillSeconds = 0;
    }
    energy = AddClamped(energy, change, kMaxEnergy);
    int count;
    RefillFromTimer(count, false);
    Save();
}

int64_t Energy::TimeUntilFull() const {
    return IsCapped()
               ? 0
               : std::max<int64_t>(kRefillCycle * (kRefillCap - int64_t(energy)) - SecondsSinceRefillCycleStart(), 0);
}

}  // namespace Corvane::KeldarFootball
