// Creates objects from content. In an object's description, lower-case keys are fields of the object itself, and
// capitalised keys are its components:
//
//     { "name": "Play", "template": "ui/button", "rect": { … }, "Image": { "sprite": "play_on" }, "children": [ … ] }

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

/// The JSON descriptions that define an object: its own, followed by those of its templates. Earlier ones override
/// later ones.
using Versions = std::vector<const Json*>;

const Json* Find(const Versions& versions, const char* key) {
    for (const Json* version : versions) {
        if (const auto found = version->find(key); found != version->end()) return &*found;
    }
    return nullptr;
}

/// Merges two JSON objects. Members of `changes` override those of `base`.
Json Merge(const Json& changes, const Json& base) {
    Json merged = Json::object();
    merged.get_ref<Json::object_t&>().reserve(base.size() + changes.size());
    for (const Json* source : {&base, &changes}) {
        for (const auto& [key, value] : source->items()) merged[key] = value;
    }
    return merged;
}

/// The value of a field or component after all overrides. If it has to be merged from several versions, it is stored in
/// `merged`.
const Json& MergedMember(const Versions& versions, const std::string& key, Json& merged) {
    const Json* result = nullptr;
    for (const Json* version : versions) {
        const auto member = version->find(key);
        if (member == version->end()) continue;
        if (!result) {
            result = &*member;
        } else if (result->is_object() && member->is_object()) {
            merged = Merge(*result, *member);
            result = &merged;
        }
    }
    return *result;
}

/// Calls `read(key, value)` once for each field and component, beginning with those of the base template.
template <class Read>
void ForEachMember(const Versions& versions, Read&& read) {
    for (auto version = versions.rbegin(); version != versions.rend(); ++version) {
        for (const auto& [key, value] : (*version)->items()) {
            const auto hasKey = [&wanted = key](const Json* other) { return other->contains(wanted); };
            if (std::any_of(versions.rbegin(), version, hasKey)) continue;  // already read
            Json merged;
            read(key, MergedMember(versions, key, merged));
        }
    }
}

/// Collects the children from all versions of an object, and merges those with the same name.
std::vector<Versions> ChildrenOf(const Versions& versions) {
    std::vector<Versions> children;
    for (const Json* version : versions) {
        const auto list = version->find("children");
        if (list == version->end()) continue;
        std::vector<Versions> changes = std::exchange(children, {});
        for (const Json& child : *list) children.push_back({&child});
        for (Versions& change : changes) {
            const Json* name = Find(change, "name");
            const auto existing = std::ranges::find_if(children, [&](const Versions& child) {
                const Json* other = Find(child, "name");
                return name && other && *name == *other;
            });
            if (existing == children.end()) {
                children.push_back(std::move(change));
            } else {
                change.insert(change.end(), existing->begin(), existing->end());
                *existing = std::move(change);
            }
        }
    }
    return children;
}

void ReadComponent(Object& object, const ComponentType& type, const Json& values, JsonReadContext& context) {
    Component& component = object.Add(type);
    if (!values.contains("enabled")) return type.info->Read(component.MostDerivedPointer(), values, context);
    Json fields = values;
    component.SetEnabled(fields["enabled"].is_boolean() && fields["enabled"].get<bool>());
    fields.erase("enabled");
    type.info->Read(component.MostDerivedPointer(), fields, context);
}

void ReadOwnField(Object& object, const std::string& key, const Json& value, JsonReadContext& context) {
    const auto read = [&]<class V>(V initial) {
        Codec<V>::Read(value, initial, context);
        return initial;
    };
    if (key == "name" || key == "template" || key == "children") return;
    if (key == "active") return object.SetActive(read(true));
    if (key == "tag") return object.SetTag(read(std::string()));
    if (key == "layer") return object.SetLayer(Layers::IndexOf(read(std::string())));
    if (key == "at") return object.SetLocalPosition(read(kZero));
    if (key == "turn") return object.SetLocalRotation(FromEuler(read(kZero)));
    if (key == "scale") return object.SetLocalScale(value.is_number() ? Vec3(read(1.0f)) : read(kOne));
    if (key == "rect") return object.AddLayoutRect().Read(value, context);
    context.ReportError("objects have no such field");
}

}  // namespace

Task<Object*> World::BuildTree(std::vector<const Json*> versions, Object* parent, JsonReadContext& context) {
    std::vector<std::shared_ptr<const Json>> templates;
    for (const Json* base = Find(versions, "template"); base; base = Find({versions.back()}, "template")) {
        const std::string address = base->is_string() ? base->get<std::string>() : "";
        auto document = loadDocument ? loadDocument("templates/" + address) : nullptr;
        if (!document) {
            context.ReportError("there is no template \"" + address + "\"");
            break;
        }
        versions.push_back(document.get());
        templates.push_back(std::move(document));
    }

    const Json* nameValue = Find(versions, "name");
    const std::string name = nameValue && nameValue->is_string() ? nameValue->get<std::string>() : "Object";
    JsonReadContext::PathScope inside(context, "[" + name + "]");
    Object& object = NewObject(name, parent);
    Object* outerObject = std::exchange(context.currentObject, &object);
    ForEachMember(versions, [&](const std::string& key, const Json& value) {
        JsonReadContext::PathScope insideKey(context, key);
        if (std::islower(uint8_t(key[0]))) {
            ReadOwnField(object, key, value, context);
        } else if (const ComponentType* type = ComponentTypes::Find(key)) {
            if (value.is_array()) {  // several components of this type
                for (const Json& item : value) ReadComponent(object, *type, item, context);
            } else {
                ReadComponent(object, *type, value, context);
            }
        } else {
            context.ReportError("unknown component, or the name is ambiguous without a namespace");
        }
    });
    for (Versions& child : ChildrenOf(versions)) {
        co_await Yield();
        auto building = BuildTree(std::move(child), &object, context);
        co_await std::move(building);
    }
    context.currentObject = outerObject;
    co_return &object;
}

Object& World::Build(const Json& description, Object* parent, JsonReadContext& context,
                     const std::function<void(Object&)>& prepare) {
    Object& object = *BuildTree({&description}, parent, context).Finish();
    Object* outerObject = std::exchange(context.currentObject, &object);
    context.ResolveReferences();
    context.currentObject = outerObject;
    if (prepare) prepare(object);
    StartLifecycle({{&object}});
    return object;
}

Object* World::Spawn(std::string_view address, Object* parent, const std::function<void(Object&)>& prepare) {
    const std::string path = "templates/" + std::string(address);
    const auto document = loadDocument ? loadDocument(path) : nullptr;
    if (!document) {
        Log::Error("there is no " + path);
        return nullptr;
    }
    JsonReadContext context(path);
    Object& object = Build(*document, parent, context, prepare);
    for (const std::string& problem : context.errors) Log::Error(problem);
    return &object;
}

}  // namespace Corvane::Engine
