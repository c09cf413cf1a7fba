#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// The player's club in a competition: how it lines up, and what each of its men has done.
class UserProfileDetail : public Component {
public:
    static void Describe(Type<UserProfileDetail>& type);
    /// The men wear the kit that the club plays in.
    void Show(const TeamDefinition& team, const TeamStats* stats, KitType kit = KitType::Home, int kitId = 0);

private:
    Ref<SquadList> squad;
    Ref<Object> pitch;
    Asset<Template> man;
    std::vector<Vec2> formation;  // places on the pitch as shares of it, the goalkeeper's first
    std::vector<Ref<Object>> men;
};

}  // namespace Corvane::KeldarFootball
