#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Reads JSON documents in advance on worker threads, so that no frame has to wait for them. They stay in memory,
/// because all documents together take up less space than a few pictures.
class DocumentPreloader {
public:
    explicit DocumentPreloader(World& world) : world(world) {}

    /// Starts reading all documents in a subfolder of content/.
    void PreloadFolder(std::string_view folder);

    struct ParsedDocument {
        std::shared_ptr<const Json> document;
        std::string parseError;  ///< parse error; empty if there was none, or if the file doesn't exist
        static ParsedDocument FromFile(const std::filesystem::path& file);
    };
    /// A preloaded document, or nullptr if the file isn't in a preloaded folder. Waits if the document is still being
    /// read.
    const ParsedDocument* GetDocument(const std::filesystem::path& file);

private:
    struct PendingDocument {
        std::shared_ptr<ThreadPool::Job> job;
        std::shared_ptr<ParsedDocument> result;
    };
    World& world;
    // Indexed by full path. The key is a string, because comparing std::filesystem::path objects is slow.
    std::map<std::string, PendingDocument> pendingDocuments;
};

}  // namespace Corvane::Engine
