#pragma once

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Draws what comes of the match that GameInfo asks for, and reports it as a match does that was played.
MatchReport DrawMatch();

}  // namespace Corvane::KeldarFootball
