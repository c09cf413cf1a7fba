#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// A dialog that asks the player to rate the game. Any rating opens the game's page in the app store.
class RateWindow : public GameWindow {
public:
    static void Describe(Type<RateWindow>& type);

    void Setup();
    bool IsUp() const { return isUp; }

    // Called by the buttons.
    void RateStar(int rating);
    void Cancel();
    void HideFinished() { Hide(); }

private:
    static void SaveRating(int rating);
    Routine ShowThanks();
    void StartClosing();

    Ref<Animator> animator;
    Ref<Object> rateWindow, thanksWindow;
    std::vector<Ref<Image>> stars;
    Ref<RunningRoutine> thanksRoutine;
    bool isUp = false, isRated = false;
};

}  // namespace Corvane::KeldarFootball
