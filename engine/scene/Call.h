#pragma once

#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// A call to a component's action, written in content files as "QuickMatchNew.PlayClicked" or
/// "MenuWindow.AnimationFinished(1)". The component is searched for on the caller, then on its parents, then in the
/// rest of the scene. To call a component of another object, prefix the call with the object's path:
/// "Panel/List:ScrollView.ScrollTo(0.5)".
class ActionCall {
public:
    ActionCall() = default;
    explicit ActionCall(std::string_view text);

    const std::string& Text() const { return text; }
    /// An error message if the component type has no such action or if the arguments don't match its parameters,
    /// otherwise an empty string.
    std::string Check() const;
    /// Like Check(), but also verifies that `caller` can find the component.
    std::string Check(const Object& caller) const;
    void Invoke(Object& caller) const;

private:
    Component* FindTarget(const Object& caller, std::string& problem) const;

    std::string text, objectPath, componentName, actionName;
    std::shared_ptr<const Json> arguments;  // a JSON array
};

/// Reads and writes action calls as text. Reports a problem if an action doesn't exist.
template <>
struct Codec<ActionCall> {
    static void Read(const Json& json, ActionCall& value, JsonReadContext& context);
    static void Write(const ActionCall& value, Json& json) { JsonAccess::Put(json, value.Text()); }
};

}  // namespace Corvane::Engine
