#include "game/catalogue/TeamLogos.h"

namespace Corvane::KeldarFootball {

void TeamLogo::Describe(Type<TeamLogo>& type) { type.Fields<&TeamLogo::teamId, &TeamLogo::smallLogo>(); }

void TeamLogoDatabase::Describe(Type<TeamLogoDatabase>& type) { type.Fields<&TeamLogoDatabase::items>(); }

const TeamLogo* TeamLogoDatabase::GetLogo(int teamId) const {
    const auto found = std::ranges::find(items, teamId, &TeamLogo::teamId);
    return found == items.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
