#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A saved deadline that is never more than a day away, even if the player sets the clock back.
class DayDeadline {
public:
    static constexpr int kSecondsPerDay = 86400;
    /// `key` is the name under which the deadline is saved.
    explicit DayDeadline(std::string_view key) : key(key) {}

    void Start(int seconds);
    /// Loads the saved deadline. Returns false if there is no valid one.
    bool Load();
    /// Seconds until the deadline. Negative once it has passed.
    int64_t SecondsLeft();

private:
    void Save() const;

    std::string_view key;
    int64_t endTime = 0;  ///< in seconds since 1970
};

}  // namespace Corvane::KeldarFootball
