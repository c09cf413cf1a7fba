#include "game/menu/pieces/teams/UserProfileDetail.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<UserProfileDetail> kUserProfileDetail;

constexpr size_t kFirstStriker = 9;  // the strikers are further apart than the other footballers

}  // namespace

void UserProfileDetail::Describe(Type<UserProfileDetail>& type) {
    type.Fields<&UserProfileDetail::squad, &UserProfileDetail::pitch, &UserProfileDetail::footballerTemplate,
                &UserProfileDetail::formation>();
}

void UserProfileDetail::Show(const TeamDefinition& team, const TeamStats* stats, KitType kit, int kitId) {
    const Color shirtColor = TeamDisplay::KitColorOf(team, kit, kitId);
    squad->Show(team, stats, shirtColor);
    const auto players = Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.id);
    for (size_t i = 0; i < std::min(players.size(), formation.size()); ++i) {
        if (i == footballers.size()) {
            Object* created = GetWorld().Spawn(footballerTemplate.Address(), pitch);
            created->GetLayoutRect()->SetAnchor(formation[i]);
            footballers.emplace_back(created);
        }
        const TeamDisplay::NameAndNumber label = TeamDisplay::NameAndNumberOf(*players[i]);
        footballers[i]->GetInChildren<SquadShirt>()->Show(shirtColor, int(i), label.number);
        Text& name = *footballers[i]->FindDescendant("Name")->Get<Text>();
        name.SetContent(label.lastName);
        // Longer names are condensed to this width, so that neighbouring names don't overlap. Strikers stand further
        // apart, so their names can be wider.
        const float maxWidth = i < kFirstStriker ? 136.0f : 196.0f;
        name.GetObject().SetLocalScale({std::min(maxWidth / name.PreferredWidth(), 1.0f), 1, 1});
    }
}

}  // namespace Corvane::KeldarFootball
