#include "game/training/minigames/Coin.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<Coin> kCoin;
constexpr float kLowest = 0.25f, kHighest = 1.25f;

}  // namespace

void Coin::Describe(Type<Coin>& type) { type.Fields<&Coin::coinTr, &Coin::shadowTr, &Coin::block>(); }

void Coin::InitCoin() {
    Random& random = GetWorld().visualRandom;
    dirUp = random.Range(0, 2) == 0;
    speed = random.Range(1.0f, 1.25f);
    rotationSpeed = random.Range(0.5f, 1.25f);
    Spin(random.Range(-180.0f, 180.0f));
    ShowHeight(random.Range(kLowest, kHighest));
}

void Coin::Spin(float degrees) const {
    const Quat turned = AroundY(degrees) * coinTr->LocalRotation();
    coinTr->SetLocalRotation(turned);
    shadowTr->SetLocalRotation(turned);
}

/// Sets the coin's height. Its shadow shrinks as it rises.
void Coin::ShowHeight(float height) const {
    constexpr float kWidest = 0.6f, kShrinks = 0.35f, kDepth = 0.3f;
    const Vec3 place = coinTr->LocalPosition();
    coinTr->SetLocalPosition({place.x, height, place.z});
    shadowTr->SetLocalScale({kWidest - kShrinks * Clamp01(height - kLowest), 1, kDepth});
}

void Coin::Update() {
    if (block) return;
    Spin(rotationSpeed);
    const float height = coinTr->LocalPosition().y + (dirUp ? speed : -speed) * Delta();
    if (height > kHighest) dirUp = false;
    if (height < kLowest) dirUp = true;
    ShowHeight(std::clamp(height, kLowest, kHighest));
}

Vec3 DrawFreePlace(Random& random, Vec3 from, Vec3 to, std::span<const Neighbour> neighbours) {
    constexpr int kDraws = 200;
    Vec3 best = from;
    float most = std::numeric_limits<float>::lowest();
    for (int i = 0; i < kDraws && most < 0; ++i) {
        const float x = random.Range(from.x, to.x), z = random.Range(from.z, to.z);
        const Vec3 place(x, 0, z);
        float room = 0;
        for (const Neighbour& each : neighbours) {
            room = std::min(room, glm::distance(place, Flat(each.at)) - each.distance);
        }
        if (room > most) best = place, most = room;
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
