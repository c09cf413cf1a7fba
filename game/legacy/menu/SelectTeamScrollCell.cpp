/*
 * Displays one item of the strip and reports taps with the index of that item. UpdateContent runs
 * when the cell gets another item, while UpdatePosition only moves, scales and fades it, so
 * scrolling needn't set the content again.
 */
#include "game/legacy/menu/SelectTeamScrollCell.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SelectTeamScrollCell> kSelectTeamScrollCell;
}

void SelectTeamScrollCell::Describe(Type<SelectTeamScrollCell>& type) {
    type.Field("background", &SelectTeamScrollCell::bg);
    type.Fields<&SelectTeamScrollCell::group, &SelectTeamScrollCell::title, &SelectTeamScrollCell::locked,
                &SelectTeamScrollCell::done, &SelectTeamScrollCell::logo, &SelectTeamScrollCell::levelPicture>();
    type.Action("OnPressedCell", &SelectTeamScrollCell::OnPressedCell);
}

void SelectTeamScrollCell::UpdateContent(int newIndex, const ScrollViewCellData& cellData) {
    index = newIndex;
    title->SetContent(cellData.title);
    locked->SetActive(cellData.state == ScrollCellState::Locked);
    done->SetActive(cellData.state == ScrollCellState::Done);
    logo->GetObject().SetActive(cellData.sprite.IsSet());
    logo->SetSprite(cellData.sprite);
    // A cell shows either a badge or a level picture. Both are switched each time, because a
    // reused cell may have shown the other kind before.
    levelPicture->GetObject().SetActive(!cellData.sprite.IsSet());
    if (!cellData.sprite.IsSet()) levelPicture->ShowLevel(cellData.levelTemplateName);
}

void SelectTeamScrollCell::UpdatePosition(float position, float stripWidth) {
    constexpr float kMiddleScale = 1.18f, kEndScale = 0.8f;
    // 0 in the middle, 1 at either end and beyond. For example, position 0.75 gives 0.5, so the
    // scale is 0.99 and the alpha 1 - 0.125 = 0.875.
    const float distanceFromMiddle = Clamp01(std::abs(position - 0.5f) * 2);
    GetObject().GetLayoutRect()->SetPosition({(Clamp01(position) - 0.5f) * stripWidth, 0});
    GetObject().SetLocalScale({Vec2(Lerp(kMiddleScale, kEndScale, distanceFromMiddle)), 1});
    group->alpha = 1 - distanceFromMiddle * distanceFromMiddle * distanceFromMiddle;
}

void SelectTeamScrollCell::SetSelected(bool selected) { bg->SetStyleName(selected ? "cell chosen" : "cell"); }

}  // namespace Corvane::KeldarFootball
