#pragma once

#include <string>
#include <string_view>

/// Hashes for detecting saved data that was modified outside the game. They don't have to be secure, so MD5 is
/// sufficient.
namespace Corvane::KeldarFootball::Utils {

/// The MD5 hash, as 32 lowercase hexadecimal digits.
std::string Md5Sum(std::string_view text);
/// Hashes that obfuscate the preference keys for coins, energy and the last version.
std::string EnergyHash(std::string_view text);
std::string CoinsHash(std::string_view text);

}  // namespace Corvane::KeldarFootball::Utils
