#include "game/menu/pieces/teams/UserProfileDetail.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/modes/TeamSheet.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<UserProfileDetail> kUserProfileDetail;

constexpr size_t kFirstStriker = 9;  // both strikers are further apart than the others

}  // namespace

void UserProfileDetail::Describe(Type<UserProfileDetail>& type) {
    type.Fields<&UserProfileDetail::squad, &UserProfileDetail::pitch, &UserProfileDetail::man,
                &UserProfileDetail::formation>();
}

void UserProfileDetail::Show(const TeamDefinition& team, const TeamStats* stats, KitType kit, int kitId) {
    const Color shirts = TeamSheet::ColorOf(team, kit, kitId);
    squad->Show(team, stats, shirts);
    const auto players = Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.id);
    for (size_t i = 0; i < std::min(players.size(), formation.size()); ++i) {
        if (i == men.size()) {
            Object* made = GetWorld().Spawn(man.Address(), pitch);
            made->GetRect()->SetAnchor(formation[i]);
            men.emplace_back(made);
        }
        const TeamSheet::FootballerLabel shown = TeamSheet::Of(*players[i]);
        men[i]->GetInChildren<SquadShirt>()->Show(shirts, int(i), shown.number);
        Text& name = *men[i]->FindDeep("Name")->Get<Text>();
        name.SetContent(shown.lastName);
        // Wider names are condensed, so that they don't touch.
        const float widest = i < kFirstStriker ? 136.0f : 196.0f;
        name.GetObject().SetLocalScale({std::min(widest / name.PreferredWidth(), 1.0f), 1, 1});
    }
}

}  // namespace Corvane::KeldarFootball
