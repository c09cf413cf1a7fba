#pragma once

#include "engine/draw/GpuStore.h"
#include "engine/draw/Models.h"
#include "engine/draw/Shader.h"
#include "engine/draw/View.h"

namespace Corvane::Engine {

/// The sun, its shadows, the sky and the air, as the shaders of one picture need them.
class Sunlight {
public:
    explicit Sunlight(World& world);
    ~Sunlight();

    /// Looks down from the sun at what lies before a camera. None when there are no shadows to draw.
    const View* Aim(const Camera& camera);
    /// Lets what is drawn next cast shadows; changes the target of drawing.
    void BeginShadows();
    static void EndShadows();
    /// Tells all shaders about the light and the air.
    void Send(const View& view);
    void DrawSky(const Camera& camera, GpuStore& store) const;

private:
    const Atmosphere* daylight = nullptr;
    Shader sky;
    ShaderBlock block;
    std::shared_ptr<const Picture> clouds;
    unsigned shadowMap = 0, shadowTarget = 0;
    Mat4 shadowMatrix{1};
    View sunView;
    bool hasShadows = false;
};

}  // namespace Corvane::Engine
