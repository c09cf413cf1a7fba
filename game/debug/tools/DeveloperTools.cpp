#include "game/debug/tools/DeveloperTools.h"

#include "engine/app/App.h"
#include "engine/base/Registration.h"
#include "engine/device/Input.h"
#include "game/debug/tools/QuestTools.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<DeveloperTools> kDeveloperTools;

class ToolsExtension final : public AppExtension {
    void OnRunStart(World&) override { DeveloperTools::Instance(); }
};
const Registration<AppExtension, ToolsExtension> kToolsExtension;

}  // namespace

void DeveloperTools::Describe(Type<DeveloperTools>& type) { type.Action("PanelClicked", &DeveloperTools::TogglePanel); }

DeveloperTools* DeveloperTools::Instance() {
    World& world = World::Get();
    if (!world.GetService<DeveloperMode>().isOn) return nullptr;
    if (auto* existing = world.FindFirst<DeveloperTools>()) return existing;
    Object* created = world.Spawn("debug/tools");
    if (!created) return nullptr;
    world.MakePersistent(*created);
    return created->Get<DeveloperTools>();
}

DeveloperTools* DeveloperTools::EnableForThisRun() {
    World::Get().GetService<DeveloperMode>().isOn = true;
    return Instance();
}

/// Handles the shortcuts for the developer tools. Three fingers only count as a tap if they touch the screen within 0.2
/// s, which rarely happens during normal play.
void DeveloperTools::Update() {
    constexpr int kFingers = 3;
    constexpr double kMaxInterval = 0.2;  // in seconds
    auto& input = GetWorld().GetService<Input>();
    const bool hasThreeFingerTap = input.CountRecentTouches(kMaxInterval) >= kFingers;
    if (hasThreeFingerTap) input.ReleaseAll();
    if (hasThreeFingerTap || input.WasKeyPressed(Key::F2)) TogglePanel();
    if (input.WasKeyPressed(Key::F3)) ToggleFootballerLabels();
    if (!questTools) questTools = QuestTools::AddTo(GetWorld());
}

void DeveloperTools::TogglePanel() {
    const bool isNew = !panel;
    ToggleTool(panel, "debug/panel");
    if (!isNew || !panel) return;
    panel->GetInChildren<DebugErrorsGUI>()->Show(Errors());
    Toggle& logToggle = *panel->GetInChildren<Toggle>();
    logToggle.SetOn(LogFileWriter().IsEnabled(), false);
    logToggle.valueChanged.Subscribe<&DeveloperTools::SetLogFileEnabled>(this);
}

void DeveloperTools::SetLogFileEnabled(bool isEnabled) {
    GetObject().Get<EngineFileDebug>()->SetEnabled(isEnabled);
    if (panel) panel->GetInChildren<Toggle>()->SetOn(isEnabled, false);
}

void DeveloperTools::ToggleFootballerLabels() { ToggleTool(footballerLabels, "debug/marks"); }

void DeveloperTools::ToggleTool(Ref<Object>& tool, std::string_view templateAddress) {
    if (tool) return tool->SetActive(!tool->IsLocallyActive());
    tool = GetWorld().Spawn(templateAddress, &GetObject());
}

}  // namespace Corvane::KeldarFootball
