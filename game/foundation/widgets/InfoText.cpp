#include "game/foundation/widgets/InfoText.h"

#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<InfoText> kInfoText;
}

void InfoText::Describe(Type<InfoText>&) {}

bool InfoText::LinkArea::Contains(Vec2 point) const {
    return glm::all(glm::greaterThan(point, bounds.min)) && glm::all(glm::lessThan(point, bounds.Max()));
}

void InfoText::OnStart() {
    text = GetObject().Get<Text>();
    if (links.empty()) links = {Settings::Get().privacyPolicyUrl};
    ParseLinks();
}

void InfoText::LateUpdate() { ParseLinks(); }

/// Finds the links, which are phrases in square brackets, and removes the brackets from the text. Does nothing if the
/// text hasn't changed.
void InfoText::ParseLinks() {
    if (!text || text->Content() == displayedText) return;
    const std::string& source = text->Content();
    std::string visibleText;
    linkRanges.clear();
    size_t count = 0;
    for (size_t offset = 0; offset < source.size();) {
        const size_t start = offset;
        if (source[offset] == '[') {
            linkRanges.push_back({count, count});
            ++offset;
            continue;
        }
        if (source[offset] == ']') {
            if (!linkRanges.empty()) linkRanges.back().end = count;
            ++offset;
            continue;
        }
        const size_t tagEnd = source[offset] == '<' ? source.find('>', offset) : source.npos;
        if (tagEnd != source.npos && !text->ignoresTags) {
            offset = tagEnd + 1;
        } else {
            NextCodePoint(source, offset);
            ++count;
        }
        visibleText.append(source, start, offset - start);
    }
    displayedText = std::move(visibleText);
    text->SetContent(displayedText);
}

std::vector<InfoText::LinkArea> InfoText::LinkAreas() const {
    std::vector<LinkArea> boxes;
    for (size_t link = 0; text && link < linkRanges.size(); ++link) AddLinkAreas(link, boxes);
    return boxes;
}

void InfoText::AddLinkAreas(size_t linkIndex, std::vector<LinkArea>& areas) const {
    const Font& font = GetWorld().GetService<FontCache>().GetFont(text->font);
    const float size = text->FittedFontSize();
    const size_t firstBox = areas.size();
    float line = 0;  // the baseline of the current line
    for (size_t i = linkRanges[linkIndex].begin; i < linkRanges[linkIndex].end; ++i) {
        const Vec2 cursor = text->CursorPosition(i), nextCursor = text->CursorPosition(i + 1);
        if (areas.size() == firstBox || cursor.y != line) {
            line = cursor.y;
            const float bottom = line + (font.ascent - font.lineHeight) * size;
            areas.push_back({linkIndex, {{cursor.x, bottom}, {0, font.lineHeight * size}}});
        }
        Rect& box = areas.back().bounds;
        box.size.x = (nextCursor.y == line ? nextCursor.x : cursor.x) - box.min.x;
    }
}

void InfoText::OnPointerClick(const PointerEvent& event) {
    const Vec2 point = ScreenToLocal(GetObject(), event.position);
    for (const LinkArea& box : LinkAreas()) {
        if (!box.Contains(point) || box.linkIndex >= links.size()) continue;
        GetWorld().GetService<Device>().OpenUrl(links[box.linkIndex]);
        return;
    }
}

}  // namespace Corvane::KeldarFootball
