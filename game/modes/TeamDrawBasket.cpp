#include "game/modes/TeamDrawBasket.h"

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/app/Utils.h"

namespace Corvane::KeldarFootball {

void TeamDrawBasket::Describe(Type<TeamDrawBasket>& type) {
    type.Fields<&TeamDrawBasket::groups, &TeamDrawBasket::defaultDraw>();
}

std::vector<int> TeamDrawBasket::DefaultDraw() const {
    std::vector<int> teams = defaultDraw;
    std::erase_if(teams, [](int id) { return id <= 0; });
    return teams;
}

std::vector<int> TeamDrawBasket::DrawTeams(int numGroups, int numTeams) const {
    const auto countryOf = [&teams = Database::Get<TeamDatabase>()](int id) {
        const TeamDefinition* team = teams.GetTeamById(id);
        return team ? team->nationality : 0;
    };
    std::vector<TeamDrawBasketGroup> remaining = groups;
    remaining.resize(size_t(numTeams));
    std::vector<int> drawn(size_t(numGroups * numTeams));
    for (int group = 0; group < numGroups; ++group) {
        std::set<int> countries;
        for (int pot = 0; pot < numTeams; ++pot) {
            std::vector<int>& teams = remaining[size_t(pot)].teams;
            if (teams.empty()) continue;
            Utils::Reshuffle(std::span(teams));
            auto team = std::ranges::find_if(teams, [&](int id) { return !countries.contains(countryOf(id)); });
            if (team == teams.end()) team = teams.begin();
            countries.insert(countryOf(*team));
            drawn[size_t(pot * numGroups + group)] = *team;
            teams.erase(team);
        }
    }
    return drawn;
}

}  // namespace Corvane::KeldarFootball
