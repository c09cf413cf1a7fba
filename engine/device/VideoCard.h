#pragma once

#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// Replaces a rewarded video with a card on top of everything else that shows a countdown in real time. The player can
/// close the card early.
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
