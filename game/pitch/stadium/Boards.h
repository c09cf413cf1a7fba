#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Mesh;
class Model;
}  // namespace Corvane::Engine

namespace Corvane::KeldarFootball {

/// Creates the advertising boards. They share a texture in which all advertisements are stacked vertically.
namespace Boards {
constexpr Vec2 kSize{17.9f, 2.1f};
Asset<Picture> AdvertisementTexture(std::span<const std::string> sponsors);
/// A texture with only the background colours of the advertisements, shown until the real texture is ready. `sponsors`
/// is the number of advertisements.
std::shared_ptr<const Picture> PlaceholderTexture(size_t sponsors);
/// Adds a board at `center` that faces `yaw`. It initially shows advertisement `first` out of `count`.
void AddBoard(Mesh& mesh, Vec3 center, float yaw, size_t first, size_t count);
}  // namespace Boards

/// Scrolls through the advertisements on a set of boards. Each one stays for a few seconds before the next one slides
/// in. The direction reverses at both ends.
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
