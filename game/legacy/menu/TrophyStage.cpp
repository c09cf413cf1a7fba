#include "game/legacy/menu/TrophyStage.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TrophyStage> kTrophyStage;
}

void TrophyStage::Describe(Type<TrophyStage>& type) { type.Fields<&TrophyStage::camera>(); }

void TrophyStage::SetTrophyWon(size_t index, bool isWon) {
    TrophyModel& trophy = trophies[index];
    if (trophy.model && trophy.isWon == isWon) return;
    if (trophy.model) trophy.model->Destroy();
    trophy.model = GetWorld().Spawn(trophy.modelTemplate.Address(), &GetObject());
    trophy.isWon = isWon;
    if (isWon) return;
    constexpr Color kDark = Color::FromHex(0x0a1020);
    trophy.model->ForEach<Model>([&](Model& part) {
        part.tint = kDark;
        for (Material& material : part.materials) material.specularStrength = 0, material.glow = kDark;
    });
}

void TrophyStage::SetTrophyScale(size_t index, float scale) { trophies[index].model->SetLocalScale(Vec3(scale)); }

void TrophyStage::Update() {
    constexpr float kDegreesPerSecond = 40;
    yaw = std::fmod(yaw + kDegreesPerSecond * GetWorld().clock.RealDeltaTime(), 360.0f);
    for (TrophyModel& trophy : trophies) trophy.model->SetLocalRotation(YawRotation(trophy.isWon ? yaw : 0));
}

void TrophyStage::RenderTo(Image& image) {
    camera->SetEnabled(image.IsActive());
    if (!image.IsActive()) return;
    const Vec2 size = image.GetObject().GetLayoutRect()->Size();
    const Vec2 pixels = glm::max(glm::round(size * image.GetObject().GetInParents<Canvas>()->ScaleFactor()), Vec2(1));
    auto& texture = *camera->GetObject().Get<RenderTexture>();
    texture.width = int(pixels.x);
    texture.height = int(pixels.y);
    LayOutTrophies(size);
    image.SetSpriteOverride(texture.GetTexture());
}

void TrophyStage::LayOutTrophies(Vec2 viewSize) {
    constexpr float kBoardHeight = 70, kTopMargin = 40;                              // in layout units
    constexpr float kTrophyHeight = 2.1f, kTrophyWidth = 2.2f, kFootRadius = 0.52f;  // in units of the stage
    const size_t rows = (trophies.size() + kTrophiesPerRow - 1) / kTrophiesPerRow;
    const float rowHeight = viewSize.y / float(rows);
    const float unit = std::min((rowHeight - kBoardHeight - kTopMargin) / kTrophyHeight,
                                viewSize.x / float(kTrophiesPerRow) / kTrophyWidth);
    const Vec3 cameraPosition = camera->GetObject().LocalPosition();
    camera->fieldOfView = 2 * Degrees(std::atan(viewSize.y / unit / 2 / -cameraPosition.z));
    // Correct for perspective, so that the front edge of the trophy's base touches the board.
    const float perspectiveFactor = 1 + kFootRadius / cameraPosition.z;
    for (size_t i = 0; i < trophies.size(); ++i) {
        const size_t row = i / kTrophiesPerRow,
                     inRow = std::min(kTrophiesPerRow, trophies.size() - row * kTrophiesPerRow);
        const float share = (float(i % kTrophiesPerRow) + 0.5f) / float(inRow) - 0.5f;
        const float bottom = viewSize.y / 2 - float(row + 1) * rowHeight + kBoardHeight;
        trophies[i].model->SetLocalPosition(
            {share * viewSize.x / unit, cameraPosition.y + bottom / unit * perspectiveFactor, 0});
    }
}

}  // namespace Corvane::KeldarFootball
