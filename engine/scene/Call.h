#pragma once

#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// A call to a component's action, written in content as "QuickMatchNew.PlayClicked" or
/// "MenuWindow.AnimationFinished(1)". The component is searched for on the caller, then on its parents, and then in the
/// same tree and scene. To call a component of another object, put the object's path and a colon first:
/// "Panel/List:ScrollView.ScrollTo(0.5)".
class ActionCall {
public:
    ActionCall() = default;
    explicit ActionCall(std::string_view text);

    const std::string& Text() const { return text; }
    /// Checks that the component type has this action and that the action accepts the arguments. Returns an error
    /// message, or an empty string.
    std::string Check() const;
    /// Like Check(), and also checks that `caller` can find the component.
    std::string Check(const Object& caller) const;
    void Invoke(Object& caller) const;

private:
    Component* FindTarget(const Object& caller, std::string& problem) const;

    std::string text, objectPath, componentName, actionName;
    std::shared_ptr<const Json> arguments;  // a JSON array
};

/// Converts between a call and its text in content. Reading a call to an unknown action reports a problem.
template <>
struct Codec<ActionCall> {
    static void Read(const Json& json, ActionCall& value, JsonReader& reader);
    static void Write(const ActionCall& value, Json& json) { Parts::Put(json, value.Text()); }
};

}  // namespace Corvane::Engine
