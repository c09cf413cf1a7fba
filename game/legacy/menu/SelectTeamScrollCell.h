#pragma once

#include "engine/ui/Widgets.h"
#include "game/menu/pieces/LevelPicture.h"

namespace Corvane::KeldarFootball {

enum class ScrollCellState { Locked, Open, Done };

/// The content of a SelectTeamScrollCell.
struct ScrollViewCellData {
    int id = 0;  ///< team or drill id
    ScrollCellState state = ScrollCellState::Open;
    std::string title = {};
    Asset<Picture> sprite = {};          ///< badge, for teams
    std::string levelTemplateName = {};  ///< level template to show from above, for drills
};

/// A cell of a SelectTeamScrollRect. Cells are smaller and more transparent towards the ends of the strip.
class SelectTeamScrollCell : public Component {
public:
    static void Describe(Type<SelectTeamScrollCell>& type);

    /// Displays `cellData`, which has the given index in the strip.
    void UpdateContent(int index, const ScrollViewCellData& cellData);
    int Index() const { return index; }
    /// Moves the cell to `position` in the visible part of the strip (0 = left end, 1 = right end). `stripWidth` is the
    /// width of that part.
    void UpdatePosition(float position, float stripWidth);
    void SetSelected(bool selected);

    void OnPressedCell() { Pressed.Raise(index); }
    Event<int> Pressed;

private:
    Ref<Panel> bg;
    Ref<Group> group;
    Ref<Text> title;
    Ref<Object> locked, done;
    Ref<Image> logo;
    Ref<LevelPicture> levelPicture;
    int index = -1;
};

}  // namespace Corvane::KeldarFootball
