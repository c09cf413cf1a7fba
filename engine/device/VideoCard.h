#pragma once

#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// A placeholder that is shown instead of a rewarded video, on top of everything else. It counts down in real time, and
/// the player can close it early.
class VideoCard : public Component {
public:
    static void Describe(Type<VideoCard>& type);
    static void Show(World& world, float seconds, std::string_view title,
                     std::function<void(bool wasCompleted)> onClosed);

    void Close() { Finish(false); }
    void Update() override;

private:
    void Finish(bool wasCompleted);

    Ref<Text> title, countdown;
    float secondsLeft = 0;
    std::function<void(bool)> onClosed;
};

}  // namespace Corvane::Engine
