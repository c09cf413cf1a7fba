/*
 * Shows a list of items with nine cells that are reused as the strip moves. The state behind it is
 * `position`, a fractional item index: a drag or the easing in LateStep changes it, and Place
 * derives the cells, the lines and the item in focus from it. A tap and the end of a drag both go
 * through SelectCellByIndex, which starts the movement to the chosen item.
 */
#include "game/menu/pieces/SelectTeamScrollRect.h"

#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<SelectTeamScrollRect> kRegistered;

float EaseInOutCubic(float t) { return t < 0.5f ? 4 * t * t * t : 1 - std::pow(2 - 2 * t, 3.0f) / 2; }

}  // namespace

void SelectTeamScrollRect::Describe(Type<SelectTeamScrollRect>& type) {
    type.Field("cell", &SelectTeamScrollRect::cell);
    type.Field("line", &SelectTeamScrollRect::bgLine);
    type.Field("lockedLine", &SelectTeamScrollRect::bgLine2);
    type.Field("cellWidth", &SelectTeamScrollRect::cellWidth);
}

void SelectTeamScrollRect::UpdateData(std::vector<ScrollViewCellData> data, int howMany) {
    items = std::move(data);
    unlocked = howMany;
    // Also stops a running movement, whose goal may no longer exist.
    if (selected >= int(items.size())) selected = 0, position = 0, way.share = 1;
    MakeCells();
    Place(true);
}

void SelectTeamScrollRect::MakeCells() {
    while (cells.size() < size_t(kCells)) {
        auto* made = GetWorld().Spawn(cell.Address(), &GetObject())->Get<SelectTeamScrollCell>();
        // The index comes with the event, since a cell shows different items over time.
        made->Pressed.Subscribe(this, [this](int index) {
            constexpr float kSeconds = 0.4f;
            SelectCellByIndex(index, true, kSeconds);
        });
        cells.emplace_back(made);
    }
}

void SelectTeamScrollRect::SelectCellByIndex(int index, bool audio, float seconds) {
    if (items.empty()) return;
    if (audio) AudioManager::Click();
    selected = std::clamp(index, 0, int(items.size()) - 1);
    // Without a duration, share starts at 1, so LateStep doesn't divide by zero seconds.
    way = {position, float(selected), seconds, seconds > 0 ? 0.0f : 1.0f};
    if (seconds <= 0) position = float(selected);
    Place(false);
    // Raised when the movement starts, not when it ends.
    Selected.Raise(selected);
}

// ---- The finger ----

void SelectTeamScrollRect::OnBeginDrag(const PointerEvent&) { isDragged = true, way.share = 1, speed = pulled = 0; }

void SelectTeamScrollRect::OnDrag(const PointerEvent& event) {
    constexpr float kBeyondEnds = 0.4f;
    const float scale = GetObject().GetInParents<Canvas>()->ScaleFactor();
    // Turns the finger's movement into items: -548 at a scale of 2 and a cell width of 274 is one
    // item forward.
    const float moved = -event.delta.x / scale / cellWidth;
    position = std::clamp(position + moved, -kBeyondEnds, float(items.size()) - 1 + kBeyondEnds);
    pulled += moved;
}

void SelectTeamScrollRect::OnEndDrag(const PointerEvent&) {
    if (isDragged) Settle(speed);
}

void SelectTeamScrollRect::OnDisable() {
    if (isDragged) Settle(0);
}

/// A throw goes on for a while, and ends at an item.
void SelectTeamScrollRect::Settle(float thrown) {
    constexpr float kGoesOn = 0.25f, kSlowest = 0.25f, kLongest = 0.7f, kPerItem = 0.08f;
    isDragged = false;
    // From 3.2 at 8 items a second, the goal is round(3.2 + 2) = 5. The 1.8 items would take 0.144
    // seconds, so the lower limit of 0.25 applies.
    const float goal = std::round(position + thrown * kGoesOn);
    SelectCellByIndex(int(goal), false, std::clamp(std::abs(goal - position) * kPerItem, kSlowest, kLongest));
}

// ---- What is seen ----

void SelectTeamScrollRect::LateStep() {
    const float dt = GetWorld().clock.RealDelta();
    // Averages with the earlier frames. The speed halves in each frame in which the finger rests,
    // so a pause before the release weakens the throw.
    if (isDragged && dt > 0) speed = Lerp(speed, std::exchange(pulled, 0.0f) / dt, 0.5f);
    if (way.share < 1) {
        way.share = std::min(way.share + dt / way.seconds, 1.0f);
        position = Lerp(way.from, way.to, EaseInOutCubic(way.share));
    }
    if (!items.empty()) Place(false);
}

/// Each item has a cell while it is in view; the next one that comes takes the cell of the one that went.
void SelectTeamScrollRect::Place(bool isNew) {
    const int middle = int(std::round(position));
    for (int i = middle - kCells / 2; i <= middle + kCells / 2; ++i) {
        // Nine neighbouring items map to nine different cells. Adding kCells keeps the index from
        // being negative: item -1 gets cell 8, and item 10 gets cell 1, which item 1 had.
        SelectTeamScrollCell& shown = *cells[size_t((i % kCells + kCells) % kCells)];
        const bool isThere = i >= 0 && i < int(items.size());
        shown.GetObject().SetActive(isThere);
        if (!isThere) continue;
        if (isNew || shown.Index() != i) shown.UpdateContent(i, items[size_t(i)]);
        shown.UpdatePosition((float(i) - position) / kSlots + 0.5f, cellWidth * kSlots);
        shown.SetSelected(i == selected);
    }
    PlaceLines();
    const int inFocus = std::clamp(middle, 0, std::max(int(items.size()) - 1, 0));
    if (!items.empty() && std::exchange(focused, inFocus) != inFocus) Focused.Raise(inFocus);
}

void SelectTeamScrollRect::PlaceLines() {
    const auto join = [this](Object& line, int first, int last) {
        line.SetActive(last > first);
        Rect& rect = *line.GetRect();
        rect.SetPosition({(float(first) - position) * cellWidth, rect.Position().y});
        rect.SetSize({float(last - first) * cellWidth, rect.Size().y});
    };
    // With 10 items and 4 unlocked, the lines run from item 0 to 3 and from 3 to 9.
    const int last = int(items.size()) - 1, lastOpen = std::clamp(unlocked - 1, 0, std::max(last, 0));
    join(*bgLine, 0, lastOpen);
    join(*bgLine2, lastOpen, last);
}

}  // namespace Corvane::KeldarFootball
