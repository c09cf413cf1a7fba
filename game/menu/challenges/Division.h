#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

// Names and emblems of the ladder's divisions, from 0 (bronze) to 4 (diamond).

inline std::string DivisionName(int division) { return Loc::Get("division_" + std::to_string(division)); }
inline Asset<Picture> DivisionEmblem(int division) {
    return Asset<Picture>("challenges/division_" + std::to_string(division));
}

}  // namespace Corvane::KeldarFootball
