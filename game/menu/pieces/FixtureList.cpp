#include "game/menu/pieces/FixtureList.h"

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/widgets/SmallWidgets.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<FixtureList> kRegistered;

void ShowTeam(const Object& line, std::string_view side, int id, bool isMine, float alpha) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(id);
    const Object& part = *line.FindDeep(side);
    Text& name = *part.FindDeep("Name")->Get<Text>();
    name.SetContent(team ? team->ShortName() : "");
    name.color = (isMine ? Color::Hex(0xffd23c) : Color()).WithAlpha(alpha);
    Image& crest = *part.FindDeep("Crest")->Get<Image>();
    crest.color.a = alpha;
    if (team) crest.SetSprite("small/" + team->refFlag.Address());
}

}  // namespace

void FixtureList::Describe(Type<FixtureList>& type) {
    type.Field("list", &FixtureList::list);
    type.Field("row", &FixtureList::row);
    type.Field("step", &FixtureList::step);
}

void FixtureList::Show(std::span<const Fixture> fixtures, size_t next, int mine) {
    constexpr float kQuiet = 0.6f;
    while (lines.size() < fixtures.size()) {
        Object* line = GetWorld().Spawn(row.Address(), list->ContentObject());
        line->GetRect()->SetPosition({0, -step * float(lines.size())});
        lines.emplace_back(line);
    }
    for (size_t i = 0; i < lines.size(); ++i) {
        lines[i]->SetActive(i < fixtures.size());
        if (i >= fixtures.size()) continue;
        const auto& [game, score] = fixtures[i];
        const float alpha = i == next ? 1 : kQuiet;
        ShowTeam(*lines[i], "Home", game->HomeTeamId(), game->HomeTeamId() == mine, alpha);
        ShowTeam(*lines[i], "Away", game->AwayTeamId(), game->AwayTeamId() == mine, alpha);
        lines[i]->FindDeep("Score")->Get<Text>()->SetContent(score.empty() ? "–" : score);
        lines[i]->Get<Panel>()->SetLook(i == next ? "row next" : i % 2 == 0 ? "row odd" : "row even");
    }
    Rect& content = *list->ContentObject()->GetRect();
    content.SetSize({content.Size().x, step * float(fixtures.size())});
    if (next < fixtures.size()) ScrollToCenter(*list, *lines[next], 1);
}

}  // namespace Corvane::KeldarFootball
