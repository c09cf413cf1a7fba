#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

struct TeamLogo {
    static void Describe(Type<TeamLogo>& type);
    int teamId = 0;
    Asset<Picture> smallLogo;
};

/// A small logo for every team: a club's crest or a nation's flag.
struct TeamLogoDatabase {
    static void Describe(Type<TeamLogoDatabase>& type);
    std::vector<TeamLogo> items;

    const std::vector<TeamLogo>& AllItems() const { return items; }
    const TeamLogo* GetLogo(int teamId) const;
};
template <>
inline constexpr std::string_view DatabaseName<TeamLogoDatabase> = "team_logos";

}  // namespace Corvane::KeldarFootball
