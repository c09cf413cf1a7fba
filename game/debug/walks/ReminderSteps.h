#pragma once

namespace Corvane::KeldarFootball {

/// One player leaves the app as a beginner, with the basics completed, in the middle of a day's challenges and quests,
/// and with nothing left to do. Tells what he would be reminded of. It needs data of its own.
void TellReminders();

}  // namespace Corvane::KeldarFootball
