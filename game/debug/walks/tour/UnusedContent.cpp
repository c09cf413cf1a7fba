#include "game/debug/walks/tour/UnusedContent.h"

#include <nlohmann/json.hpp>

#include "engine/app/App.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

UnusedContent::UnusedContent() {
    Loc::TextRequested.Subscribe(this, [this](std::string_view key) {
        if (!requestedTexts.contains(key)) requestedTexts.emplace(key);
    });
}
UnusedContent::~UnusedContent() { Loc::TextRequested.Unsubscribe(this); }

void UnusedContent::PrintUnused() const {
    auto& content = World::Get().GetService<Content>();
    for (const std::string& file : content.ListFiles("", "")) {
        const bool isForPeople = file.ends_with(".md");
        if (!content.AccessedFiles().contains(file) && !file.starts_with("shaders/") && !isForPeople) {
            Report("unused name=" + file);
        }
    }
    const auto vocabulary = content.GetDocument("localization/" + Loc::CurrentLanguageLabel());
    for (const auto& [key, text] : vocabulary->items()) {
        if (!requestedTexts.contains(key)) Report("unused name=" + key);
    }
}

}  // namespace Corvane::KeldarFootball
