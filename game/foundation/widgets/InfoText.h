#pragma once

#include "engine/ui/Pointer.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Adds links to the text on the same object. Phrases in square brackets become links, as in "See our [privacy
/// policy]." The brackets are hidden. Tapping a link opens its URL in the device's browser.
class InfoText : public Component, public ClickHandler {
public:
    static void Describe(Type<InfoText>& type);

    /// The URL of each link, by index. Tapping a link without a URL does nothing.
    std::vector<std::string> links;

    /// The bounding box of a link, relative to the text's pivot. A link that wraps has one box per line.
    struct LinkArea {
        size_t link;
        Area area;
        /// True if the point is inside the area. Points on the border don't count.
        bool Inside(Vec2 point) const;
    };
    std::vector<LinkArea> LinkAreas() const;

    void OnStart() override;
    void LateUpdate() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    /// The characters of a link, as a range of visible characters that excludes tags.
    struct LinkRange {
        size_t begin, end;
    };
    void ParseLinks();
    void AddLinkAreas(size_t link, std::vector<LinkArea>& boxes) const;

    Ref<Text> text;
    std::vector<LinkRange> linkRanges;
    std::string displayedText;  // the text without the brackets
};

}  // namespace Corvane::KeldarFootball
