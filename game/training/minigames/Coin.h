#pragma once

#include <span>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A coin that spins and bobs up and down. The level's script decides what happens when it is taken.
class Coin : public Component {
public:
    static void Describe(Type<Coin>& type);

    /// Randomizes the coin's height, rotation and speed. Call after placing the coin.
    void InitCoin();
    /// Whether the coin is frozen and can't be taken.
    bool BlockCoin() const { return block; }
    void SetBlockCoin(bool blocked) { block = blocked; }
    /// Rotates the coin and its shadow, but not its trigger zone.
    void Rotate(float degrees) const;

    void Update() override;

private:
    void SetHeight(float height) const;

    Ref<Object> coinTr, shadowTr;
    bool block = true, dirUp = false;
    float speed = 2;             // units per second
    float rotationSpeed = 1.5f;  // degrees per frame
};

/// An occupied position. New positions must be at least `minDistance` away from it.
struct Neighbour {
    Vec3 position{0};
    float minDistance = 10;
};
/// A random position in the rectangle between two corners that is far enough from all neighbours. If none is found
/// after 200 tries, the best candidate is returned.
Vec3 FindFreePosition(Random& random, Vec3 corner, Vec3 oppositeCorner, std::span<const Neighbour> neighbours);

}  // namespace Corvane::KeldarFootball
