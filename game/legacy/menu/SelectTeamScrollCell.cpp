#include "game/legacy/menu/SelectTeamScrollCell.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SelectTeamScrollCell> kSelectTeamScrollCell;
}

void SelectTeamScrollCell::Describe(Type<SelectTeamScrollCell>& type) {
    type.Field("background", &SelectTeamScrollCell::bg);
    type.Fields<&SelectTeamScrollCell::group, &SelectTeamScrollCell::title, &SelectTeamScrollCell::locked,
                &SelectTeamScrollCell::done, &SelectTeamScrollCell::logo, &SelectTeamScrollCell::level>();
    type.Action("OnPressedCell", &SelectTeamScrollCell::OnPressedCell);
}

void SelectTeamScrollCell::UpdateContent(int newIndex, const ScrollViewCellData& item) {
    index = newIndex;
    title->SetContent(item.title);
    locked->SetActive(item.state == ScrollCellState::Locked);
    done->SetActive(item.state == ScrollCellState::Done);
    logo->GetObject().SetActive(item.sprite.IsSet());
    logo->SetSprite(item.sprite);
    level->GetObject().SetActive(!item.sprite.IsSet());
    if (!item.sprite.IsSet()) level->Show(item.levelTemplate);
}

void SelectTeamScrollCell::UpdatePosition(float position, float bandWidth) {
    constexpr float kMiddleScale = 1.18f, kEndScale = 0.8f;
    const float distanceFromMiddle = Clamp01(std::abs(position - 0.5f) * 2);
    GetObject().GetRect()->SetPosition({(Clamp01(position) - 0.5f) * bandWidth, 0});
    GetObject().SetLocalScale({Vec2(Lerp(kMiddleScale, kEndScale, distanceFromMiddle)), 1});
    group->alpha = 1 - distanceFromMiddle * distanceFromMiddle * distanceFromMiddle;
}

void SelectTeamScrollCell::SetSelected(bool selected) { bg->SetStyleName(selected ? "cell chosen" : "cell"); }

}  // namespace Corvane::KeldarFootball
