#include "game/foundation/basics/Hashes.h"

#include <md5.h>

#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball::Utils {

std::string Md5Sum(std::string_view text) {
    MD5_CTX context;
    MD5Init(&context);
    MD5Update(&context, reinterpret_cast<const uint8_t*>(text.data()), text.size());
    uint8_t digest[MD5_DIGEST_LENGTH];
    MD5Final(digest, &context);
    std::string hash;
    for (const uint8_t byte : digest) {
        hash += "0123456789abcdef"[byte >> 4];
        hash += "0123456789abcdef"[byte & 15];
    }
    return hash;
}

namespace {
std::string Salted(const std::string& salt, std::string_view text) { return salt + std::string(text) + salt; }
}  // namespace

std::string EnergyHash(std::string_view text) { return Md5Sum(Salted(Settings::Get().energySalt, text)); }
std::string CoinsHash(std::string_view text) { return Md5Sum(Salted(Settings::Get().coinsSalt, text)); }

}  // namespace Corvane::KeldarFootball::Utils
