#include "game/match/crew/TeamBadge.h"

#include "engine/base/Text.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball::UI {

namespace {
const ComponentRegistration<Team> kTeam;
}

void Team::Describe(Type<Team>& type) {
    type.Field("logo", &Team::logo).MarkOptional();
    type.Field("logo2", &Team::logo2).MarkOptional();
    type.Field("name", &Team::teamName).MarkOptional();
    type.Field("background", &Team::bgRect).MarkOptional();
}

void Team::SetTeam(const TeamDefinition& team) {
    SetLogo(TeamDisplay::BadgeOf(team));
    SetLogo2(TeamDisplay::BadgeOf(team));
    SetName(TeamDisplay::NameOf(team));
}

void Team::SetName(std::string_view name) {
    if (teamName && !name.empty()) teamName->SetContent(ToUpper(name, Loc::CurrentLanguageLabel()));
}
void Team::SetLogo(const Asset<Picture>& sprite) {
    if (logo) logo->SetSprite(sprite);
}
void Team::SetLogo2(const Asset<Picture>& sprite) {
    if (logo2) logo2->SetSprite(sprite);
}

void Team::SetBgSize(float width) {
    if (bgRect) bgRect->GetLayoutRect()->SetSize({width, bgRect->GetLayoutRect()->Size().y});
}

float Team::CalculateWidth() const {
    constexpr float kDefaultWidth = 305, kGap = 45, kMargin = 70;
    if (!logo || !teamName) return kDefaultWidth;
    return logo->GetObject().GetLayoutRect()->Size().x + kGap + teamName->PreferredWidth() + kMargin;
}

}  // namespace Corvane::KeldarFootball::UI
