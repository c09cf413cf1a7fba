#include "game/match/crew/GameResultWindowRow.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GameResultWindowRow> kGameResultWindowRow;
}

void GameResultWindowRow::Describe(Type<GameResultWindowRow>& type) {
    type.Field("homeText", &GameResultWindowRow::homeScoreText);
    type.Field("awayText", &GameResultWindowRow::awayScoreText);
    type.Field("homeBar", &GameResultWindowRow::homeSlider);
    type.Field("awayBar", &GameResultWindowRow::awaySlider);
    type.Fields<&GameResultWindowRow::unit>();
}

void GameResultWindowRow::UpdateUI(int newHome, int newAway) {
    home = newHome;
    away = newAway;
    SetCountUpProgress(1);
}

void GameResultWindowRow::SetCountUpProgress(float progress) {
    const float total = float(std::max(home + away, 1));
    const auto show = [&](Text& text, Panel& bar, int value) {
        text.SetContent(std::to_string(std::lround(float(value) * progress)) + unit);
        bar.visibleFraction = float(value) / total * progress;
    };
    show(*homeScoreText, *homeSlider, home);
    show(*awayScoreText, *awaySlider, away);
}

}  // namespace Corvane::KeldarFootball
