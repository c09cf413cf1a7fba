#pragma once

namespace Corvane::KeldarFootball {

/// Tests the notifications that remind players of the game. Simulates leaving the app at several stages of progress,
/// and prints the notifications that are scheduled each time. Requires separate saves.
void PrintReminders();

}  // namespace Corvane::KeldarFootball
