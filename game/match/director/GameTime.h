#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The match clock and its display. Depending on the match length, 90 match minutes take 2 to 10 real minutes. After
/// each period, the clock stops until the match continues.
class GameTime : public Component {
public:
    static void Describe(Type<GameTime>& type);

    /// Sets the length of a match. A `matchLengthIndex` of 0 to 4 stands for 2, 4, 6, 8 or 10 real minutes.
    void Setup(int matchLengthIndex);
    /// Sets the match time, which also determines the current period.
    void SetGameTime(int minutes, int seconds);
    void StartPlaying();
    void PausePlaying();
    bool IsPlaying() const { return isPlaying; }
    int GameMinutes() const { return gameMinutes; }
    int GameSeconds() const { return gameSeconds; }

    // ---- Periods ----

    /// True once the current period is over, including its added time.
    bool ShouldFinish() const;
    bool IsHalfTime() const;
    bool IsFullTime() const;
    bool IsFirstOverTimeEnd() const;
    bool IsSecondOverTimeEnd() const;
    /// Whether the match is in the first half. The following functions do the same for the other periods.
    bool IsFirstHalf() const { return !isPastHalfTime; }
    bool IsSecondHalf() const { return isPastHalfTime && !isPastFullTime && !isPastFirstOverTime; }
    bool IsFirstOverTime() const { return isPastHalfTime && isPastFullTime && !isPastFirstOverTime; }
    bool IsSecondOverTime() const { return isPastHalfTime && isPastFullTime && isPastFirstOverTime; }
    bool IsOverTime() const { return IsFirstOverTime() || IsSecondOverTime(); }
    // Ends the first half and starts the second half. The following functions do the same for the later periods.
    void SetHalfTime();
    void SetFullTime();
    void SetFirstOverTimeEnd();

    // ---- Display ----

    void Show(bool isVisible);
    void ResetTime();

    void OnCreate() override;
    void Update() override;

private:
    struct Period {
        int startMinute, endMinute, endMinuteWithAddedTime;
        std::string_view addedTimeLabel;  ///< shown for the added time, such as "+3'"
    };
    Period CurrentPeriod() const;
    void EndPeriod(bool& isOver, int minute);
    void Advance(float realSeconds);
    void ResetGameTime();
    void UpdateTimeText();
    void SetExtratimeColor();
    void ResetTimeColor();
    void ExtraTimeAnim();
    void SetWidth(float width);

    Ref<Canvas> timeCanvas;
    Ref<Text> minutes, seconds, extraTimeField;
    Ref<Graphic> bg, colon;
    int fullTimeMinutes = 90;                                     ///< each half of extra time lasts a sixth of this
    int halfTimeExtra = 2, fullTimeExtra = 4, overTimeExtra = 1;  ///< added minutes; their labels are in CurrentPeriod
    int baseTimeLength = 2;                                       ///< real minutes per step of the match length
    Color defaultColor{1, 1, 1, 1}, overTimeColor = Color::FromHex(0xfcee21);

    float scaledSecondLengthInv = 0;  // match seconds per real second
    float gameTime = 0;               // the elapsed fraction of the current match second
    int gameMinutes = 0, gameSeconds = 0;
    bool isPlaying = false;
    bool isPastHalfTime = false, isPastFullTime = false, isPastFirstOverTime = false, isPastSecondOverTime = false;

    bool isColonMoved = false;  // moved to make room for a third digit, as in 105:00
    bool isExtraTimeShown = false, isExtraTimeAnimating = false;
    float extraTimeProgress = 0;
    Color fontColor;  // the colour of the added-time label
};

}  // namespace Corvane::KeldarFootball
