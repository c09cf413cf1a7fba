#pragma once

#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// Stands in for a video: a card above everything else that counts down and can be closed early. It lasts its seconds
/// of real time, seen or not.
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
