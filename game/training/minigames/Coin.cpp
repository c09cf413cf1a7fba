#include "game/training/minigames/Coin.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Coin> kCoin;
constexpr float kMinHeight = 0.25f, kMaxHeight = 1.25f;

}  // namespace

void Coin::Describe(Type<Coin>& type) { type.Fields<&Coin::coinTr, &Coin::shadowTr, &Coin::block>(); }

void Coin::InitCoin() {
    Random& random = GetWorld().visualRandom;
    dirUp = random.Range(0, 2) == 0;
    speed = random.Range(1.0f, 1.25f);
    rotationSpeed = random.Range(0.5f, 1.25f);
    Rotate(random.Range(-180.0f, 180.0f));
    SetHeight(random.Range(kMinHeight, kMaxHeight));
}

void Coin::Rotate(float degrees) const {
    const Quat rotation = YawRotation(degrees) * coinTr->LocalRotation();
    coinTr->SetLocalRotation(rotation);
    shadowTr->SetLocalRotation(rotation);
}

/// Sets the coin's height, and adjusts the size of its shadow: the higher the coin, the smaller the shadow.
void Coin::SetHeight(float height) const {
    constexpr float kMaxWidth = 0.6f, kShrinkFactor = 0.35f, kDepth = 0.3f;
    const Vec3 position = coinTr->LocalPosition();
    coinTr->SetLocalPosition({position.x, height, position.z});
    shadowTr->SetLocalScale({kMaxWidth - kShrinkFactor * Clamp01(height - kMinHeight), 1, kDepth});
}

void Coin::Update() {
    if (block) return;
    Rotate(rotationSpeed);
    const float height = coinTr->LocalPosition().y + (dirUp ? speed : -speed) * DeltaTime();
    if (height > kMaxHeight) dirUp = false;
    if (height < kMinHeight) dirUp = true;
    SetHeight(std::clamp(height, kMinHeight, kMaxHeight));
}

Vec3 FindFreePosition(Random& random, Vec3 corner, Vec3 oppositeCorner, std::span<const Neighbour> neighbours) {
    constexpr int kMaxTries = 200;
    Vec3 best = corner;
    float bestClearance = std::numeric_limits<float>::lowest();
    for (int i = 0; i < kMaxTries && bestClearance < 0; ++i) {
        const float x = random.Range(corner.x, oppositeCorner.x), z = random.Range(corner.z, oppositeCorner.z);
        const Vec3 position(x, 0, z);
        float clearance = 0;
        for (const Neighbour& neighbour : neighbours) {
            clearance = std::min(clearance, glm::distance(position, Flat(neighbour.position)) - neighbour.minDistance);
        }
        if (clearance > bestClearance) best = position, bestClearance = clearance;
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
