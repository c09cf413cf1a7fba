#pragma once

#include <string>
#include <string_view>

/// Hashes that show whether saved data was changed outside the game. MD5 keeps no secrets, and nothing relies on that.
namespace Corvane::KeldarFootball::Utils {

/// 32 lowercase hexadecimal digits.
std::string Md5Sum(std::string_view text);
/// Preference keys under which coins, energy and the last version are hidden.
std::string EnergyHash(std::string_view text);
std::string CoinsHash(std::string_view text);

}  // namespace Corvane::KeldarFootball::Utils
