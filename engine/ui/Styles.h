#pragma once

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// Applies a named style from a document. Sets only the fields that the style contains. Logs an error if the style is
/// unknown.
void ApplyStyle(std::string_view document, const std::string& name, const TypeInfo& type, void* object);

}  // namespace Corvane::Engine
