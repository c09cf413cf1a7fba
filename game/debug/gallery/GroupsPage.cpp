// Gallery page with the simulated groups of each cup, and groups drawn from pots.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/LoCGroup.h"
#include "game/modes/SeasonGroups.h"
#include "game/modes/TeamDisplay.h"
#include "game/modes/TeamDrawBasket.h"
#include "game/modes/cups/CupDraw.h"

namespace Corvane::KeldarFootball {

namespace {

class GroupsPage : public GalleryPage {
public:
    static void Describe(Type<GroupsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Each cup is drawn and simulated, with the winner's group highlighted. Pots draws groups of clubs and "
               "highlights those with two of one country. Tap a group to see its full table.";
    }

    float DisplayTime() const override { return float(Cup::All().size() + 1) * kStepDuration * 2; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        page = GetWorld().Spawn("gallery/groups", &FullScreenArea());
        detail = page->FindDescendant("Detail")->GetInChildren<LoCGroup>(true);
        detail->Collapsed.Subscribe<&GroupsPage::Collapse>(this);
        CreateButtons();
        Draw(Cup::All().front());
    }
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(DrawAll());
    }
    void OnDestroy() override {
        if (page) page->Destroy();
    }

    void Draw(const Cup& cup) {
        const CupDraw draw = SimulateCup(cup, 0, {});
        const int winner = draw.ties.back().winnerId;
        qualifiedTeams.clear();
        for (const CupTie& tie : draw.ties) {
            if (tie.round == 0) qualifiedTeams.insert(qualifiedTeams.end(), {tie.firstTeamId, tie.secondTeamId});
        }
        Show(draw.groups, {winner}, TeamDisplay::NameOf(*Database::Get<TeamDatabase>().GetTeamById(winner)));
        ReportLine(Format("groups cup={0} count={1} winner={2}", cup.name, int(tables.size()), winner));
    }

    /// Draws groups of clubs from the pots in TeamDrawBasket, and simulates their matches.
    void DrawFromPots() {
        const int pots = int(basket.groups.size()), groupCount = int(basket.groups.front().teams.size());
        const std::vector<int> teams = basket.DrawTeams(groupCount, pots);
        SeasonProgressGroups drawnGroups(groupCount, pots, teams.front());
        for (const int team : teams) drawnGroups.AddTeam(team);
        std::vector<SeasonScheduleGame> games = drawnGroups.GetAllGamesUntil(0, 0, teams.front());
        for (SeasonScheduleGame& game : games) drawnGroups.AutoPlayGame(game);
        drawnGroups.Sort();

        std::vector<SeasonTable> played;
        std::vector<int> compatriots;
        qualifiedTeams.clear();
        for (const SeasonProgressGroup& group : drawnGroups.Groups()) {
            const SeasonTable& table = played.emplace_back(group.Teams());
            std::ranges::copy(FindCompatriots(table), std::back_inserter(compatriots));
            for (int position = 0; position < drawnGroups.NumQualifiers() / groupCount; ++position) {
                qualifiedTeams.push_back(table[size_t(position)].clubId);
            }
        }
        Show(played, compatriots, Format("Of one country: {0}", int(compatriots.size())));
        ReportLine(Format("lot groups={0} teams={1} games={2} clashes={3}", groupCount, int(teams.size()),
                          int(games.size()), int(compatriots.size())));
    }

private:
    static constexpr float kStepDuration = 2;  // in seconds, for headless runs

    Routine DrawAll() {
        for (const Cup& cup : Cup::All()) {
            if (&cup != Cup::All().data()) Draw(cup);
            co_await Seconds(kStepDuration);
            Expand(1);
            co_await Seconds(kStepDuration);
        }
        DrawFromPots();
    }

    /// All clubs that share the group with a higher-ranked club from the same country.
    static std::vector<int> FindCompatriots(const SeasonTable& rows) {
        std::set<int> countries;
        std::vector<int> found;
        for (const SeasonProgressTeam& row : rows) {
            const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(row.clubId);
            if (!countries.insert(club.nationality).second) found.push_back(club.id);
        }
        return found;
    }

    void CreateButtons() {
        for (const Cup& cup : Cup::All()) AddButton(Loc::Get(cup.titleTextKey), [this, &cup] { Draw(cup); });
        AddButton("Pots", [this] { DrawFromPots(); });
    }

    /// Adds a button to the right of the previous one.
    void AddButton(std::string_view title, std::function<void()> onClick) {
        constexpr Vec2 kGap{8, 0};
        const float width = 1 / float(Cup::All().size() + 1), left = width * float(buttonCount++);
        Object& button = *GetWorld().Spawn("ui/button_blue", page->Find("Buttons"));
        button.GetLayoutRect()->SetAnchors({left, 0}, {left + width, 1});
        button.GetLayoutRect()->SetOffsets(kGap, -kGap);
        Text& label = *button.Find("Label")->Get<Text>();
        label.size = 28;
        label.minSize = 18;
        label.SetContent(title);
        button.Get<Button>()->clicked.Subscribe(&button, std::move(onClick));
    }

    /// Shows the tables of the given groups, highlights some of their teams, and displays `text` on the page.
    void Show(std::vector<SeasonTable> drawn, std::vector<int> teamsToHighlight, std::string_view text) {
        groups = std::move(drawn);
        highlightedTeams = std::move(teamsToHighlight);
        Collapse();
        CreateTables();
        for (size_t i = 0; i < tables.size(); ++i) Fill(*tables[i], int(i) + 1);
        page->FindDescendant("Winner/Text")->Get<Text>()->SetContent(text);
    }

    /// Arranges the tables in two rows.
    void CreateTables() {
        for (const Ref<LoCGroup>& table : tables) table->GetObject().Destroy();
        tables.clear();
        constexpr float kGap = 10;
        const size_t columns = (groups.size() + 1) / 2;
        for (size_t i = 0; i < groups.size(); ++i) {
            auto* group = GetWorld().Spawn("menu/pieces/group", page->Find("Tables"))->Get<LoCGroup>();
            const Vec2 cell = 1.0f / Vec2(float(columns), 2);
            const Vec2 corner = Vec2(float(i % columns), i < columns ? 1 : 0) * cell;
            LayoutRect& rect = *group->GetObject().GetLayoutRect();
            rect.SetAnchors(corner, corner + cell);
            rect.SetOffsets(Vec2(kGap), Vec2(-kGap));
            group->Expanded.Subscribe<&GroupsPage::Expand>(this);
            tables.emplace_back(group);
        }
    }

    void Fill(LoCGroup& group, int number) const {
        const SeasonTable& rows = groups[size_t(number - 1)];
        const auto found = std::ranges::find_if(highlightedTeams, [&](int team) { return FindRow(rows, team); });
        group.SetGroupNum(number);
        group.Show(rows, qualifiedTeams, found == highlightedTeams.end() ? 0 : *found);
        group.SetGlow(found != highlightedTeams.end());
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
    std::vector<int> qualifiedTeams, highlightedTeams;
    int buttonCount = 0;
    Ref<Object> page;
    Ref<LoCGroup> detail;
    std::vector<Ref<LoCGroup>> tables;
};

const GalleryPageRegistration<GroupsPage> kGroupsPage("groups", 122);

}  // namespace

}  // namespace Corvane::KeldarFootball
