#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The end of something that lasts a day at most. It outlives the run, and whoever sets his clock back waits no longer
/// than a day.
class DayDeadline {
public:
    static constexpr int kDay = 86400;
    /// `key`: of the small value that keeps it.
    explicit DayDeadline(std::string_view key) : key(key) {}

    void Begin(int seconds);
    /// False if nothing sound is kept.
    bool Load();
    /// Negative once it is over.
    int64_t SecondsLeft();

private:
    void Keep() const;

    std::string_view key;
    int64_t end = 0;  ///< in seconds since 1970
};

}  // namespace Corvane::KeldarFootball
