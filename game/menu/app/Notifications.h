#pragma once

#include "engine/device/Services.h"
#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// Tells the device what to remind the player of when he leaves the app, and takes all of that back once he is there
/// again. What there is to say, the entries of the menu know; only energy belongs to none of them.
class Notifications {
public:
    explicit Notifications(World& world);
    ~Notifications();

private:
    void Leave() const;
    std::vector<Reminder> Find() const;
    bool IsByDay(int64_t after) const;

    World& world;
};

}  // namespace Corvane::KeldarFootball
