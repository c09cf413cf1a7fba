#pragma once

namespace Corvane::KeldarFootball {

/// Tests the reminders that the phone shows while the game is closed. Simulates a player who leaves the app as a
/// beginner, after the basic training, in the middle of a day's challenges and quests, and with nothing left to do.
/// Prints the scheduled reminders each time. Requires separate saves.
void PrintReminders();

}  // namespace Corvane::KeldarFootball
