#pragma once

#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Renders rows of trophy models to a texture. The models are placed where only this component's camera sees them.
class TrophyStage : public Component {
public:
    static void Describe(Type<TrophyStage>& type);

    static constexpr size_t kTrophiesPerRow = 4;

    void AddTrophy(const Asset<Template>& modelTemplate) { trophies.push_back({modelTemplate}); }
    /// Sets whether a trophy has been won. Won trophies rotate; the others are shown as dark silhouettes.
    void SetTrophyWon(size_t index, bool isWon);
    /// Sets the scale of a trophy, from 0 to 1, during the entrance animation.
    void SetTrophyScale(size_t index, float scale);
    /// Renders the trophies to `image`, in rows that each stand on a board.
    void RenderTo(Image& image);
    void StopRendering() { camera->SetEnabled(false); }

    void OnCreate() override { StopRendering(); }
    void Update() override;

private:
    struct TrophyModel {
        Asset<Template> modelTemplate;
        Ref<Object> model = {};
        bool isWon = false;
    };
    void LayOutTrophies(Vec2 viewSize);

    Ref<Camera> camera;
    std::vector<TrophyModel> trophies;
    float yaw = 0;
};

}  // namespace Corvane::KeldarFootball
