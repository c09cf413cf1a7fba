#include "engine/content/DocumentPreloader.h"

#include "engine/content/Content.h"

namespace Corvane::Engine {

void DocumentPreloader::Begin(std::string_view folder) {
    const Content& content = world.Use<Content>();
    for (const std::string& address : content.List(folder)) {
        const std::filesystem::path file = content.Folder() / (address + ".json");
        if (coming.contains(file.native())) continue;
        const auto reading = std::make_shared<Reading>();
        coming[file.native()] = {world.workers.Begin([reading, file] { *reading = Reading::Of(file); }, true), reading};
    }
}

DocumentPreloader::Reading DocumentPreloader::Reading::Of(const std::filesystem::path& file) {
    Reading reading;
    if (const auto bytes = Content::BytesOf(file)) reading.document = ParseJson(*bytes, &reading.problem);
    return reading;
}

const DocumentPreloader::Reading* DocumentPreloader::Find(const std::filesystem::path& file) {
    const auto found = coming.find(file.native());
    if (found == coming.end()) return nullptr;
    world.workers.Finish(*found->second.job);
    return found->second.reading.get();
}

}  // namespace Corvane::Engine
