#include "game/menu/app/Notifications.h"

#include "engine/app/App.h"
#include "game/foundation/saves/Currency.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

class NotificationsExtension final : public AppExtension {
    void OnRunStart(World& world) override { world.GetService<Notifications>(); }
};
const Registration<AppExtension, NotificationsExtension> kNotificationsExtension;

/// The order in which reminders are scheduled. Each one is scheduled only once, even if several menu entries provide
/// it.
constexpr std::array kOrder{ReminderId::NewCycle,   ReminderId::UnfinishedCycle, ReminderId::Energy,
                            ReminderId::Inactivity, ReminderId::DailyQuestsNew,  ReminderId::DailyQuestsComplete};

/// All menu entries, sorted by priority: the cups in reverse order, and then all other entries.
std::vector<MenuEntry*> EntriesByPriority() {
    std::vector<MenuEntry*> entries = MenuEntries();
    const auto cup = [](const MenuEntry* entry) {
        const auto* mode = dynamic_cast<const MenuMode*>(entry);
        return mode ? mode->cup : nullptr;
    };
    std::ranges::stable_sort(entries, std::greater(), cup);
    return entries;
}

}  // namespace

/// Cancels the reminders scheduled when the app was last used. Schedules new ones whenever the player leaves the app.
Notifications::Notifications(World& w) : world(w) {
    world.GetService<PlatformServices>().reminders->CancelAll();
    world.focusChanged.Subscribe(this, [this](bool hasFocus) {
        world.GetService<PlatformServices>().reminders->CancelAll();
        if (!hasFocus) ScheduleReminders();
    });
    world.quitting.Subscribe(this, [this] {
        if (world.hasWindow) ScheduleReminders();
    });
}
Notifications::~Notifications() {
    world.focusChanged.Unsubscribe(this);
    world.quitting.Unsubscribe(this);
}

void Notifications::ScheduleReminders() const {
    const std::vector<Reminder> reminders = CollectReminders();
    for (const ReminderId id : kOrder) {
        const auto reminder = std::ranges::find(reminders, int(id), &Reminder::id);
        if (reminder != reminders.end()) world.GetService<PlatformServices>().reminders->Schedule(*reminder);
    }
}

std::vector<Reminder> Notifications::CollectReminders() const {
    std::vector<Reminder> reminders;
    const auto add = [&](const MenuReminder& each, std::string_view title) {
        if (each.isDaytimeOnly && !IsDaytime(each.delay)) return;
        reminders.push_back({int(each.id), each.delay, Loc::Get(title), Loc::Get(each.textKey)});
    };
    for (MenuEntry* entry : EntriesByPriority()) {
        for (const MenuReminder& each : entry->Reminders()) add(each, entry->titleKey);
    }
    const bool hasEnergySave = SecureData::Instance().HasKey(Energy::EnergyKey);
    const int64_t untilFull = hasEnergySave ? Energy::Instance().TimeUntilFull() : 0;
    if (untilFull > 0) add({ReminderId::Energy, untilFull, "notification_energy_desc"}, "notification_energy_title");
    return reminders;
}

bool Notifications::IsDaytime(int64_t delay) const {
    constexpr int kFirstHour = 11, kLastHour = 21;
    const int hour = CalendarTime::FromSeconds(world.clock.LocalUnixSeconds() + delay).hour;
    return hour >= kFirstHour && hour <= kLastHour;
}

}  // namespace Corvane::KeldarFootball
