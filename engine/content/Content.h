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

/// Reads shipped content by address: "databases/teams" is content/databases/teams.json. Blocks until the file is read,
/// so use Asset for large files.
class Content {
public:
    explicit Content(World& world);
    ~Content();

    /// A JSON document, which may contain comments. Cached after the first read. Returns nullptr if it is missing, or
    /// invalid, which is logged.
    std::shared_ptr<const Json> Document(std::string_view address);
    /// The contents of a file, by its path within content/, e.g. "sounds/whistle.ogg".
    std::optional<std::string> ReadBytes(std::string_view path) const { return ReadFileBytes(ResolvePath(path)); }
    /// The full path of a file that is about to be read.
    std::filesystem::path ResolvePath(std::string_view path) const;
    const std::set<std::string, std::less<>>& FilesRead() const { return filesRead; }
    /// A file's contents, by its full path. Can be called on any thread.
    static std::optional<std::string> ReadFileBytes(const std::filesystem::path& file);
    bool Exists(std::string_view path) const;
    /// The addresses of all files below a folder whose names end in `ending`, sorted.
    std::vector<std::string> List(std::string_view subfolder, std::string_view ending = ".json") const;

    /// Reads a document into a described type. Logs problems. Returns nullptr only if there is no valid JSON document.
    template <class T>
    std::shared_ptr<T> Read(std::string_view address) {
        const auto document = Document(address);
        if (!document) return nullptr;
        Reader reader{std::string(address)};
        auto value = std::make_shared<T>();
        Codec<T>::Read(*document, *value, reader);
        LogProblems(reader);
        return value;
    }

    /// Like Read, but for static data, which exists before any world. Always reads the shipped content, even if a test
    /// uses its own. An invalid document aborts the program.
    template <class T>
    static T ReadStatic(std::string_view address) {
        Reader reader{std::string(address)};
        T value;
        Codec<T>::Read(*ReadStaticDocument(address), value, reader);
        if (!reader.problems.empty()) Fail(reader.problems.front());
        return value;
    }

    /// Drops unused documents from the cache. Pictures and other assets are in AssetCache.
    std::shared_ptr<LoadOperation> ReleaseUnused();

    const std::filesystem::path& Folder() const { return folder; }
    /// Replaces the content folder, for tests and tools.
    void SetFolder(std::filesystem::path value);

private:
    /// Loads the named colours from "styles/colors".
    void ReadPalette();
    static void LogProblems(const Reader& reader);
    static std::shared_ptr<const Json> ReadStaticDocument(std::string_view address);

    World& world;
    std::filesystem::path folder;
    std::map<std::string, std::shared_ptr<const Json>, std::less<>> documents;
    mutable std::set<std::string, std::less<>> existingFiles;  // existing files; shipped files are never deleted
    mutable std::set<std::string, std::less<>> listedFolders;  // folders whose files are all in `found`
    mutable std::set<std::string, std::less<>> filesRead;
};

}  // namespace Corvane::Engine
