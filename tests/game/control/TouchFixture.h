#pragma once

#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "game/control/touch/JoystickEventHandler.h"
#include "game/control/touch/PlayerInputManager.h"

namespace Corvane::KeldarFootball {

/// A straight movement of one finger. Positions are in pixels on a screen of 1920 by 1080.
struct Stroke {
    int finger = 0;
    float from = 0, to = 0;  ///< seconds
    Vec2 start{0}, end{0};
    bool isCancelled = false;
};

/// Sends the device's input the touch events of a frame.
class TouchRecording {
public:
    explicit TouchRecording(std::vector<Stroke> strokes) : strokes(std::move(strokes)) {}

    void Feed(Input& input, int frame) const {
        InputEvents events;
        for (const Stroke& stroke : strokes) {
            const int first = FrameAt(stroke.from), last = FrameAt(stroke.to);
            if (frame < first || frame > last) continue;
            const float share = last > first ? float(frame - first) / float(last - first) : 1;
            const TouchPhase over = stroke.isCancelled ? TouchPhase::Cancelled : TouchPhase::Ended;
            const TouchPhase phase = frame == first ? TouchPhase::Began : frame == last ? over : TouchPhase::Moved;
            events.touches.push_back({stroke.finger, phase, glm::mix(stroke.start, stroke.end, share)});
        }
        input.QueueEvents(events);
    }
    int Frames() const {
        int frames = 0;
        for (const Stroke& stroke : strokes) frames = std::max(frames, FrameAt(stroke.to) + 1);
        return frames;
    }

private:
    static int FrameAt(float seconds) { return int(std::lround(seconds * 60)); }
    std::vector<Stroke> strokes;
};

constexpr Vec2 kStickHome{240, 220}, kStickZone{600, 700}, kGrass{1000, 600}, kPassButton{1920 - 385, 156},
    kShootButton{1920 - 175, 166}, kSpecialButton{1920 - 185, 370};

}  // namespace Corvane::KeldarFootball
