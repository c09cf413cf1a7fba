#include "game/catalogue/modes/SeasonObjectives.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void RealCareerSeasonObjectiveDefinition::Describe(Type<RealCareerSeasonObjectiveDefinition>& type) {
    using Objective = RealCareerSeasonObjectiveDefinition;
    type.Field("name", &Objective::name);
    type.Field("id", &Objective::id);
    type.Field("type", &Objective::type);
    type.Field("localizedDescription", &Objective::localizedDescription);
    type.Field("value", &Objective::value);
    type.Field("reverse", &Objective::reverse);
    type.Field("icon", &Objective::icon);
    type.Field("failedIcon", &Objective::failedIcon);
    type.Field("active", &Objective::active);
}

std::string RealCareerSeasonObjectiveDefinition::LocalizedDescription() const {
    return Format(Loc::Get(localizedDescription), value);
}

void RealCareerSeasonObjectivesDatabase::Describe(Type<RealCareerSeasonObjectivesDatabase>& type) {
    type.Field("standing", &RealCareerSeasonObjectivesDatabase::standing);
    type.Field("playerStats", &RealCareerSeasonObjectivesDatabase::playerStats);
    type.Field("match", &RealCareerSeasonObjectivesDatabase::match);
    type.Field("general", &RealCareerSeasonObjectivesDatabase::general);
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
