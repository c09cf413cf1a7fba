#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Reads shipped files by address, e.g. "databases/teams" for content/databases/teams.json. Reading blocks the calling
/// thread, so use Asset for large files.
class Content {
public:
    explicit Content(World& world);
    ~Content();

    /// A JSON document, which may contain comments, or nullptr if the file is missing or invalid. Invalid files are
    /// logged. Documents are cached.
    std::shared_ptr<const Json> GetDocument(std::string_view address);
    /// The content of a file, given its path within content/, e.g. "sounds/whistle.ogg". Returns nullopt if the file
    /// can't be read.
    std::optional<std::string> ReadBytes(std::string_view path) const { return ReadBytesFromDisk(ResolvePath(path)); }
    /// The full path of a file within content/. Also adds the file to AccessedFiles, so only call this for files that
    /// are about to be read.
    std::filesystem::path ResolvePath(std::string_view path) const;
    const std::set<std::string, std::less<>>& AccessedFiles() const { return accessedFiles; }
    /// The content of a file, given its full path, or nullopt if it can't be read. Can be called on any thread.
    static std::optional<std::string> ReadBytesFromDisk(const std::filesystem::path& file);
    bool FileExists(std::string_view path) const;
    /// The sorted addresses of all files in a folder and its subfolders. Only includes files whose names end with
    /// `suffix`.
    std::vector<std::string> ListFiles(std::string_view subfolder, std::string_view suffix = ".json") const;

    /// Reads a JSON document into a T, which must have a Describe function. Logs any errors. Returns nullptr if the
    /// file is missing or isn't valid JSON.
    template <class T>
    std::shared_ptr<T> Read(std::string_view address) {
        const auto document = GetDocument(address);
        if (!document) return nullptr;
        JsonReadContext context{std::string(address)};
        auto value = std::make_shared<T>();
        Codec<T>::Read(*document, *value, context);
        LogErrors(context);
        return value;
    }

    /// Like Read, but for static data that is initialised before the World exists. Ignores SetFolder, and aborts the
    /// program if the document is invalid.
    template <class T>
    static T ReadRequired(std::string_view address) {
        JsonReadContext context{std::string(address)};
        T value;
        Codec<T>::Read(*ReadRequiredDocument(address), value, context);
        if (!context.errors.empty()) Fail(context.errors.front());
        return value;
    }

    /// Releases unused JSON documents from the cache. Pictures and other assets are cached by AssetCache instead.
    std::shared_ptr<LoadOperation> ReleaseUnusedDocuments();

    const std::filesystem::path& Folder() const { return folder; }
    /// Replaces the content folder, for tests and tools.
    void SetFolder(std::filesystem::path value);

private:
    /// Loads the named colours from "styles/colors".
    void ReadPalette();
    static void LogErrors(const JsonReadContext& context);
    static std::shared_ptr<const Json> ReadRequiredDocument(std::string_view address);

    World& world;
    std::filesystem::path folder;
    std::map<std::string, std::shared_ptr<const Json>, std::less<>> documents;
    // Paths of files that are known to exist. Cached permanently, because shipped files are never deleted.
    mutable std::set<std::string, std::less<>> existingFiles;
    mutable std::set<std::string, std::less<>> listedFolders;  // folders whose files are all in `existingFiles`
    mutable std::set<std::string, std::less<>> accessedFiles;
};

}  // namespace Corvane::Engine
