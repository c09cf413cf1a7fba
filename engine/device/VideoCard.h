#pragma once

#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// Replaces a video: a card on top of everything else, with a countdown. It can be closed early, and lasts for
/// `seconds` of real time, visible or not.
class VideoCard : public Component {
public:
    static void Describe(Type<VideoCard>& type);
    static void Show(World& world, float seconds, std::string_view title,
                     std::function<void(bool wasSeenToItsEnd)> done);

    void Close() { Finish(false); }
    void Update() override;

private:
    void Finish(bool wasSeenToItsEnd);

    Ref<Text> title, countdown;
    float left = 0;
    std::function<void(bool)> done;
};

}  // namespace Corvane::Engine
