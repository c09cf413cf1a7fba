// The simulated groups of each cup, and groups drawn from pots.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/LoCGroup.h"
#include "game/modes/SeasonGroups.h"
#include "game/modes/TeamDrawBasket.h"
#include "game/modes/TeamSheet.h"
#include "game/modes/cups/CupDraw.h"

namespace Corvane::KeldarFootball {

namespace {

class GroupsPage : public GalleryPage {
public:
    static void Describe(Type<GroupsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Note() const override {
        return "Each cup is drawn anew and played; the group that shines has the winner. Pots draws groups of clubs: "
               "there "
               "those shine that have two of one country. A tap on a group shows all its figures.";
    }

    float ShowTime() const override { return float(Cup::All().size() + 1) * kShown * 2; }

    void OnCreate() override {
        LookAt({0, 3, 40}, 60, 12);
        page = GetWorld().Spawn("gallery/groups", &WholeScreen());
        detail = page->FindDeep("Detail")->GetInChildren<LoCGroup>(true);
        detail->Collapsed.Subscribe<&GroupsPage::Collapse>(this);
        MakeButtons();
        Draw(Cup::All().front());
    }
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(DrawAll());
    }
    void OnDestroy() override {
        if (page) page->Destroy();
    }

    void Draw(const Cup& cup) {
        const CupDraw draw = DrawCup(cup, 0, {});
        const int winner = draw.ties.back().winner;
        through.clear();
        for (const CupTie& tie : draw.ties) {
            if (tie.round == 0) through.insert(through.end(), {tie.first, tie.second});
        }
        Show(draw.groups, {winner}, TeamSheet::NameOf(*Database::Get<TeamDatabase>().GetTeamById(winner)));
        Say(Format("groups cup={0} count={1} winner={2}", cup.name, int(tables.size()), winner));
    }

    /// Draws and simulates groups of clubs from the pots in TeamDrawBasket.
    void DrawFromPots() {
        const int pots = int(basket.groups.size()), count = int(basket.groups.front().teams.size());
        const std::vector<int> teams = basket.DrawTeams(count, pots);
        SeasonProgressGroups lot(count, pots, teams.front());
        for (const int team : teams) lot.AddTeam(team);
        std::vector<SeasonScheduleGame> games = lot.GetAllGamesUntil(0, 0, teams.front());
        for (SeasonScheduleGame& game : games) lot.AutoPlayGame(game);
        lot.Sort();

        std::vector<SeasonTable> played;
        std::vector<int> clashes;
        through.clear();
        for (const SeasonProgressGroup& group : lot.Groups()) {
            const SeasonTable& rows = played.emplace_back(group.Teams());
            std::ranges::copy(Compatriots(rows), std::back_inserter(clashes));
            for (int place = 0; place < lot.NumQualifiers() / count; ++place) {
                through.push_back(rows[size_t(place)].clubId);
            }
        }
        Show(played, clashes, Format("Of one country: {0}", int(clashes.size())));
        Say(Format("lot groups={0} teams={1} games={2} clashes={3}", count, int(teams.size()), int(games.size()),
                   int(clashes.size())));
    }

private:
    static constexpr float kShown = 2;  // in seconds, in headless runs

    Routine DrawAll() {
        for (const Cup& cup : Cup::All()) {
            if (&cup != Cup::All().data()) Draw(cup);
            co_await Seconds(kShown);
            Expand(1);
            co_await Seconds(kShown);
        }
        DrawFromPots();
    }

    /// The clubs that share their group with a higher-ranked club from the same country.
    static std::vector<int> Compatriots(const SeasonTable& rows) {
        std::set<int> countries;
        std::vector<int> found;
        for (const SeasonProgressTeam& row : rows) {
            const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(row.clubId);
            if (!countries.insert(club.nationality).second) found.push_back(club.id);
        }
        return found;
    }

    void MakeButtons() {
        for (const Cup& cup : Cup::All()) AddButton(Loc::Get(cup.title), [this, &cup] { Draw(cup); });
        AddButton("Pots", [this] { DrawFromPots(); });
    }

    /// Adds it to the right of the previous one.
    void AddButton(std::string_view title, std::function<void()> draws) {
        constexpr Vec2 kGap{8, 0};
        const float width = 1 / float(Cup::All().size() + 1), left = width * float(buttons++);
        Object& button = *GetWorld().Spawn("ui/button_blue", page->Find("Buttons"));
        button.GetRect()->SetAnchors({left, 0}, {left + width, 1});
        button.GetRect()->SetOffsets(kGap, -kGap);
        Text& label = *button.Find("Label")->Get<Text>();
        label.size = 28;
        label.smallest = 18;
        label.SetContent(title);
        button.Get<Button>()->clicked.Subscribe(&button, std::move(draws));
    }

    /// Highlights the groups that contain the teams in `shining`.
    void Show(std::vector<SeasonTable> drawn, std::vector<int> shining, std::string_view text) {
        groups = std::move(drawn);
        marked = std::move(shining);
        Collapse();
        MakeTables();
        for (size_t i = 0; i < tables.size(); ++i) Fill(*tables[i], int(i) + 1);
        page->FindDeep("Winner/Text")->Get<Text>()->SetContent(text);
    }

    /// Arranges the tables in two rows.
    void MakeTables() {
        for (const Ref<LoCGroup>& table : tables) table->GetObject().Destroy();
        tables.clear();
        constexpr float kGap = 10;
        const size_t columns = (groups.size() + 1) / 2;
        for (size_t i = 0; i < groups.size(); ++i) {
            auto* group = GetWorld().Spawn("menu/pieces/group", page->Find("Tables"))->Get<LoCGroup>();
            const Vec2 cell = 1.0f / Vec2(float(columns), 2);
            const Vec2 corner = Vec2(float(i % columns), i < columns ? 1 : 0) * cell;
            Rect& rect = *group->GetObject().GetRect();
            rect.SetAnchors(corner, corner + cell);
            rect.SetOffsets(Vec2(kGap), Vec2(-kGap));
            group->Expanded.Subscribe<&GroupsPage::Expand>(this);
            tables.emplace_back(group);
        }
    }

    void Fill(LoCGroup& group, int number) const {
        const SeasonTable& rows = groups[size_t(number - 1)];
        const auto shining = std::ranges::find_if(marked, [&](int team) { return FindRow(rows, team); });
        group.SetGroupNum(number);
        group.Show(rows, through, shining == marked.end() ? 0 : *shining);
        group.SetGlow(shining != marked.end());
    }

    void Expand(int number) { ShowDetail(number); }
    void Collapse() { ShowDetail(0); }
    void ShowDetail(int number) {
        page->Find("Tables")->SetActive(number == 0);
        page->Find("Detail")->SetActive(number > 0);
        if (number > 0) Fill(*detail, number);
    }

    const TeamDrawBasket& basket = Database::Get<TeamDrawBasket>();
    std::vector<SeasonTable> groups;
    std::vector<int> through, marked;
    int buttons = 0;
    Ref<Object> page;
    Ref<LoCGroup> detail;
    std::vector<Ref<LoCGroup>> tables;
};

const RegisterPage<GroupsPage> kGroupsPage("groups", 122);

}  // namespace

}  // namespace Corvane::KeldarFootball
