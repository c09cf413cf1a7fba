#pragma once

#include "game/foundation/saves/Commits.h"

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
class SecureData final : public CommittedStore {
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
    /// True when nothing is left to write, or a SaveTogether will write it.
    bool Save();

private:
    using Key = std::array<unsigned char, 32>;
    struct KeyFile {
        Core::File file;
        TwinFiles::Outcome outcome = TwinFiles::Outcome::Missing;
        Key key{};
        bool isChecked = false;  ///< by a checksum, which those of earlier releases lack
    };

    DataEncryptorResponse Load();
    /// From the better one of two files; the other is written anew if it differs.
    TwinFiles::Outcome FindKey();
    static KeyFile ReadKey(std::string_view name);
    bool MakeKey();
    bool WriteKey(std::span<const Core::File> files) const;

    bool HandOver() override;
    std::string Encrypt(std::string_view text) const;
    bool Decrypt(std::string_view bytes, int& commit);

    TwinFiles files;
    Key key{};
    std::map<std::string, int, std::less<>> values;
    DataEncryptorResponse response = DataEncryptorResponse::Unknown;
};

}  // namespace Corvane::KeldarFootball
