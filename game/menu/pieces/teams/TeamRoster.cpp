#include "game/menu/pieces/teams/TeamRoster.h"

#include "engine/base/Format.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<QuickMatchRosterPlayer> kQuickMatchRosterPlayer;
const ComponentRegistration<TeamRoster> kTeamRoster;
const ComponentRegistration<QuickMatchSelectedTeam> kQuickMatchSelectedTeam;
}  // namespace

// ---- Row ----

void QuickMatchRosterPlayer::Describe(Type<QuickMatchRosterPlayer>& type) {
    type.Field("position", &QuickMatchRosterPlayer::posText);
    type.Field("number", &QuickMatchRosterPlayer::numText).MarkOptional();
    type.Field("name", &QuickMatchRosterPlayer::nameText);
    type.Fields<&QuickMatchRosterPlayer::background>();
}

void QuickMatchRosterPlayer::Setup(std::string_view position, std::string_view name, std::string_view number,
                                   int index) {
    posText->SetContent(position);
    nameText->SetContent(name);
    if (numText) numText->SetContent(number);
    background->color.a = index % 2 == 0 ? 1 : 0.5f;
}

// ---- Line-up ----

void TeamRoster::Describe(Type<TeamRoster>& type) {
    type.Fields<&TeamRoster::rowTemplate, &TeamRoster::rowSpacing, &TeamRoster::showsPositions,
                &TeamRoster::isCaptainMarkInFront>();
}

std::string_view TeamRoster::PositionOf(int row) {
    static constexpr std::string_view kPositions[] = {"GK", "DL", "DC", "DC", "DR", "ML", "MC", "MC", "MR", "FC", "FC"};
    return row >= 0 && size_t(row) < std::size(kPositions) ? kPositions[row] : "";
}

void TeamRoster::Show(const TeamDefinition& team) {
    const auto squad = Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.id);
    const size_t count = std::min(squad.size(), size_t(PlayerDatabase::kPlayersPerTeam));
    const int captainId = TeamDisplay::CaptainIdOf(team);
    for (size_t i = 0; i < count; ++i) {
        const TeamDisplay::NameAndNumber label = TeamDisplay::NameAndNumberOf(*squad[i]);
        std::string name = label.ShortName();
        if (squad[i]->playerId == captainId) name = isCaptainMarkInFront ? "(C) " + name : name + " (C)";
        const std::string number = Format("{0}", label.number);
        showsPositions ? GetOrCreateRow(i).Setup(Loc::TranslateName(PositionOf(int(i))), name, number, int(i))
                       : GetOrCreateRow(i).Setup(number, name, "", int(i));
    }
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->GetObject().SetActive(i < count);
}

QuickMatchRosterPlayer& TeamRoster::GetOrCreateRow(size_t index) {
    while (rows.size() <= index) {
        Object* created = GetWorld().Spawn(rowTemplate.Address(), &GetObject());
        created->GetLayoutRect()->SetPosition({0, -rowSpacing * float(rows.size())});
        rows.push_back(created->Get<QuickMatchRosterPlayer>());
    }
    return *rows[index];
}

// ---- Selected team ----

void QuickMatchSelectedTeam::Describe(Type<QuickMatchSelectedTeam>& type) {
    type.Fields<&QuickMatchSelectedTeam::overall>();
    type.Field("name", &QuickMatchSelectedTeam::teamName);
    type.Field("group", &QuickMatchSelectedTeam::group).MarkOptional();
    type.Fields<&QuickMatchSelectedTeam::logo>();
}

void QuickMatchSelectedTeam::Setup(const TeamDefinition& newTeam) {
    team = &newTeam;
    logo->SetSprite(TeamDisplay::BadgeOf(newTeam));
    ratingAnimation = {ratingAnimation.to, newTeam.stats.Overall(), 0};
    UpdateTexts();
}

void QuickMatchSelectedTeam::UpdateTexts() {
    if (!team) return;
    teamName->SetContent(TeamDisplay::NameOf(*team));
    if (group) group->SetContent(team->GetTypeName());
}

void QuickMatchSelectedTeam::Update() {
    constexpr float kCountSpeed = 4;
    if (ratingAnimation.progress >= 1) return;
    ratingAnimation.progress =
        std::min(ratingAnimation.progress + kCountSpeed * GetWorld().clock.RealDeltaTime(), 1.0f);
    overall->SetContent(
        Format("{0}", int(Lerp(float(ratingAnimation.from), float(ratingAnimation.to), ratingAnimation.progress))));
}

}  // namespace Corvane::KeldarFootball
