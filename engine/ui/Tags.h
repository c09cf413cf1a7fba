#pragma once

#include <string>
#include <string_view>

namespace Corvane::Engine {

// Texts may contain <b>, <size=40> and <color=gold>, each with an end tag: </b>. "<<" stands for a single "<".

/// Escapes typed text for use in a text with tags, where it then appears as typed: `Format("<color=gold>{0}</color>
/// wins", EscapeTags(name))`
std::string EscapeTags(std::string_view typed);

}  // namespace Corvane::Engine
