#include "engine/device/VideoCard.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/device/Input.h"

namespace Corvane::Engine {

namespace {

const ComponentRegistration<VideoCard> kVideoCard;

constexpr const char* kCard = R"({
    "name": "Video", "rect": { "anchor": "fill" }, "Canvas": { "sortingOrder": 30000 },
    "VideoCard": { "title": "Card/Title", "countdown": "Card/Countdown" },
    "children": [
        { "name": "Shade", "rect": { "anchor": "fill" },
          "Panel": { "style": { "topColor": "#0c1c36e6", "middleColor": "#0c1c36e6", "bottomColor": "#0c1c36e6" } } },
        { "name": "Card", "rect": { "size": [960, 560] },
          "Panel": { "style": { "topColor": "#1c4173", "middleColor": "#183863", "bottomColor": "#142f55", "radius": 30, "borderWidth": 3,
                                "shadowSize": 60 } },
          "children": [
            { "name": "Title", "rect": { "anchor": "wide top", "at": [0, -50], "size": [-120, 80] },
              "Text": { "size": 52, "minSize": 30, "wraps": false, "font": "BoldItalic", "isUppercase": true } },
            { "name": "Countdown", "rect": { "at": [0, -30], "size": [400, 260] },
              "Text": { "size": 220, "font": "Bold", "color": "#ffd23c" } },
            { "name": "Close", "rect": { "anchor": "right top", "at": [55, 55], "size": [110, 110] },
              "Panel": { "style": { "topColor": "#2b5c98", "middleColor": "#235082", "bottomColor": "#1b4274", "radius": 55 } },
              "Button": { "click": ["VideoCard.Close"] },
              "children": [ { "name": "Cross", "rect": { "anchor": "fill" }, "Text": { "text": "×", "size": 80 } } ] }
          ] }
    ] })";

}  // namespace

void VideoCard::Describe(Type<VideoCard>& type) {
    type.Fields<&VideoCard::title, &VideoCard::countdown>();
    type.Action("Close", &VideoCard::Close);
}

void VideoCard::Show(World& world, float seconds, std::string_view title, std::function<void(bool)> onClosed) {
    JsonReadContext context("the card of a video");
    Object& object = world.Build(*ParseJson(kCard), nullptr, context, [&](Object& newObject) {
        VideoCard& card = *newObject.Get<VideoCard>();
        card.title->SetContent(title);
        card.secondsLeft = seconds;
        card.onClosed = std::move(onClosed);
    });
    for (const std::string& problem : context.errors) Log::Error(problem);
    world.MakePersistent(object);
}

void VideoCard::Update() {
    if (GetWorld().GetService<Input>().WasBackPressed()) return Close();
    secondsLeft -= GetWorld().clock.RealDeltaTime();
    if (secondsLeft <= 0) return Finish(true);
    countdown->SetContent(std::to_string(int(std::ceil(secondsLeft))));
}

void VideoCard::Finish(bool wasCompleted) {
    GetObject().Destroy();
    if (const auto callback = std::exchange(onClosed, {})) callback(wasCompleted);
}

}  // namespace Corvane::Engine
