#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

World& Component::GetWorld() const { return object->GetWorld(); }
float Component::DeltaTime() const { return GetWorld().clock.DeltaTime(); }

void Component::SetEnabled(bool enabled) {
    if (isEnabled == enabled) return;
    isEnabled = enabled;
    if (!isCreated || isRemoved) return;
    if (enabled && object->IsActive()) {
        object->Enable(*this);
    } else if (isActive) {
        isActive = false;
        OnDisable();
    }
}

Ref<RunningRoutine> Component::StartRoutine(Routine routine) {
    if (isRemoved || !object->IsActive()) {
        Log::Error("cannot start a routine on \"" + object->Name() + "\", because the object is not active");
        RoutineScheduler::Discard(routine);
        return nullptr;
    }
    return GetWorld().routines.Start(*this, routine);
}

void Component::StopRoutine(RunningRoutine* routine) { GetWorld().routines.Stop(routine); }
void Component::StopAllRoutines() { GetWorld().routines.StopAll(*this); }

namespace {
std::map<std::string, ComponentType, std::less<>>& Types() {
    static std::map<std::string, ComponentType, std::less<>> types;
    return types;
}
}  // namespace

ptrdiff_t ComponentType::ComputeCastOffset(size_t typeIndex, Component& component, void* (*cast)(Component&)) const {
    const void* const target = cast(component);
    if (typeIndex >= castOffsets.size()) castOffsets.resize(typeIndex + 1, kNotComputed);
    return castOffsets[typeIndex] =
               target ? static_cast<const std::byte*>(target) - reinterpret_cast<const std::byte*>(&component)
                      : kNotConvertible;
}

void ComponentTypes::Add(const ComponentType& type) {
    if (!Types().emplace(type.info->name, type).second) Fail("two components are called " + type.info->name);
}

const ComponentType* ComponentTypes::Find(std::string_view name) {
    if (const auto found = Types().find(name); found != Types().end()) return &found->second;
    const ComponentType* match = nullptr;
    const std::string suffix = "." + std::string(name);
    for (const auto& [fullName, type] : Types()) {
        if (!fullName.ends_with(suffix)) continue;
        if (match) return nullptr;
        match = &type;
    }
    return match;
}

std::vector<const ComponentType*> ComponentTypes::All() {
    std::vector<const ComponentType*> all;
    for (const auto& [name, type] : Types()) all.push_back(&type);
    return all;
}

}  // namespace Corvane::Engine
