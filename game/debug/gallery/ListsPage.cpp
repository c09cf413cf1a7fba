// Gallery page with a list of 500 rows, of which only the visible ones are drawn.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/TeamDatabase.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kRows = 500;

class ListsPage : public GalleryPage {
public:
    static void Describe(Type<ListsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "500 rows, each with a crest and two texts. Scroll the list: hidden rows cost nothing.";
    }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& page = *GetWorld().Spawn("gallery/lists", &UiArea());
        Object& list = *page.Find("List")->Get<ScrollView>()->ContentObject();
        const auto& teams = Database::Get<TeamDatabase>().teams;
        for (int i = 0; i < kRows; ++i) AddRow(list, i, teams[size_t(i) % teams.size()]);
        ReportLine(Format("list rows={0} objects={1}", int(list.Children().size()), CountObjects(page)));
    }

private:
    void AddRow(Object& list, int index, const TeamDefinition& team) const {
        constexpr float kGap = 12;
        Object& row = *GetWorld().Spawn("gallery/list_row", &list);
        LayoutRect& rect = *row.GetLayoutRect();
        const float step = rect.Size().y + kGap;
        rect.SetPosition({0, -step * float(index)});
        list.GetLayoutRect()->SetSize({list.GetLayoutRect()->Size().x, step * float(index + 1) - kGap});
        row.Find("Crest")->Get<Image>()->SetSprite(team.refFlag.Address());
        row.Find("Name")->Get<Text>()->SetContent(Format("{0}. {1}", index + 1, team.Name()));
        const TeamAttributes& stats = team.stats;
        row.Find("Ratings")->Get<Text>()->SetContent(
            Format("{0} · {1} · {2}", stats.attack, stats.midfield, stats.defense));
    }

    static int CountObjects(const Object& object) {
        int count = 1;
        for (const Object* child : object.Children()) count += CountObjects(*child);
        return count;
    }
};

const GalleryPageRegistration<ListsPage> kListsPage("lists", 125);

}  // namespace

}  // namespace Corvane::KeldarFootball
