#pragma once

#include <functional>

#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// Adds a button to the panel's four-column grid. Its label is `name` split into words: "OpenLoCNode" becomes "Open LoC
/// Node".
inline void AddGridButton(Object& panel, std::string_view name, Vec2 cell, std::function<void()> onPress) {
    constexpr int kColumns = 4;
    constexpr Vec2 kGap{12, 14};
    const int next = int(panel.Children().size());
    Object& button = *World::Get().Spawn("ui/button", &panel);
    LayoutRect& rect = *button.GetLayoutRect();
    rect.SetAnchor({0, 1});
    rect.SetPivot({0, 1});
    rect.SetPosition(Vec2(30, -24) + (cell + kGap) * Vec2(next % kColumns, -(next / kColumns)));
    rect.SetSize(cell);

    std::string labelText;
    for (size_t i = 0; i < name.size(); ++i) {
        const auto isCapital = [&](size_t at) { return name[at] >= 'A' && name[at] <= 'Z'; };
        const bool beginsWord = isCapital(i) && i + 1 < name.size() && !isCapital(i + 1);
        if (i > 0 && beginsWord) labelText += ' ';
        labelText += name[i] == '_' ? ' ' : name[i];
    }
    Text& label = *button.Find("Label")->Get<Text>();
    label.size = 26;
    label.minSize = 18;
    label.SetContent(labelText);
    button.Get<Button>()->clicked.Subscribe(&button, std::move(onPress));
}

}  // namespace Corvane::Engine
