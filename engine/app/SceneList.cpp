#include "engine/app/SceneList.h"

#include <nlohmann/json.hpp>

#include "engine/content/Content.h"

namespace Corvane::Engine {

namespace {

/// Lists scene names and their descriptions, one scene per line. `about` maps names to descriptions.
std::string FormatScenes(const Json& about) {
    constexpr size_t kColumn = 28, kMinGap = 2;
    std::string lines;
    for (const auto& [name, description] : about.items()) {
        const size_t gap = std::max(kColumn, name.size() + kMinGap) - name.size();
        lines += name + std::string(gap, ' ') + description.get<std::string>() + '\n';
    }
    return lines;
}

}  // namespace

std::string ListScenes() {
    World world;
    auto& content = world.GetService<Content>();
    std::string lines;
    for (const char* folder : {"scenes", "developer"}) {
        for (const std::string& address : content.ListFiles(folder)) {
            const auto scene = content.GetDocument(address);
            if (scene && scene->contains("about")) lines += FormatScenes(scene->at("about"));
        }
    }
    return lines;
}

}  // namespace Corvane::Engine
