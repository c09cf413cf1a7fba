#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// The player's club in a competition: its line-up, and the stats of its footballers.
class UserProfileDetail : public Component {
public:
    static void Describe(Type<UserProfileDetail>& type);
    /// The shirts have the colour of the given kit.
    void Show(const TeamDefinition& team, const TeamStats* stats, KitType kit = KitType::Home, int kitId = 0);

private:
    Ref<SquadList> squad;
    Ref<Object> pitch;
    Asset<Template> man;
    std::vector<Vec2> formation;  // positions on the pitch, 0 to 1, the goalkeeper's first
    std::vector<Ref<Object>> men;
};

}  // namespace Corvane::KeldarFootball
