#include "engine/scene/Call.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

namespace Corvane::Engine {

ActionCall::ActionCall(std::string_view source) : text(source) {
    std::string_view rest = source;
    if (const size_t colon = rest.substr(0, rest.find('(')).find(':'); colon != rest.npos) {
        objectPath = rest.substr(0, colon);
        rest.remove_prefix(colon + 1);
    }
    Json list = Json::array();
    if (const size_t open = rest.find('('); open != rest.npos && rest.ends_with(')')) {
        const Json parsed =
            Json::parse("[" + std::string(rest.substr(open + 1, rest.size() - open - 2)) + "]", nullptr, false);
        if (parsed.is_array()) list = parsed;
        rest = rest.substr(0, open);
    }
    arguments = std::make_shared<const Json>(std::move(list));
    const size_t dot = rest.rfind('.');
    if (dot != rest.npos) componentName = rest.substr(0, dot);
    actionName = rest.substr(dot == rest.npos ? 0 : dot + 1);
}

namespace {

Component* FindOnObject(const Object& object, const TypeInfo& type) {
    for (const auto& component : object.Components()) {
        if (component->GetType().info->IsA(type)) return component.get();
    }
    return nullptr;
}

Component* FindInTree(const Object& object, const TypeInfo& type) {
    if (Component* found = FindOnObject(object, type)) return found;
    for (const Object* child : object.Children()) {
        if (Component* found = FindInTree(*child, type)) return found;
    }
    return nullptr;
}

Component* FindFrom(const Object& caller, const TypeInfo& type) {
    const Object* top = &caller;
    for (const Object* ancestor = &caller; ancestor; ancestor = ancestor->Parent()) {
        if (Component* found = FindOnObject(*ancestor, type)) return found;
        top = ancestor;
    }
    if (Component* found = FindInTree(*top, type)) return found;
    if (const Scene* scene = top->GetScene()) {
        for (const Object* root : scene->roots) {
            if (Component* found = FindInTree(*root, type)) return found;
        }
    }
    return nullptr;
}

}  // namespace

Component* ActionCall::FindTarget(const Object& caller, std::string& problem) const {
    const TypeInfo* type = TypeInfo::Find(componentName);
    if (!type) return problem = "there is no component \"" + componentName + "\"", nullptr;
    const Object* from =
        objectPath.empty() ? &caller : JsonReadContext::FindObject(const_cast<Object&>(caller), objectPath);
    if (!from) return problem = "there is no object \"" + objectPath + "\"", nullptr;
    Component* target = objectPath.empty() ? FindFrom(*from, *type) : FindOnObject(*from, *type);
    if (!target) return problem = "found no " + componentName + " on the object, its parents or in its scene", nullptr;
    return target;
}

std::string ActionCall::Check() const {
    const TypeInfo* type = TypeInfo::Find(componentName);
    if (!type) return text + ": there is no component \"" + componentName + "\"";
    const auto found = type->FindAction(nullptr, actionName);
    if (!found) return text + ": " + componentName + " has no action \"" + actionName + "\"";
    return found.member->acceptsArguments(*arguments) ? "" : text + ": the action does not accept these arguments";
}

std::string ActionCall::Check(const Object& caller) const {
    std::string problem;
    return FindTarget(caller, problem) ? Check() : text + ": " + problem;
}

void ActionCall::Invoke(Object& caller) const {
    std::string problem;
    const Component* target = FindTarget(caller, problem);
    if (!target) return Log::Error(text + ": " + problem);
    const auto found = target->GetType().info->FindAction(target->MostDerivedPointer(), actionName);
    if (!found || !found.member->invoke(found.object, *arguments)) Log::Error(text + ": there is no such action");
}

void Codec<ActionCall>::Read(const Json& json, ActionCall& value, JsonReadContext& context) {
    if (!json.is_string()) return context.ReportError("expected an action");
    value = ActionCall(json.get<std::string>());
    // Check only the action itself. Its component can't be looked up yet, because a template is read before its parent
    // is known.
    if (const std::string problem = value.Check(); !problem.empty()) context.ReportError(problem);
}

}  // namespace Corvane::Engine
