#include "game/match/crew/PauseWindow.h"

#include "engine/base/Format.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<PauseWindow> kPauseWindow;
constexpr std::string_view kScoreFormat = "{0} - {1}";
}  // namespace

void PauseWindow::Describe(Type<PauseWindow>& type) {
    type.Base<GameWindow>();
    type.Field("home", &PauseWindow::homeTeam);
    type.Field("away", &PauseWindow::awayTeam);
    type.Field("score", &PauseWindow::scoreValue);
    type.Fields<&PauseWindow::soundsValue>();
    type.Action("ToggleSounds", &PauseWindow::ToggleSounds);
}

void PauseWindow::SetTeams(const TeamDefinition& home, const TeamDefinition& away) {
    homeTeam->SetTeam(home);
    awayTeam->SetTeam(away);
}

void PauseWindow::SetScore(Score goals) { scoreValue->SetContent(Format(kScoreFormat, goals.home, goals.away)); }

void PauseWindow::UpdateSoundsLabel() {
    soundsValue->SetContent(Loc::Get(StoredSettings::Sounds() ? "label_on" : "label_off"));
}

void PauseWindow::ToggleSounds() {
    AudioManager::ToggleSoundSetting();
    UpdateSoundsLabel();
}

}  // namespace Corvane::KeldarFootball
