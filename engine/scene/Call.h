#pragma once

#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// A call to an action in content: "QuickMatchNew.PlayClicked", "MenuWindow.AnimationFinished(1)", or with an object in
/// front, "Panel/List:ScrollView.ScrollTo(0.5)". It goes to the first such component on the caller, then on its
/// parents, then anywhere in the same tree or scene.
class Call {
public:
    Call() = default;
    explicit Call(std::string_view text);

    const std::string& Text() const { return text; }
    /// Returns what is wrong with the call, or an empty string. The action must exist and accept these arguments.
    std::string Check() const;
    /// Also checks that there is a target for this caller.
    std::string Check(const Object& caller) const;
    void Invoke(Object& caller) const;

private:
    Component* Target(const Object& caller, std::string& problem) const;

    std::string text, object, component, action;
    std::shared_ptr<const Json> arguments;  // a JSON array
};

/// Written as a string. A missing action is reported as an error in the content.
template <>
struct Codec<Call> {
    static void Read(const Json& json, Call& value, Reader& reader);
    static void Write(const Call& value, Json& json) { Parts::Put(json, value.Text()); }
};

}  // namespace Corvane::Engine
