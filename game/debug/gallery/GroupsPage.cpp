// The groups of a cup, played out around nobody.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/LoCGroup.h"
#include "game/modes/TeamSheet.h"
#include "game/modes/cups/CupDraw.h"

namespace Corvane::KeldarFootball {

namespace {

class GroupsPage : public GalleryPage {
public:
    static void Describe(Type<GroupsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Note() const override {
        return "Each button draws a cup anew and plays it. A tap on a group shows all its figures; the one that shines "
               "has the winner.";
    }

    float ShowTime() const override { return float(Cup::All().size()) * kShown * 2; }

    void OnCreate() override {
        LookAt({0, 3, 40}, 60, 12);
        page = GetWorld().Spawn("gallery/groups", &WholeScreen());
        detail = page->FindDeep("Detail")->GetInChildren<LoCGroup>(true);
        detail->Collapsed.Subscribe<&GroupsPage::Collapse>(this);
        MakeButtons();
        Draw(Cup::All().front());
    }
    void OnStart() override {
        if (!GetWorld().isWatched) StartRoutine(DrawAll());
    }
    void OnDestroy() override {
        if (page) page->Destroy();
    }

    void Draw(const Cup& cup) {
        draw = DrawCup(cup, 0, {});
        Collapse();
        MakeTables();
        for (size_t i = 0; i < tables.size(); ++i) Fill(*tables[i], int(i) + 1);
        const TeamDefinition& winner = *Database::Get<TeamDatabase>().GetTeamById(Winner());
        page->FindDeep("Winner/Text")->Get<Text>()->SetContent(TeamSheet::NameOf(winner));
        Say(Format("groups cup={0} count={1} winner={2}", cup.name, int(tables.size()), winner.id));
    }

private:
    static constexpr float kShown = 2;  // seconds, when nobody watches

    Routine DrawAll() {
        for (const Cup& cup : Cup::All()) {
            if (&cup != Cup::All().data()) Draw(cup);
            co_await Seconds(kShown);
            Expand(1);
            co_await Seconds(kShown);
        }
    }

    int Winner() const { return draw.ties.back().winner; }

    /// Side by side.
    void MakeButtons() {
        constexpr Vec2 kGap{15, 0};
        const float width = 1 / float(Cup::All().size());
        float left = 0;
        for (const Cup& cup : Cup::All()) {
            Object& button = *GetWorld().Spawn("ui/button_blue", page->Find("Buttons"));
            button.GetRect()->SetAnchors({left, 0}, {left + width, 1});
            button.GetRect()->SetOffsets(kGap, -kGap);
            left += width;
            Text& label = *button.Find("Label")->Get<Text>();
            label.size = 36;
            label.SetContent(Loc::Get(cup.title));
            button.Get<Button>()->clicked.Subscribe(&button, [this, &cup] { Draw(cup); });
        }
    }

    /// Two rows of them.
    void MakeTables() {
        for (const Ref<LoCGroup>& table : tables) table->GetObject().Destroy();
        tables.clear();
        constexpr float kGap = 10;
        const size_t columns = (draw.groups.size() + 1) / 2;
        for (size_t i = 0; i < draw.groups.size(); ++i) {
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
        const SeasonTable& rows = draw.groups[size_t(number - 1)];
        std::vector<int> through;
        for (const CupTie& tie : draw.ties) {
            if (tie.round == 0) through.insert(through.end(), {tie.first, tie.second});
        }
        group.SetGroupNum(number);
        group.Show(rows, through, Winner());
        group.SetGlow(FindRow(rows, Winner()));
    }

    void Expand(int number) { ShowDetail(number); }
    void Collapse() { ShowDetail(0); }
    void ShowDetail(int number) {
        page->Find("Tables")->SetActive(number == 0);
        page->Find("Detail")->SetActive(number > 0);
        if (number > 0) Fill(*detail, number);
    }

    CupDraw draw;
    Ref<Object> page;
    Ref<LoCGroup> detail;
    std::vector<Ref<LoCGroup>> tables;
};

const RegisterPage<GroupsPage> kGroupsPage("groups", 122);

}  // namespace

}  // namespace Corvane::KeldarFootball
