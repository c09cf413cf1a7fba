#pragma once

#include "engine/ui/Widgets.h"
#include "game/menu/pieces/LevelPicture.h"

namespace Corvane::KeldarFootball {

enum class ScrollCellState { Locked, Open, Done };

/// An item of a strip of cells.
struct ScrollViewCellData {
    int id = 0;  ///< of a team or a drill
    ScrollCellState state = ScrollCellState::Open;
    std::string title = {};
    Asset<Picture> sprite = {};  ///< a team's badge
    std::string level = {};      ///< or the template of a level, seen from above
};

/// A cell of the strip: smaller and paler the further it is from the middle.
class SelectTeamScrollCell : public Component {
public:
    static void Describe(Type<SelectTeamScrollCell>& type);

    /// The item with that place in the strip.
    void UpdateContent(int index, const ScrollViewCellData& item);
    int Index() const { return index; }
    /// Moves the cell in its band, from 0 at the left end to 1 at the right end.
    void UpdatePosition(float position, float bandWidth);
    void SetSelected(bool selected);

    void OnPressedCell() { Pressed.Raise(index); }
    Event<int> Pressed;

private:
    Ref<Panel> bg;
    Ref<Group> group;
    Ref<Text> title;
    Ref<Object> locked, done;
    Ref<Image> logo;
    Ref<LevelPicture> level;
    int index = -1;
};

}  // namespace Corvane::KeldarFootball
