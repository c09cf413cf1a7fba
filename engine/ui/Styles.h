#pragma once

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// Applies a named style to the fields of `object`. `document` is the file that contains the style, such as
/// "styles/texts". Logs an error if the style doesn't exist.
void ApplyStyle(std::string_view document, const std::string& name, const TypeInfo& type, void* object);

}  // namespace Corvane::Engine
