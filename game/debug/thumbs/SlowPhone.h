#pragma once

#include <vector>

#include "engine/base/Random.h"
#include "engine/base/Touch.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What lies between the thumbs and the game: a phone. With the word "slow" behind any scene, in a run that nobody
/// watches, it is a cheap one, which shows 20 to 30 pictures a second. Only then does the game hear what the fingers
/// have done since the last one, and the player sees later what has become of it. Now and then a picture hangs for
/// 0.2 s, and the world then goes on where it was, though the fingers have not waited. The game's chance is the same
/// with it and without.
class SlowPhone {
public:
    explicit SlowPhone(World& world) : world(world) {}

    void Begin();
    /// Takes what a finger does in this frame, and tells it to the game in time.
    void Feel(const Touch& touch);
    bool HasToldAll() const { return felt.empty(); }
    /// How many frames of their own the fingers live in this one of the world: more than one while a picture hangs.
    int FramesOfFingers() const { return hangs ? kHang / kUsual : 1; }

private:
    static constexpr int kUsual = 3, kHang = 12;  // frames that a picture takes
    void EndFrame();
    void ShowPicture();

    World& world;
    bool isSlow = false;
    Random chance;
    int length = 0, left = 0;  // frames from the last picture to the next, and from now
    bool hangs = false;        // the next picture
    int heardFrames = 1;       // of the fingers, in each one of the world that hears of them now
    struct Felt {
        Touch touch;
        int age = 0;                         // frames
        std::optional<int> framesLeft = {};  // until the game hears of it, once there has been a picture
    };
    std::vector<Felt> felt;
};

}  // namespace Corvane::KeldarFootball
