#pragma once

#include "game/foundation/saves/TwinFiles.h"

namespace Corvane::KeldarFootball {

enum class DataEncryptorResponse {
    Unknown,
    OK,
    CryptoException,  ///< neither file could be decrypted: both were set aside and the store began anew
    FileNotFound,
    UnknownException,  ///< the disk refused: values live in memory only and nothing is written
    NewFile,
};

/// Numbers that are worth money, in an encrypted store with a key of this installation.
class SecureData {
public:
    explicit SecureData(World& world);
    static SecureData& Instance() { return World::Get().Use<SecureData>(); }

    DataEncryptorResponse LoadResponse() const { return response; }
    bool LoadSuccessful() const {
        return response == DataEncryptorResponse::OK || response == DataEncryptorResponse::NewFile;
    }

    int GetInt(std::string_view key, int otherwise) const;
    void SetInt(std::string_view key, int value);
    bool HasKey(std::string_view key) const { return values.contains(key); }
    /// True when nothing is left to write.
    bool Save();
    /// A save failed and another may succeed.
    bool IsDirty() const { return isDirty && mayWrite; }

private:
    using Key = std::array<unsigned char, 32>;

    DataEncryptorResponse Load();
    TwinFiles::Outcome ReadKey();
    bool MakeKey();
    std::string Encrypt() const;
    bool Decrypt(std::string_view bytes);
    static Core::File KeyFile();

    TwinFiles files;
    Key key{};
    std::map<std::string, int, std::less<>> values;
    DataEncryptorResponse response = DataEncryptorResponse::Unknown;
    bool mayWrite = true;
    bool isDirty = false;
};

}  // namespace Corvane::KeldarFootball
