#include "game/debug/pitches/GridOverlayToggle.h"

#include "engine/device/Input.h"
#include "game/debug/bots/MatchOptions.h"
#include "game/debug/pitches/RegionsUI.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GridOverlayToggle> kGridOverlayToggle;
}

void GridOverlayToggle::Describe(Type<GridOverlayToggle>& type) {
    type.Fields<&GridOverlayToggle::teams, &GridOverlayToggle::overlay>();
}

void GridOverlayToggle::OnStart() {
    if (GetObject().GetScene()->options == "regions") SwitchOverlay();
}

void GridOverlayToggle::Update() {
    const auto* match = GetObject().Get<MatchOptions>();
    const bool isPlayers = match && !match->isStandaloneMatch;  // started from the menu by a regular player
    if (!isPlayers && GetWorld().GetService<Input>().WasKeyPressed(Key::G)) SwitchOverlay();
}

void GridOverlayToggle::SwitchOverlay() {
    const TeamAIBase* shown = overlay->GetObject().IsActive() ? overlay->AiTestTeam() : nullptr;
    const auto isShown = [shown](const Team* team) { return team->TeamAI() == shown; };
    const auto last = shown ? std::ranges::find_if(teams, isShown) : teams.end();
    const auto next = last == teams.end() ? teams.begin() : last + 1;
    overlay->GetObject().SetActive(next != teams.end());
    if (next != teams.end()) overlay->SelectTestTeam((*next)->TeamAI());
}

}  // namespace Corvane::KeldarFootball
