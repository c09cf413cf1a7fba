#pragma once

#include <functional>

#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace Corvane::KeldarFootball {

/// Fills a panel with rows of buttons, four side by side. "OpenNode" is written "Open Node".
inline void AddGridButton(Engine::Object& panel, std::string_view name, Engine::Vec2 cell,
                          std::function<void()> press) {
    using namespace Engine;
    constexpr int kColumns = 4;
    constexpr Vec2 kGap{12, 14};
    const int next = int(panel.Children().size());
    Object& button = *World::Get().Spawn("ui/button", &panel);
    Rect& rect = *button.GetRect();
    rect.SetAnchor({0, 1});
    rect.SetPivot({0, 1});
    rect.SetPosition(Vec2(30, -24) + (cell + kGap) * Vec2(next % kColumns, -(next / kColumns)));
    rect.SetSize(cell);

    std::string words;
    for (const char letter : name) {
        if (letter >= 'A' && letter <= 'Z' && !words.empty() && words.back() >= 'a') words += ' ';
        words += letter;
    }
    Text& label = *button.Find("Label")->Get<Text>();
    label.size = 26;
    label.SetContent(words);
    button.Get<Button>()->clicked.Subscribe(&button, std::move(press));
}

}  // namespace Corvane::KeldarFootball
