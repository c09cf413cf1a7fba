#include "game/debug/tools/DeveloperTools.h"

#include "engine/app/App.h"
#include "engine/base/Registration.h"
#include "engine/device/Input.h"
#include "game/debug/tools/QuestTools.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<DeveloperTools> kDeveloperTools;

class ToolsAttendant final : public Attendant {
    void Begin(World&) override { DeveloperTools::Instance(); }
};
const Registration<Attendant, ToolsAttendant> kToolsAttendant;

}  // namespace

void DeveloperTools::Describe(Type<DeveloperTools>& type) {
    type.Action("PanelClicked", &DeveloperTools::PanelClicked);
}

DeveloperTools* DeveloperTools::Instance() {
    World& world = World::Get();
    if (!world.Use<ForDevelopers>().isOn) return nullptr;
    if (auto* existing = world.FindFirst<DeveloperTools>()) return existing;
    Object* created = world.Spawn("debug/tools");
    if (!created) return nullptr;
    world.Keep(*created);
    return created->Get<DeveloperTools>();
}

DeveloperTools* DeveloperTools::EnableForThisRun() {
    World::Get().Use<ForDevelopers>().isOn = true;
    return Instance();
}

/// Opens the panel when three fingers touch down together, and cancels their touches. During play, fingers touch down
/// one at a time.
void DeveloperTools::Update() {
    constexpr int kFingers = 3;
    constexpr double kMaxInterval = 0.2;  // in seconds
    auto& input = GetWorld().Use<Input>();
    const bool hasThreeFingerTap = input.CountNewFingers(kMaxInterval) >= kFingers;
    if (hasThreeFingerTap) input.ReleaseAll();
    if (hasThreeFingerTap || input.WentDown(Key::F2)) PanelClicked();
    if (input.WentDown(Key::F3)) MarksClicked();
    if (!questTools) questTools = QuestTools::AddTo(GetWorld());
}

void DeveloperTools::PanelClicked() {
    const bool isNew = !panel;
    Switch(panel, "debug/panel");
    if (!isNew || !panel) return;
    panel->GetInChildren<DebugErrorsGUI>()->Show(Errors());
    Toggle& logToggle = *panel->GetInChildren<Toggle>();
    logToggle.SetOn(File().IsEnabled(), false);
    logToggle.changed.Subscribe<&DeveloperTools::WriteToFile>(this);
}

void DeveloperTools::WriteToFile(bool on) {
    GetObject().Get<EngineFileDebug>()->SetEnabled(on);
    if (panel) panel->GetInChildren<Toggle>()->SetOn(on, false);
}

void DeveloperTools::MarksClicked() { Switch(marks, "debug/marks"); }

void DeveloperTools::Switch(Ref<Object>& tool, std::string_view address) {
    if (tool) return tool->SetActive(!tool->IsSwitchedOn());
    tool = GetWorld().Spawn(address, &GetObject());
}

}  // namespace Corvane::KeldarFootball
