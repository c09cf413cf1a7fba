#pragma once

#include "engine/device/PlatformServices.h"
#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// Schedules reminders on the device when the player leaves the app, and cancels them when the player returns. Menu
/// entries provide all reminders except the one for energy.
class Notifications {
public:
    explicit Notifications(World& world);
    ~Notifications();

private:
    void ScheduleReminders() const;
    std::vector<Reminder> CollectReminders() const;
    bool IsDaytime(int64_t delay) const;

    World& world;
};

}  // namespace Corvane::KeldarFootball
