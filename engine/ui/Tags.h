#pragma once

#include <string>
#include <string_view>

namespace Corvane::Engine {

// Texts may hold <b>, <size=40> and <color=gold>, each with its end: </b>. "<<" stands for a single "<".

/// What somebody typed, fit to stand within a text that has tags: it shows as it is and starts none.
/// `Format("<color=gold>{0}</color> wins", EscapeTags(name))`
std::string EscapeTags(std::string_view typed);

}  // namespace Corvane::Engine
