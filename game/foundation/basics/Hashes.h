#pragma once

#include <string>
#include <string_view>

/// Hashes for detecting saved data that was modified outside the game. MD5 is sufficient, because the hashes don't have
/// to be cryptographically secure.
namespace Corvane::KeldarFootball::Utils {

/// The MD5 hash of `text` as 32 lowercase hexadecimal digits.
std::string Md5Sum(std::string_view text);
/// Hashes the name of a preference key. EnergyHash is used for coins and energy saved by earlier releases, and
/// CoinsHash for the last installed version.
std::string EnergyHash(std::string_view text);
std::string CoinsHash(std::string_view text);

}  // namespace Corvane::KeldarFootball::Utils
