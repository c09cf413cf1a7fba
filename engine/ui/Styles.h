#pragma once

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// Sets the fields that a named style of a document gives, and leaves the others alone. An unknown style is an error.
void ApplyStyle(std::string_view document, const std::string& name, const TypeInfo& type, void* object);

}  // namespace Corvane::Engine
