#include "engine/app/SceneList.h"

#include <nlohmann/json.hpp>

#include "engine/content/Content.h"

namespace Corvane::Engine {

namespace {

/// The names in `about` that can be started, with their descriptions.
std::string LinesOf(const Json& about) {
    constexpr size_t kColumn = 28, kLeastGap = 2;
    std::string lines;
    for (const auto& [name, shows] : about.items()) {
        const size_t gap = std::max(kColumn, name.size() + kLeastGap) - name.size();
        lines += name + std::string(gap, ' ') + shows.get<std::string>() + '\n';
    }
    return lines;
}

}  // namespace

std::string ListScenes() {
    World world;
    auto& content = world.Use<Content>();
    std::string lines;
    for (const char* folder : {"scenes", "developer"}) {
        for (const std::string& address : content.List(folder)) {
            const auto scene = content.Document(address);
            if (scene && scene->contains("about")) lines += LinesOf(scene->at("about"));
        }
    }
    return lines;
}

}  // namespace Corvane::Engine
