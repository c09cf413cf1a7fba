#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A saved deadline at most one day ahead, so that players who set the clock back still wait no longer than a day.
class DayDeadline {
public:
    static constexpr int kSecondsPerDay = 86400;
    /// `key` is the preference that stores the deadline.
    explicit DayDeadline(std::string_view key) : key(key) {}

    void Start(int seconds);
    /// Returns false if no valid value is stored.
    bool Load();
    /// Negative after the deadline.
    int64_t SecondsLeft();

private:
    void Save() const;

    std::string_view key;
    int64_t endTime = 0;  ///< in seconds since 1970
};

}  // namespace Corvane::KeldarFootball
