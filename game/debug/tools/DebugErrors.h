#pragma once

#include <deque>

#include "engine/base/Log.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

/// A log message, or an error that occurred while saving or loading a file.
struct DebugError {
    LogLevel type = LogLevel::Info;
    std::string logString = {};
    std::string sType = {};      ///< replaces the label that `type` would give, for example with "Save"
    std::string refPlayer = {};  ///< the footballer mentioned in the message

    std::string_view Label() const;
    /// The message with its severity, such as "Warning: file not found".
    std::string Text() const;
};

enum class DebugErrorsSceneContext { None, SceneWhitelist, SceneBlacklist };

/// Per-scene setting that determines whether log messages are collected.
struct DebugErrorsScene {
    static void Describe(Type<DebugErrorsScene>& type);
    std::string scene;
    DebugErrorsSceneContext context = DebugErrorsSceneContext::None;
    bool clearOnEnter = false;
};

/// Collects the most recent log messages, and keeps them across scene changes.
class DebugErrors : public Component {
public:
    static void Describe(Type<DebugErrors>& type);
    static constexpr size_t kMaxErrors = 1000;

    Event<> ErrorAdded;

    /// The collected messages, oldest first.
    const std::deque<DebugError>& CollectedErrors() const { return collectedErrors; }
    void Clear() { collectedErrors.clear(); }

    void OnCreate() override;
    void OnDestroy() override;

private:
    void Log(const LogLine& line);
    void OnSaveFail(const Core::File& file, int response) { AddFileError("Save", file, response); }
    void OnLoadFail(const Core::File& file, int response) { AddFileError("Load", file, response); }
    void AddFileError(std::string_view operation, const Core::File& file, int response);
    void OnSceneLoaded(Scene& scene);
    void AddError(DebugError error);
    std::string FindMentionedFootballerName(std::string_view message) const;

    std::vector<DebugErrorsScene> sceneSettings;
    bool useWhitelist = false;  ///< collect messages only in whitelisted scenes
    bool isWhitelisted = true;
    std::deque<DebugError> collectedErrors;
    int logListenerId = 0;
};

}  // namespace Corvane::KeldarFootball
