// Gallery page with all teams of the catalogue, including their squads, kits, ratings and a simulated result. Teams,
// faces and kits can also be selected by id.

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/Faces.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/basics/Settings.h"
#include "game/pitch/footballer/FootballerLook.h"

namespace Corvane::KeldarFootball {

namespace {

class TeamsPage : public GalleryPage {
public:
    static void Describe(Type<TeamsPage>& type) {
        type.Base<GalleryPage>();
        type.Action("Turn", &TeamsPage::Turn);
        type.Action("Simulate", &TeamsPage::Simulate);
        type.Action("ShowTeam", &TeamsPage::ShowTeam);
        type.Action("ShowFace", &TeamsPage::ShowFace);
        type.Action("ShowKit", &TeamsPage::ShowKit);
    }
    std::string_view Description() const override {
        return "All clubs and nations with their kits, including names. Simulate plays against a random team. Enter an "
               "id to see that team, face or kit.";
    }
    float DisplayTime() const override { return 6; }

    void OnCreate() override {
        AimCamera({3.3f, 2.1f, 0}, 13, 2.5f);
        std::swap(wasShowingNames, GetWorld().GetService<ShirtNames>().isOn);
        page = GetWorld().Spawn("gallery/teams", &UiArea());
        for (int i = 0; i < 2; ++i) {
            Object& person = GetWorld().Create(i ? "Away" : "Home", &GetObject());
            person.SetPositionAndRotation({float(i) * 2.6f - 1.3f, 0, 0}, YawRotation(i ? 15.0f : 165.0f));
            models[size_t(i)] = &person;
            Animator& animator = person.Add<Animator>();
            animator.LoadStateTable("machines/mannequin");
            animator.Play("stand");
        }
        Turn(0);
        Simulate();
    }
    void OnDestroy() override { GetWorld().GetService<ShirtNames>().isOn = wasShowingNames; }

    /// Rotates the models, to show their kits from all sides.
    void Update() override {
        constexpr float kDegreesPerSecond = 20;
        for (const Ref<Object>& model : models) {
            model->SetRotation(YawRotation(kDegreesPerSecond * DeltaTime()) * model->Rotation());
        }
    }

    void Turn(int offset) {
        const int count = teams.Size();
        teamIndex = (teamIndex + offset + count) % count;
        face = nullptr;
        kit.reset();
        const TeamDefinition& team = Team();
        page->Find("Crest")->Get<Image>()->SetSprite(team.refFlag.Address());
        page->Find("Home")->Get<Image>()->SetSprite(team.homeJersey.refRenderSprite.Address());
        page->Find("Away")->Get<Image>()->SetSprite(team.awayJersey.refRenderSprite.Address());
        Write("Name", team.Name());
        Write("About", Format("{0} · {1} · {2}/{3}", team.shortestName, team.GetTypeName(), teamIndex + 1, count));
        ShowRatings(team.stats);
        ShowSquad(team);
        Write("Result", "–");
        Write("Opponent", "");
    }

    void Simulate() {
        const TeamDefinition& opponent = teams.teams[size_t(GetWorld().random.Range(0, teams.Size()))];
        int ours = 0, theirs = 0;
        Utils::AutoPlayGame(Team().id, opponent.id, ours, theirs);
        Write("Result", Format("{0} {1}:{2} {3}", Team().shortestName, ours, theirs, opponent.shortestName));
        Write("Opponent", opponent.Name());
        ReportLine(Format("simulated home={0} away={1} score={2}:{3}", Team().id, opponent.id, ours, theirs));
    }

    void ShowTeam() {
        const TeamDefinition* team = teams.GetTeamById(TypedId());
        if (!team) return Log::Warning("Invalid Team ID!");
        Turn(int(team - teams.teams.data()) - teamIndex);
    }
    void ShowFace() {
        const FaceDefinition* found = Database::Get<FaceDatabase>().GetLevelDataById(TypedId());
        if (!found) return Log::Warning("Invalid Face ID!");
        face = found;
        DressModels();
    }
    void ShowKit() {
        const Kit* found = Database::Get<KitDatabase>().GetKitById(TypedId());
        if (!found) return Log::Warning("Invalid Kit ID!");
        kit.emplace().id = found->id;
        DressModels();
    }

private:
    const TeamDefinition& Team() const { return teams.teams[size_t(teamIndex)]; }
    /// The team id typed into the text field, or 0 if the text isn't a number.
    int TypedId() const {
        int id = 0;
        ParseInteger(page->FindDescendant("Id")->Get<TextField>()->Content(), id);
        return id;
    }
    void Write(std::string_view name, std::string_view text) {
        page->FindDescendant(name)->Get<Text>()->SetContent(text);
    }

    void ShowRatings(const TeamAttributes& stats) {
        Write("Figures", Format("{0}\n{1}\n{2}", stats.attack, stats.midfield, stats.defense));
        const std::pair<std::string_view, int> bars[] = {
            {"Attack", stats.attack}, {"Midfield", stats.midfield}, {"Defense", stats.defense}};
        for (const auto& [name, rating] : bars)
            page->FindDescendant(name)->Find("Fill")->Get<Panel>()->visibleFraction = float(rating) / 100;
    }

    void ShowSquad(const TeamDefinition& team) {
        const auto squad = players.GetPlayersByTeamId(team.id);
        std::string numbers, names;
        for (const TeamPlayerDefinition* player : squad) {
            numbers += Format("{0}\n", player->jerseyNumber);
            names += Format("{0} {1}{2}\n", player->FirstName(), player->LastName(), player->isCaptain ? " (C)" : "");
        }
        Write("Numbers", numbers.substr(0, numbers.size() - 1));
        Write("Players", names.substr(0, names.size() - 1));
        DressModels();
    }

    /// Shows the last two footballers of the squad, one in the home kit and the other in the away kit.
    void DressModels() {
        const TeamDefinition& team = Team();
        const auto squad = players.GetPlayersByTeamId(team.id);
        for (const size_t i : {0, 1}) {
            const TeamPlayerDefinition& player = *squad[squad.size() - 1 - i];
            DressModel(*models[i],
                       {.team = &team,
                        .player = &player,
                        .jersey = kit ? &*kit
                                  : i ? &team.awayJersey
                                      : &team.homeJersey,
                        .face = face,
                        .isCaptain = player.isCaptain},
                       false);
        }
    }

    const TeamDatabase& teams = Database::Get<TeamDatabase>();
    const PlayerDatabase& players = Database::Get<PlayerDatabase>();
    Ref<Object> page;
    std::array<Ref<Object>, 2> models;
    int teamIndex = 0;
    bool wasShowingNames = true;           ///< value of ShirtNames before this page switched it on
    const FaceDefinition* face = nullptr;  ///< replaces the footballers' own faces
    std::optional<TeamJersey> kit;         ///< replaces the team's kits
};

const GalleryPageRegistration<TeamsPage> kTeamsPage("teams", 120);

}  // namespace

}  // namespace Corvane::KeldarFootball
