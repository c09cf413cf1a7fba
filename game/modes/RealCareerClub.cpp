#include "game/modes/RealCareerClub.h"

#include "engine/base/Registration.h"
#include "game/modes/CosmeticsProgress.h"

namespace Corvane::KeldarFootball {

RealCareerClub& RealCareerClub::Instance() {
    static RealCareerClub noCareer;
    RealCareerClub* career = Registry<RealCareerClub>::Find([](const RealCareerClub&) { return true; });
    return career ? *career : noCareer;
}

void RealCareerClub::AddShopKit(const CosmeticDefinition& kit) { CosmeticsProgress::Instance().SetCosmetic(kit, true); }

}  // namespace Corvane::KeldarFootball
