#pragma once

#include <functional>

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Fills images with renderings of footballers and trophies, for large buttons and result screens. Each image shows the
/// view of the camera with the same name in a "stage", a small scene that is rendered once and then removed. The
/// renderings are cached, because the player often returns to these screens. They are updated if their content or the
/// window size changes. If memory runs low, those that aren't shown are released.
class StagedPictures : public Component {
public:
    static void Describe(Type<StagedPictures>& type);
    void Update() override;
    /// Adds an image. `name` is the name of the stage camera that renders it.
    void AddImage(Image& image, std::string_view name);
    /// Sets up a stage for the next scene in advance, so that its images appear together with the scene. The routine
    /// ends when all footballers have been created. Worker threads then build their meshes.
    static Routine PrepareForNextScene(World& world, Asset<Template> stage);
    /// Renders the images even if they are hidden. Returns true once they are ready. Does nothing and returns true if
    /// there is no renderer or World::waitsForWorkers is set.
    bool PreRender();
    /// True if all images on visible screens are ready.
    static bool AreAllReady(World& world);
    /// Discards all cached renderings. Call this when the looks of the footballers may have changed.
    static void ClearCache(World& world);

    /// Identifies the content of the images, such as the team on them. If it changes, the images are rendered again.
    std::string variant;
    /// Called for each object on the stage. May be empty.
    std::function<void(Object& object)> prepareObject;

private:
    using Pictures = std::vector<std::shared_ptr<const Picture>>;  // one per image, in the same order
    bool IsVisible() const;
    const Pictures* FindRenderings() const;
    void ApplyRenderings(const Pictures& renderings);
    Routine Render();
    static Routine RemoveStage(Ref<Object> root);

    Asset<Template> stage;
    std::vector<Ref<Image>> images;
    float radius = 0;  ///< corner radius of the images
    bool isRendering = false;
    bool isPreRendering = false;  ///< rendering for PreRender, while another screen is shown
    bool shouldFadeIn = false;    ///< the images were visible before they were ready, so they fade in
};

}  // namespace Corvane::KeldarFootball
