#include "engine/content/DocumentPreloader.h"

#include "engine/content/Content.h"

namespace Corvane::Engine {

void DocumentPreloader::PreloadFolder(std::string_view folder) {
    const Content& content = world.GetService<Content>();
    for (const std::string& address : content.ListFiles(folder)) {
        const std::filesystem::path file = content.Folder() / (address + ".json");
        if (pendingDocuments.contains(file.native())) continue;
        const auto reading = std::make_shared<ParsedDocument>();
        pendingDocuments[file.native()] = {
            world.threadPool.Submit([reading, file] { *reading = ParsedDocument::FromFile(file); }, true), reading};
    }
}

DocumentPreloader::ParsedDocument DocumentPreloader::ParsedDocument::FromFile(const std::filesystem::path& file) {
    ParsedDocument reading;
    if (const auto bytes = Content::ReadBytesFromDisk(file)) reading.document = ParseJson(*bytes, &reading.parseError);
    return reading;
}

const DocumentPreloader::ParsedDocument* DocumentPreloader::GetDocument(const std::filesystem::path& file) {
    const auto found = pendingDocuments.find(file.native());
    if (found == pendingDocuments.end()) return nullptr;
    world.threadPool.Finish(*found->second.job);
    return found->second.result.get();
}

}  // namespace Corvane::Engine
