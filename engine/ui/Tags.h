#pragma once

#include <string>
#include <string_view>

namespace Corvane::Engine {

// Texts may contain <b>, <size=40> and <color=gold>, each with an end tag: </b>. "<<" stands for a single "<".

/// Escapes markup in user input, so that it is displayed literally:
///
///     Format("<color=gold>{0}</color> wins", EscapeTags(name))
std::string EscapeTags(std::string_view userInput);

}  // namespace Corvane::Engine
