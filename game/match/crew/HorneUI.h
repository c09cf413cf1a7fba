#pragma once

#include "engine/ui/Graphic.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// A countdown in the top bar, which shows how much longer the player's goalkeeper may hold the ball.
class HorneUI : public Component, public MatchCrew {
public:
    static void Describe(Type<HorneUI>& type);

    void SetKeeperTimerVisible(bool isVisible) override { brankarTimerCanvas->SetEnabled(isVisible); }
    void UpdateKeeperTimer(int seconds) override { brankarTimerText->SetContent(std::to_string(seconds)); }

private:
    Ref<Canvas> brankarTimerCanvas;
    Ref<Text> brankarTimerText;
};

}  // namespace Corvane::KeldarFootball
