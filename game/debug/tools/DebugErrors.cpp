#include "game/debug/tools/DebugErrors.h"

#include "engine/base/Format.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DebugErrors> kDebugErrors;
}

std::string_view DebugError::Label() const {
    static constexpr std::string_view kTypes[] = {"Log", "Warning", "Error"};
    return sType.empty() ? kTypes[size_t(type)] : std::string_view(sType);
}

std::string DebugError::Text() const {
    return Format(refPlayer.empty() ? "{0}: {1}" : "{0}: {1}, {2}", Label(), logString, refPlayer);
}

void DebugErrorsScene::Describe(Type<DebugErrorsScene>& type) {
    type.Fields<&DebugErrorsScene::scene, &DebugErrorsScene::context, &DebugErrorsScene::clearOnEnter>();
}

void DebugErrors::Describe(Type<DebugErrors>& type) {
    type.Field("scenes", &DebugErrors::sceneSettings);
    type.Fields<&DebugErrors::useWhitelist>();
}

void DebugErrors::OnCreate() {
    logListenerId = Log::AddListener([this](const LogLine& line) { Log(line); });
    Core::SaveResponseEvent.Subscribe<&DebugErrors::OnSaveFail>(this);
    Core::LoadResponseEvent.Subscribe<&DebugErrors::OnLoadFail>(this);
    GetWorld().scenes.sceneLoaded.Subscribe<&DebugErrors::OnSceneLoaded>(this);
}

void DebugErrors::OnDestroy() { Log::RemoveListener(logListenerId); }

// ---- Collecting ----

void DebugErrors::Log(const LogLine& line) {
    if (isWhitelisted)
        AddError({.type = line.level, .logString = line.text, .refPlayer = FindMentionedFootballerName(line.text)});
}

void DebugErrors::AddFileError(std::string_view operation, const Core::File& file, int response) {
    AddError({.type = LogLevel::Error,
              .logString = Format("{0}: {1}", file.string(), response),
              .sType = std::string(operation)});
}

void DebugErrors::AddError(DebugError error) {
    if (collectedErrors.size() == kMaxErrors) collectedErrors.pop_front();
    collectedErrors.push_back(std::move(error));
    ErrorAdded.Raise();
}

std::string DebugErrors::FindMentionedFootballerName(std::string_view message) const {
    std::string found;
    if (message.find("Player") == message.npos) return found;
    GetWorld().ForEach<SoccerPlayer>([&](const SoccerPlayer& player) {
        const std::string& name = player.GetObject().Name();
        if (found.empty() && !name.empty() && message.find(name) != message.npos) found = name;
    });
    return found;
}

/// Enables or disables the collection of messages, depending on the settings for the new scene. Ignores scenes that are
/// loaded in addition to the active one.
void DebugErrors::OnSceneLoaded(Scene& scene) {
    if (!useWhitelist || &scene != &GetWorld().scenes.ActiveScene()) return;
    isWhitelisted = false;
    for (const DebugErrorsScene& settings : sceneSettings) {
        if (settings.clearOnEnter) Clear();
        isWhitelisted = settings.context == DebugErrorsSceneContext::SceneWhitelist && settings.scene == scene.name;
        if (isWhitelisted) return;
    }
}

}  // namespace Corvane::KeldarFootball
