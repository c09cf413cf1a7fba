#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Reads documents on idle workers, so that no frame has to wait for them. They stay in memory, where all of them take
/// less space than a few pictures.
class DocumentPreloader {
public:
    explicit DocumentPreloader(World& world) : world(world) {}

    /// Starts to read all documents below a folder of content/.
    void PreloadFolder(std::string_view folder);

    struct ParsedDocument {
        std::shared_ptr<const Json> document;
        std::string problem;  ///< empty if there is no such file
        static ParsedDocument FromFile(const std::filesystem::path& file);
    };
    /// Called by Content. Returns nullptr if the file isn't in a preloaded folder.
    const ParsedDocument* Find(const std::filesystem::path& file);

private:
    struct PendingDocument {
        std::shared_ptr<Workers::Job> job;
        std::shared_ptr<ParsedDocument> reading;
    };
    World& world;
    std::map<std::string, PendingDocument> pendingDocuments;  // by full path; strings, because comparing paths is slow
};

}  // namespace Corvane::Engine
