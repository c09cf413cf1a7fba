#pragma once

#include "game/debug/tools/DebugErrorsGUI.h"
#include "game/debug/tools/EngineFileDebug.h"

namespace Corvane::KeldarFootball {

/// Developer tools that are available in every scene, also on phones. Pressing F2 or tapping with three fingers opens a
/// panel with measurements and log messages, and F3 labels the footballers. The object is created at startup and
/// persists across scenes.
class DeveloperTools : public Component {
public:
    static void Describe(Type<DeveloperTools>& type);
    /// The tools, which are created on first use. nullptr if they are disabled in the settings and EnableForThisRun was
    /// not called.
    static DeveloperTools* Instance();
    /// Enables the tools for the rest of this run, regardless of the settings.
    static DeveloperTools* EnableForThisRun();

    /// Opens or closes the panel.
    void PanelClicked();
    void ToggleFootballerLabels();
    /// Starts or stops writing the log to a new file in the data folder.
    void SetLogFileEnabled(bool isEnabled);

    /// The panel, or nullptr until it has been opened for the first time.
    Object* Panel() const { return panel; }
    bool IsPanelShown() const { return panel && panel->IsLocallyActive(); }
    const EngineFileDebug& LogFile() const { return *GetObject().Get<EngineFileDebug>(); }
    DebugErrors& Errors() const { return *GetObject().Get<DebugErrors>(); }

    void Update() override;

private:
    /// Shows or hides a tool. Creates it from the template `address` on first use.
    void ToggleTool(Ref<Object>& tool, std::string_view address);

    Ref<Object> panel, footballerLabels, questTools;
};

}  // namespace Corvane::KeldarFootball
