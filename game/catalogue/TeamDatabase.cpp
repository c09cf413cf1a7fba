#include "game/catalogue/TeamDatabase.h"

#include "engine/base/Text.h"

namespace Corvane::KeldarFootball {

namespace {

const Asset<Picture>* PickRandom(const std::vector<Asset<Picture>>& pictures, int& index, int exceptFor) {
    const int count = int(pictures.size());
    do {
        index = World::Get().random.Range(0, count);
    } while (index == exceptFor && count > 1);
    return &pictures[size_t(index)];
}

}  // namespace

void TeamDatabase::Describe(Type<TeamDatabase>& type) {
    type.Fields<&TeamDatabase::goalieJerseys, &TeamDatabase::goalieJerseys2ndGen, &TeamDatabase::goalieJerseys3rdGen,
                &TeamDatabase::goalieGloves, &TeamDatabase::teams>();
}

int TeamDatabase::CountTeams(TeamType type) const {
    return int(std::ranges::count(teams, type, &TeamDefinition::type));
}

const TeamDefinition* TeamDatabase::GetTeamById(int id) const {
    const auto found = std::ranges::find(teams, id, &TeamDefinition::id);
    return found == teams.end() ? nullptr : &*found;
}

const TeamDefinition* TeamDatabase::GetTeamByName(std::string_view name) const {
    const auto wanted = ToUpper(name);
    const auto found = std::ranges::find_if(teams, [&](const auto& team) { return ToUpper(team.Name()) == wanted; });
    return found == teams.end() ? nullptr : &*found;
}

TeamDatabase::Teams TeamDatabase::GetTeamsByType(TeamType type, int filterFlag) const {
    Teams found;
    for (const TeamDefinition& team : teams) {
        if (team.type == type && (filterFlag <= 0 || (team.typeFlag & filterFlag) != 0)) found.push_back(&team);
    }
    return found;
}

const Asset<Picture>* TeamDatabase::GetRandomGoalieJersey(int& index, int exceptFor,
                                                          PlayerGeneration generation) const {
    index = -1;
    if (generation == PlayerGeneration::Third) return nullptr;
    return PickRandom(generation == PlayerGeneration::Second ? goalieJerseys2ndGen : goalieJerseys, index, exceptFor);
}

const Asset<Picture>* TeamDatabase::GetRandomGoalieGloves(int& index, int exceptFor) const {
    return PickRandom(goalieGloves, index, exceptFor);
}

const TeamJersey* TeamDatabase::GetGoalieJerseyById(int id) const {
    const auto found = std::ranges::find(goalieJerseys3rdGen, id, &TeamJersey::id);
    return found == goalieJerseys3rdGen.end() ? nullptr : &*found;
}

void TeamDatabase::UnloadAll() const {
    for (const TeamDefinition& team : teams) team.UnloadAll();
}

}  // namespace Corvane::KeldarFootball
