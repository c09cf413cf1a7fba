#pragma once

#include "game/foundation/saves/CommitWriter.h"

namespace Corvane::KeldarFootball {

enum class DataEncryptorResponse {
    Unknown,
    OK,
    CryptoException,  ///< neither file could be decrypted: both were set aside, and the store is empty
    FileNotFound,
    UnknownException,  ///< disk error: values are kept in memory only, and nothing is written
    NewFile,
};

/// Encrypted storage for valuable data, such as coins and energy. Each installation uses its own encryption key. This
/// detects damage, but doesn't prevent cheating, because the key is stored beside the data.
class SecureData final : public TransactionalStore {
public:
    explicit SecureData(World& world);
    static SecureData& Instance() { return World::Get().GetService<SecureData>(); }

    DataEncryptorResponse LoadResponse() const { return loadResponse; }
    bool LoadSuccessful() const {
        return loadResponse == DataEncryptorResponse::OK || loadResponse == DataEncryptorResponse::NewFile;
    }

    int GetInt(std::string_view key, int fallback) const;
    void SetInt(std::string_view key, int value);
    bool HasKey(std::string_view key) const { return values.contains(key); }
    /// Saves all values. Returns true if saving has succeeded, or has been deferred to a worker thread or the enclosing
    /// SaveTransaction.
    bool Save();

private:
    using EncryptionKey = std::array<unsigned char, 32>;
    struct KeyFile {
        Core::File path;
        AlternatingFiles::FileStatus status = AlternatingFiles::FileStatus::Missing;
        EncryptionKey key{};
        bool hasChecksum = false;  ///< has a valid checksum; key files of earlier releases have none
    };

    DataEncryptorResponse Load();
    /// Loads the encryption key of this installation, which is stored in two files. If only one file is intact,
    /// restores the other.
    AlternatingFiles::FileStatus LoadEncryptionKey();
    static KeyFile ReadKeyFile(std::string_view fileName);
    bool CreateEncryptionKey();
    bool WriteEncryptionKey(std::span<const Core::File> paths) const;

    bool WriteContent() override;
    std::string Encrypt(std::string_view text) const;
    bool DecryptValues(std::string_view bytes, int& commitNumber);

    AlternatingFiles dataFiles;
    EncryptionKey encryptionKey{};
    std::map<std::string, int, std::less<>> values;
    DataEncryptorResponse loadResponse = DataEncryptorResponse::Unknown;
};

}  // namespace Corvane::KeldarFootball
