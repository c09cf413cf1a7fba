#pragma once

#include "game/debug/tools/DebugErrorsGUI.h"
#include "game/debug/tools/EngineFileDebug.h"

namespace Corvane::KeldarFootball {

/// Developer tools that are available in every scene, also on phones. F2 or a three-finger tap opens a panel with
/// performance stats and log messages, and F3 labels the footballers. Created at startup, and kept across scene
/// changes.
class DeveloperTools : public Component {
public:
    static void Describe(Type<DeveloperTools>& type);
    /// The developer tools, or nullptr if they are disabled. Creates them on first use. They can be enabled in the
    /// settings or with EnableForThisRun.
    static DeveloperTools* Instance();
    /// Enables the developer tools for the rest of this run, regardless of the settings.
    static DeveloperTools* EnableForThisRun();

    /// Opens or closes the panel.
    void TogglePanel();
    void ToggleFootballerLabels();
    /// Starts or stops logging to a new file in the data folder.
    void SetLogFileEnabled(bool isEnabled);

    /// The panel, or nullptr if it has never been opened.
    Object* Panel() const { return panel; }
    bool IsPanelShown() const { return panel && panel->IsLocallyActive(); }
    const EngineFileDebug& LogFileWriter() const { return *GetObject().Get<EngineFileDebug>(); }
    DebugErrors& Errors() const { return *GetObject().Get<DebugErrors>(); }

    void Update() override;

private:
    /// Shows or hides a tool. On first use, creates it from the template at `templateAddress`.
    void ToggleTool(Ref<Object>& tool, std::string_view templateAddress);

    Ref<Object> panel, footballerLabels, questTools;
};

}  // namespace Corvane::KeldarFootball
