#pragma once

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// Sets the fields that a named style of a document contains, and no others. Logs an error if the style is unknown.
void ApplyStyle(std::string_view document, const std::string& name, const TypeInfo& type, void* object);

}  // namespace Corvane::Engine
