#pragma once

#include "game/foundation/saves/SecureData.h"

namespace Corvane::KeldarFootball {

class Currency {
public:
    explicit Currency(World& world);
    static Currency& Instance() { return World::Get().GetService<Currency>(); }
    static constexpr std::string_view CurrencyKey = "currencyKey";

    int Coins() const { return coins; }
    /// Adds `change` to the number of coins, and saves. If `change` is negative, the caller must first check that the
    /// player has enough coins.
    void UpdateByValue(int change);
    bool Save();
    void Create();
    bool IsDirty() const { return SecureData::Instance().IsDirty(); }
    DataEncryptorResponse LoadResponse() const { return SecureData::Instance().LoadResponse(); }

private:
    int coins = 0;
};

/// The player's energy. It refills by one unit at regular intervals until it is full.
class Energy {
public:
    explicit Energy(World& world);
    static Energy& Instance() { return World::Get().GetService<Energy>(); }
    static constexpr std::string_view EnergyKey = "energyKey", TimerKey = "energyTimer";

    int EnergyCount() const { return energy; }
    int EnergyCap() const { return kRefillCap; }
    bool IsCapped() const { return energy >= kRefillCap; }

    void UpdateByValue(int change);
    /// Adds any energy that has refilled since the last call, and returns whether there was any. Sets
    /// `nextRefillSeconds` to the time until the next unit, and `refilledCount` to the number of units added. Call
    /// every frame while the countdown is shown.
    bool IsRefilling(int& nextRefillSeconds, int& refilledCount);
    bool RefillFromTimer(int& refilledCount, bool shouldSave);
    int64_t TimeUntilFull() const;

    bool Save();
    void Create();
    void ResetTimer();
    bool IsDirty() const { return SecureData::Instance().IsDirty(); }

private:
    static constexpr int kRefillCap = 30, kMaxEnergy = 999999;

    bool Load();
    int64_t SecondsSinceRefillCycleStart() const;
    int SecondsToNextRefill() const;

    const Clock& clock;
    int energy = 0;
    int64_t refillCycleStartTime = 0;  // start of the current cycle, in Unix seconds
    int nextRefillSeconds = 0;
};

}  // namespace Corvane::KeldarFootball
