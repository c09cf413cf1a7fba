#include "game/modes/RealCareerClub.h"

#include "engine/base/Joins.h"

namespace Corvane::KeldarFootball {

RealCareerClub& RealCareerClub::Instance() {
    static RealCareerClub none;
    RealCareerClub* career = Joined<RealCareerClub>::Find([](const RealCareerClub&) { return true; });
    return career ? *career : none;
}

}  // namespace Corvane::KeldarFootball
