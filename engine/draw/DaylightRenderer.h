#pragma once

#include "engine/draw/GpuResources.h"
#include "engine/draw/Models.h"
#include "engine/draw/RenderView.h"
#include "engine/draw/Shader.h"

namespace Corvane::Engine {

/// Provides sunlight, shadows, sky and fog to the shaders, for one camera at a time.
class DaylightRenderer {
public:
    explicit DaylightRenderer(World& world);
    ~DaylightRenderer();

    /// Prepares shadows for a camera. Returns the sun's view of the area in front of it, or nullptr if there are no
    /// shadows.
    const RenderView* SetUpShadowView(const Camera& camera);
    /// Binds the shadow map as the render target. Everything that is drawn until EndShadowPass() casts shadows.
    void BeginShadowPass();
    static void EndShadowPass();
    void UploadUniforms(const RenderView& view);
    void DrawSky(const Camera& camera, GpuResources& gpuResources) const;

private:
    const Atmosphere* atmosphere = nullptr;
    Shader skyShader;
    UniformBlock lightBlock;
    std::shared_ptr<const Picture> cloudTexture;
    unsigned shadowMap = 0, shadowFramebuffer = 0;
    Mat4 shadowMatrix{1};
    RenderView shadowView;
    bool hasShadows = false;
};

}  // namespace Corvane::Engine
