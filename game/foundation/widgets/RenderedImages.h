#pragma once

#include <functional>

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Displays rendered images of footballers and trophies. Each image is rendered by the camera of the same name in a
/// "stage", a small 3D scene that is removed afterwards. The images are cached, and rendered again if their content or
/// the window size changes.
class RenderedImages : public Component {
public:
    static void Describe(Type<RenderedImages>& type);
    void Update() override;
    /// Adds an image to render. `cameraName` is the name of the stage camera that renders it.
    void AddImage(Image& image, std::string_view cameraName);
    /// Prepares a stage for the next scene, so that its images are ready when the scene appears. The routine ends when
    /// all footballers have been created. Worker threads then build their meshes.
    static Routine PrepareStageForNextScene(World& world, Asset<Template> stage);
    /// Renders the images even if they are hidden, and returns whether they are ready. Always returns true if there is
    /// no renderer or World::framesWaitForWorkers is set.
    bool RequestPreRender();
    /// Whether all images on visible screens are ready.
    static bool AreVisibleImagesReady(World& world);
    /// Discards all cached renderings. Call when the appearance of the footballers may have changed.
    static void ClearCache(World& world);

    /// Identifies what the images show, such as a team. If it changes, the images are rendered again.
    std::string cacheKey;
    /// Called for each object on the stage, to customize it. May be empty.
    std::function<void(Object& object)> customizeStageObject;

private:
    using PictureList = std::vector<std::shared_ptr<const Picture>>;  // one per image, in the same order
    bool IsVisible() const;
    const PictureList* FindCachedPictures() const;
    void DisplayPictures(const PictureList& pictures);
    Routine RenderImages();
    static Routine DestroyStage(Ref<Object> stageRoot);

    Asset<Template> stage;
    std::vector<Ref<Image>> images;
    float cornerRadius = 0;  ///< corner radius of the images
    bool isRendering = false;
    bool isPreRendering = false;  ///< rendering for RequestPreRender, while another screen is shown
    bool shouldFadeIn = false;    ///< the images were visible before they were ready, so they fade in
};

}  // namespace Corvane::KeldarFootball
