#pragma once

#include <string>

namespace Corvane::KeldarFootball {

/// Formats a number for players, with the separators of the current language: "1,234.5" in English, "1.234,5" in
/// German.
std::string FormatNumber(double value, int decimals = 0);

}  // namespace Corvane::KeldarFootball
