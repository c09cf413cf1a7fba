#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// The player's team in a competition, with its line-up and its footballers' stats.
class UserProfileDetail : public Component {
public:
    static void Describe(Type<UserProfileDetail>& type);
    /// Shows the team, with its shirts in the colour of the given kit.
    void Show(const TeamDefinition& team, const TeamStats* stats, KitType kit = KitType::Home, int kitId = 0);

private:
    Ref<SquadList> squad;
    Ref<Object> pitch;
    Asset<Template> footballerTemplate;
    std::vector<Vec2> formation;  // positions on the pitch, 0 to 1, starting with the goalkeeper
    std::vector<Ref<Object>> footballers;
};

}  // namespace Corvane::KeldarFootball
