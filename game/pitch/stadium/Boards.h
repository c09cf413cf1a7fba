#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Mesh;
class Model;
}  // namespace Corvane::Engine

namespace Corvane::KeldarFootball {

/// Advertising boards. One texture contains all advertisements, stacked vertically.
namespace Boards {
constexpr Vec2 kSize{17.9f, 2.1f};
Asset<Picture> AdvertisementTexture(std::span<const std::string> sponsors);
/// The same texture without text. It is available immediately, and shown until the full texture is ready.
std::shared_ptr<const Picture> PlaceholderTexture(size_t sponsors);
/// Adds a board that faces `yaw` and shows advertisement number `first` out of `count`.
void AddBoard(Mesh& mesh, Vec3 center, float yaw, size_t first, size_t count);
}  // namespace Boards

/// Scrolls the advertisements on an object's boards. Each advertisement stays for a while, then the next one slides in.
/// The direction reverses after the first and the last advertisement.
class BannerScript : public Component {
public:
    static void Describe(Type<BannerScript>& type);
    float scrollSpeed = 1;  ///< advertisements per second while sliding
    float timeCycle = 5;    ///< seconds between slides
    int numberOfBanners = 2;

    void OnStart() override;
    void Update() override;

private:
    Ref<Model> model;
    int currentBanner = 0, scrollDirection = 1;
    float scrollProgress = 0, timer = 0;
};

}  // namespace Corvane::KeldarFootball
