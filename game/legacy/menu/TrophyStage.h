#pragma once

#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Renders the trophy models in rows. The models are placed out of view of all other cameras, and a separate camera
/// renders them to a texture.
class TrophyStage : public Component {
public:
    static void Describe(Type<TrophyStage>& type);

    static constexpr size_t kTrophiesPerRow = 4;

    void AddTrophy(const Asset<Template>& model) { trophies.push_back({model}); }
    /// Sets whether a trophy has been won. Trophies that have been won rotate, and all others are dark.
    void SetWon(size_t index, bool isWon);
    /// Scales a trophy during the entrance animation, from 0 to 1.
    void SetScale(size_t index, float size);
    /// Renders the trophies to an image. The rows share the height of the image, and the trophies of a row share its
    /// width. Each row stands on a board.
    void RenderTo(Image& image);
    void StopRendering() { camera->SetEnabled(false); }

    void OnCreate() override { StopRendering(); }
    void Update() override;

private:
    struct TrophyModel {
        Asset<Template> source;
        Ref<Object> model = {};
        bool isWon = false;
    };
    void LayOutTrophies(Vec2 view);

    Ref<Camera> camera;
    std::vector<TrophyModel> trophies;
    float yaw = 0;
};

}  // namespace Corvane::KeldarFootball
