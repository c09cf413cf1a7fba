#pragma once

namespace Corvane::KeldarFootball {

/// Tests the reminder notifications. Simulates leaving the app at several stages of progress, and prints the
/// notifications scheduled at each stage. Call MenuScreenLauncher::UseSeparateSaves first, because this function
/// changes the saved progress.
void PrintReminders();

}  // namespace Corvane::KeldarFootball
