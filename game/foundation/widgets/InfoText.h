#pragma once

#include "engine/ui/Pointer.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Turns phrases in square brackets into links, as in "See our [privacy policy]." The brackets aren't displayed.
/// Tapping a link opens its URL in the device's browser.
class InfoText : public Component, public ClickHandler {
public:
    static void Describe(Type<InfoText>& type);

    /// The URL of each link, in the order in which the links appear in the text. Links without a URL do nothing when
    /// tapped.
    std::vector<std::string> links;

    /// The bounding box of a link, relative to the text's pivot. A link that wraps has one box for each line.
    struct LinkArea {
        size_t linkIndex;
        Rect bounds;
        /// Whether the point is inside the area, excluding its border.
        bool Contains(Vec2 point) const;
    };
    std::vector<LinkArea> LinkAreas() const;

    void OnStart() override;
    void LateUpdate() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    /// The range of characters that a link covers in the displayed text, not counting tags.
    struct LinkRange {
        size_t begin, end;
    };
    void ParseLinks();
    void AddLinkAreas(size_t linkIndex, std::vector<LinkArea>& areas) const;

    Ref<Text> text;
    std::vector<LinkRange> linkRanges;
    std::string displayedText;  // the text without the brackets
};

}  // namespace Corvane::KeldarFootball
