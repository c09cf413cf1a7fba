#pragma once

#include "engine/device/Services.h"
#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// Schedules reminders on the device when the player leaves the app, and cancels them on return. All but the one about
/// energy come from the menu's entries.
class Notifications {
public:
    explicit Notifications(World& world);
    ~Notifications();

private:
    void ScheduleReminders() const;
    std::vector<Reminder> CollectReminders() const;
    bool IsByDay(int64_t after) const;

    World& world;
};

}  // namespace Corvane::KeldarFootball
