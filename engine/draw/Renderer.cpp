#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>

#include <chrono>
#include <glm/ext/matrix_clip_space.hpp>

namespace Corvane::Engine {

/// A place to draw into that is not the screen: smooth edges need one to draw and one to read from.
struct Renderer::Target {
    const int width, height;
    GLuint drawn = 0, read = 0, color = 0, depth = 0, resolved = 0;

    Target(int width, int height) : width(width), height(height) {
        glGenFramebuffers(1, &drawn);
        glGenFramebuffers(1, &read);
        glGenRenderbuffers(1, &color);
        glGenRenderbuffers(1, &depth);
        glGenRenderbuffers(1, &resolved);
        constexpr int kSamples = 4;
        glBindFramebuffer(GL_FRAMEBUFFER, drawn);
        glBindRenderbuffer(GL_RENDERBUFFER, color);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
        glBindFramebuffer(GL_FRAMEBUFFER, read);
        glBindRenderbuffer(GL_RENDERBUFFER, resolved);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, resolved);
    }
    ~Target() {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glDeleteFramebuffers(1, &drawn);
        glDeleteFramebuffers(1, &read);
        glDeleteRenderbuffers(1, &color);
        glDeleteRenderbuffers(1, &depth);
        glDeleteRenderbuffers(1, &resolved);
    }
    /// Makes one colour of the samples of each pixel; `read` has them then.
    void Resolve() const { Copy(drawn, read); }
    void Show() const { Copy(read, 0); }
    void Copy(GLuint from, GLuint to) const {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_FRAMEBUFFER, to);
    }
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;
};

Renderer::Renderer(World& world) : world(world), models(world, store, statistics), paint(world, store, statistics) {}
Renderer::~Renderer() = default;

namespace {

std::vector<Camera*> CamerasInOrder(const World& world) {
    std::vector<Camera*> cameras;
    world.ForEach<Camera>([&](Camera& camera) {
        if (camera.IsActive()) cameras.push_back(&camera);
    });
    std::ranges::stable_sort(cameras, {}, &Camera::order);
    return cameras;
}

}  // namespace

void Renderer::DrawCamera(Camera& camera, const std::vector<CanvasPaint>& canvases, unsigned target, Area pixels,
                          bool drawsSky) {
    models.DrawShadows(camera);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    const auto [x, y, width, height] = std::array{int(pixels.min.x), int(pixels.min.y), int(pixels.size.x), int(pixels.size.y)};
    glViewport(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
    glScissor(x, y, width, height);
    const Color back = camera.background;
    glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
    glDepthMask(GL_TRUE);
    glClear(GLbitfield(camera.clearsColor ? GL_COLOR_BUFFER_BIT : 0) | GL_DEPTH_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);

    models.Draw(camera, drawsSky);
    const Mat4 seen = camera.Projection() * camera.View();
    for (const size_t place : world.Use<Canvases>().DrawOrder()) {
        const CanvasPaint& canvas = canvases[place];
        if (canvas.isInWorld || canvas.camera == &camera) paint.Draw(canvas, seen);
    }
}

unsigned Renderer::ScreenTarget(Vec2 size) {
    const int width = int(size.x), height = int(size.y);
    if (!smooth || smooth->width != width || smooth->height != height) smooth = std::make_unique<Target>(width, height);
    return smooth->drawn;
}

void Renderer::DrawFrame() {
    const auto begun = std::chrono::steady_clock::now();
    statistics = {};
    if (++frame % 600 == 0) store.Sweep();
    const Vec2 size = world.Use<Screen>().size;
    const auto& canvases = world.Use<Canvases>().Paint();

    const unsigned target = ScreenTarget(size);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, int(size.x), int(size.y));
    glClearColor(0.047f, 0.11f, 0.212f, 1);  // what shows where no camera looks
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    for (Camera* camera : CamerasInOrder(world)) {
        const Area pixels{camera->viewport.min * size, camera->viewport.size * size};
        DrawCamera(*camera, canvases, target, pixels, camera->clearsColor && !camera->isOrthographic);
    }
    const Mat4 screen = glm::orthoLH_NO(0.0f, size.x, 0.0f, size.y, -10000.0f, 10000.0f);
    for (const size_t place : world.Use<Canvases>().DrawOrder()) {
        const CanvasPaint& canvas = canvases[place];
        if (!canvas.camera && !canvas.isInWorld) paint.Draw(canvas, screen);
    }
    smooth->Resolve();
    smooth->Show();
    const std::chrono::duration<float, std::milli> spent = std::chrono::steady_clock::now() - begun;
    statistics.milliseconds = spent.count();
}

std::shared_ptr<Picture> Renderer::Read(int width, int height) {
    auto picture = std::make_shared<Picture>(width, height);
    std::vector<uint8_t> rows(picture->pixels.size());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    const size_t row = size_t(width) * 4;
    for (int y = 0; y < height; ++y) {  // the chip's rows run up
        std::copy_n(rows.data() + size_t(height - 1 - y) * row, row, picture->pixels.data() + size_t(y) * row);
    }
    return picture;
}

std::shared_ptr<Picture> Renderer::Capture() {
    if (!smooth) return nullptr;
    glBindFramebuffer(GL_FRAMEBUFFER, smooth->read);
    auto picture = Read(smooth->width, smooth->height);
    for (size_t i = 3; i < picture->pixels.size(); i += 4) picture->pixels[i] = 255;
    return picture;
}

std::shared_ptr<Picture> Renderer::Render(Camera& camera, int width, int height, Color background) {
    const Target target(width, height);
    // The camera sees this picture as its screen for the moment.
    Vec2& size = world.Use<Screen>().size;
    const Vec2 before = std::exchange(size, Vec2(width, height));
    const Color backBefore = std::exchange(camera.background, background);
    const auto& canvases = world.Use<Canvases>().Paint();
    DrawCamera(camera, canvases, target.drawn, {{0, 0}, {width, height}}, false);
    camera.background = backBefore;
    size = before;

    target.Resolve();
    return Read(width, height);
}

}  // namespace Corvane::Engine
