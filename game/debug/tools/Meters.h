#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Displays the smoothed frame time, such as "16.7 ms (60 fps)".
class FPS : public Component {
public:
    static void Describe(Type<FPS>& type);
    const std::string& DisplayedText() const { return fpsText->Content(); }
    void LateUpdate() override;

private:
    Ref<Text> fpsText;
    float deltaTime = 0;  ///< smoothed frame time, in seconds
};

/// Displays the frame number.
class FrameCounter : public Component {
public:
    static void Describe(Type<FrameCounter>& type);
    void Update() override;

private:
    Ref<Text> target;
};

/// Displays the smoothed durations measured by all named timers (see Timer).
class TimersDebug : public Component {
public:
    static void Describe(Type<TimersDebug>& type);
    void Update() override;

private:
    Ref<Text> timersText;
    std::map<std::string, double> smoothedTimes;  // in milliseconds
};

/// Displays the size and usage of the heap, and the resident and virtual memory of the process.
class DebugMemory : public Component {
public:
    static void Describe(Type<DebugMemory>& type);
    /// Formats a size in megabytes, such as "3.50MB". Sizes below one megabyte are shown as "0.00B".
    static std::string RoundSize(int64_t bytes);
    void Update() override;

private:
    Ref<Text> heapSize, usedSize, totalAllocated, totalReserved;
    double nextUpdateTime = 0;
};

/// Displays the current match stats of both teams.
class GameStatsDebug : public Component {
public:
    static void Describe(Type<GameStatsDebug>& type);
    void Update() override;

private:
    struct Side {
        static void Describe(Type<Side>& type);
        void Show(const TeamStatsSummary& stats) const;
        Ref<Text> posession, shots, shotsTarget, passes;
    };
    Side home, away;
    Ref<Object> statsPanel;  ///< visible during a match
};

}  // namespace Corvane::KeldarFootball
