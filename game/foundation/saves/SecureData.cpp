#include "game/foundation/saves/SecureData.h"

#include <nlohmann/json.hpp>

#include <sodium.h>

#include "engine/device/Preferences.h"

namespace Corvane::KeldarFootball {

using Outcome = TwinFiles::Outcome;

SecureData::SecureData(World&) : files("secureData", Core::SecureDataSaveIndexKey) {
    if (sodium_init() < 0) mayWrite = false;
    response = Load();
}

Core::File SecureData::KeyFile() { return Core::DataPath() / "store.key"; }

DataEncryptorResponse SecureData::Load() {
    const Outcome keyOutcome = ReadKey();
    if (!mayWrite || keyOutcome == Outcome::Unreachable) {
        mayWrite = false;
        return DataEncryptorResponse::UnknownException;
    }
    const bool hasKey = keyOutcome == Outcome::Good;
    const Outcome outcome = files.Load([&](const Core::File& file, std::string& bytes) {
        switch (Core::Read(file, bytes)) {
            case Core::LoadResponse::FileDoesNotExist:
                return Outcome::Missing;
            case Core::LoadResponse::None:
                return Outcome::Bad;
            case Core::LoadResponse::OK:
                return hasKey && Decrypt(bytes) ? Outcome::Good : Outcome::Bad;
            default:
                return Outcome::Unreachable;
        }
    });
    if (outcome == Outcome::Good) return DataEncryptorResponse::OK;
    if (outcome == Outcome::Unreachable) {
        mayWrite = false;
        return DataEncryptorResponse::UnknownException;
    }

    values.clear();
    if (outcome == Outcome::Bad) files.SetAside();
    if (!hasKey) mayWrite = MakeKey();
    if (!mayWrite) return DataEncryptorResponse::UnknownException;
    return outcome == Outcome::Bad ? DataEncryptorResponse::CryptoException : DataEncryptorResponse::NewFile;
}

Outcome SecureData::ReadKey() {
    std::string bytes;
    switch (Core::Read(KeyFile(), bytes)) {
        case Core::LoadResponse::FileDoesNotExist:
            return Outcome::Missing;
        case Core::LoadResponse::None:
        case Core::LoadResponse::OK:
            break;
        default:
            return Outcome::Unreachable;
    }
    if (bytes.size() != key.size()) return Outcome::Bad;
    std::ranges::copy(bytes, key.begin());
    return Outcome::Good;
}

bool SecureData::MakeKey() {
    randombytes_buf(key.data(), key.size());
    return WriteFileSafely(KeyFile(), {reinterpret_cast<const char*>(key.data()), key.size()}, true);
}

std::string SecureData::Encrypt() const {
    const std::string text = Json(values).dump();
    std::string bytes(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + text.size(), '\0');
    auto* nonce = reinterpret_cast<unsigned char*>(bytes.data());
    randombytes_buf(nonce, crypto_secretbox_NONCEBYTES);
    crypto_secretbox_easy(nonce + crypto_secretbox_NONCEBYTES, reinterpret_cast<const unsigned char*>(text.data()),
                          text.size(), nonce, key.data());
    return bytes;
}

bool SecureData::Decrypt(std::string_view bytes) {
    constexpr size_t kHead = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    if (bytes.size() < kHead) return false;
    const auto* nonce = reinterpret_cast<const unsigned char*>(bytes.data());
    std::string text(bytes.size() - kHead, '\0');
    if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(text.data()), nonce + crypto_secretbox_NONCEBYTES,
                                   bytes.size() - crypto_secretbox_NONCEBYTES, nonce, key.data()) != 0) {
        return false;
    }
    const Json json = Json::parse(text, nullptr, false);
    if (!json.is_object()) return false;
    values.clear();
    for (const auto& [name, value] : json.items()) {
        if (value.is_number_integer()) values[name] = value.get<int>();
    }
    return true;
}

int SecureData::GetInt(std::string_view name, int otherwise) const {
    const auto found = values.find(name);
    return found == values.end() ? otherwise : found->second;
}

void SecureData::SetInt(std::string_view name, int value) {
    const auto found = values.find(name);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(name), value);
    isDirty = true;
}

bool SecureData::Save() {
    if (!isDirty) return true;
    if (!mayWrite) return false;
    const std::string bytes = Encrypt();
    isDirty = !files.Save(bytes, [&](const Core::File& file) { return WriteFileSafely(file, bytes, true); });
    return !isDirty;
}

}  // namespace Corvane::KeldarFootball
