#pragma once

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// Sets the fields of `object` that a named style defines. The style is defined in `document`, such as "styles/texts".
/// Logs an error if it doesn't exist.
void ApplyStyle(std::string_view document, const std::string& name, const TypeInfo& type, void* object);

}  // namespace Corvane::Engine
