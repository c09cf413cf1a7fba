#pragma once

#include "engine/ui/Pointer.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Turns phrases in square brackets into links, in the text on the same object: "See our [privacy policy]." The
/// brackets are hidden. A tap on a phrase opens its page in the device's browser.
class InfoText : public Component, public ClickHandler {
public:
    static void Describe(Type<InfoText>& type);

    /// The page for each phrase, by index. A phrase without a page does nothing.
    std::vector<std::string> links;

    /// Where a phrase is, relative to the text's pivot. Each line of a phrase has its own box.
    struct LinkArea {
        size_t link;
        Area area;
        /// Points on the border count as outside.
        bool Inside(Vec2 point) const;
    };
    std::vector<LinkArea> LinkAreas() const;

    void OnStart() override;
    void LateUpdate() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    /// A range of visible characters, not counting tags.
    struct Phrase {
        size_t begin, end;
    };
    void ParseLinks();
    void AddLinkAreas(size_t link, std::vector<LinkArea>& boxes) const;

    Ref<Text> text;
    std::vector<Phrase> phrases;
    std::string displayedText;  // without the brackets
};

}  // namespace Corvane::KeldarFootball
