#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// Shows a team's formation on a pitch, and a list of its footballers with their stats.
class UserProfileDetail : public Component {
public:
    static void Describe(Type<UserProfileDetail>& type);
    /// Shows a team. `kit` and `kitId` determine the colour of the shirts.
    void Show(const TeamDefinition& team, const TeamStats* stats, KitType kit = KitType::Home, int kitId = 0);

private:
    Ref<SquadList> squad;
    Ref<Object> pitch;
    Asset<Template> footballerTemplate;
    std::vector<Vec2> formation;  // positions on the pitch, 0 to 1, starting with the goalkeeper
    std::vector<Ref<Object>> footballers;
};

}  // namespace Corvane::KeldarFootball
