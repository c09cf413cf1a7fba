#include "game/debug/walks/tour/ContentUsageTracker.h"

#include <nlohmann/json.hpp>

#include "engine/app/App.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

ContentUsageTracker::ContentUsageTracker() {
    Loc::KeyRequested.Subscribe(this, [this](std::string_view key) {
        if (!requestedKeys.contains(key)) requestedKeys.emplace(key);
    });
}
ContentUsageTracker::~ContentUsageTracker() { Loc::KeyRequested.Unsubscribe(this); }

void ContentUsageTracker::PrintUnused() const {
    auto& content = World::Get().GetService<Content>();
    for (const std::string& file : content.ListFiles("", "")) {
        const bool isForPeople = file.ends_with(".md");
        if (!content.AccessedFiles().contains(file) && !file.starts_with("shaders/") && !isForPeople) {
            Report("unused name=" + file);
        }
    }
    const auto vocabulary = content.GetDocument("localization/" + Loc::CurrentLanguageLabel());
    for (const auto& [key, text] : vocabulary->items()) {
        if (!requestedKeys.contains(key)) Report("unused name=" + key);
    }
}

}  // namespace Corvane::KeldarFootball
