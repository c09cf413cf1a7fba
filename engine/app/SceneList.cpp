#include "engine/app/SceneList.h"

#include <nlohmann/json.hpp>

#include "engine/content/Content.h"

namespace Corvane::Engine {

std::string ListScenes() {
    constexpr size_t kColumn = 28, kLeastGap = 2;
    World world;
    auto& content = world.Use<Content>();
    std::string lines;
    for (const std::string& address : content.List("scenes")) {
        const auto scene = content.Document(address);
        if (!scene || !scene->contains("about")) continue;
        for (const auto& [name, shows] : scene->at("about").items()) {
            const size_t gap = std::max(kColumn, name.size() + kLeastGap) - name.size();
            lines += name + std::string(gap, ' ') + shows.get<std::string>() + '\n';
        }
    }
    return lines;
}

}  // namespace Corvane::Engine
