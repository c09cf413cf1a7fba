#include "game/catalogue/modes/SeasonObjectives.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void RealCareerSeasonObjectiveDefinition::Describe(Type<RealCareerSeasonObjectiveDefinition>& type) {
    using Objective = RealCareerSeasonObjectiveDefinition;
    type.Fields<&Objective::name, &Objective::id, &Objective::type, &Objective::localizedDescription, &Objective::value,
                &Objective::reverse, &Objective::icon, &Objective::failedIcon, &Objective::active>();
}

std::string RealCareerSeasonObjectiveDefinition::LocalizedDescription() const {
    return Format(Loc::GetPlural(localizedDescription, value), value);
}

void RealCareerSeasonObjectivesDatabase::Describe(Type<RealCareerSeasonObjectivesDatabase>& type) {
    type.Fields<&RealCareerSeasonObjectivesDatabase::standing, &RealCareerSeasonObjectivesDatabase::playerStats,
                &RealCareerSeasonObjectivesDatabase::match, &RealCareerSeasonObjectivesDatabase::general>();
}

auto RealCareerSeasonObjectivesDatabase::GetObjectivesByType(RealCareerSeasonObjectiveType type) const
    -> const Definitions& {
    switch (type) {
        case RealCareerSeasonObjectiveType::Standing:
            return standing;
        case RealCareerSeasonObjectiveType::PlayerStats:
            return playerStats;
        case RealCareerSeasonObjectiveType::Match:
            return match;
        case RealCareerSeasonObjectiveType::General:
            return general;
    }
    static const Definitions kNone;
    return kNone;
}

const RealCareerSeasonObjectiveDefinition* RealCareerSeasonObjectivesDatabase::GetSeasonObjectiveDefinition(
    RealCareerSeasonObjectiveType type, int id) const {
    for (const auto& each : GetObjectivesByType(type)) {
        if (each.id == id && each.active) return &each;
    }
    return nullptr;
}

}  // namespace Corvane::KeldarFootball
