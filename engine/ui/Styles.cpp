/*
 * Finds a named entry in a JSON document of the Content service and reads it into an object
 * through the object's type information.
 */
#include "engine/ui/Styles.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/content/Content.h"

namespace Corvane::Engine {

void ApplyStyle(std::string_view document, const std::string& name, const TypeInfo& type, void* object) {
    const auto styles = World::Get().GetService<Content>().GetDocument(document);
    // The key must exist below, because operator[] doesn't report a missing one.
    if (!styles || !styles->contains(name)) return Log::Error(std::string(document) + " has no \"" + name + "\"");
    JsonReadContext context(std::string(document) + "." + name);
    type.Read(object, (*styles)[name], context);
    for (const std::string& problem : context.errors) Log::Error(problem);
}

}  // namespace Corvane::Engine
