#pragma once

#include <span>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A coin that spins and bobs up and down until it is taken. The level decides what taking the coin does.
class Coin : public Component {
public:
    static void Describe(Type<Coin>& type);

    /// Randomizes the coin's height, rotation and speed. Call after placing the coin.
    void InitCoin();
    /// Returns whether the coin is blocked, which means that it doesn't move and can't be taken.
    bool BlockCoin() const { return block; }
    void SetBlockCoin(bool blocked) { block = blocked; }
    /// Rotates the coin and its shadow, but not its zone.
    void Rotate(float degrees) const;

    void Update() override;

private:
    void SetHeight(float height) const;

    Ref<Object> coinTr, shadowTr;
    bool block = true, dirUp = false;
    float speed = 2;             // units per second
    float rotationSpeed = 1.5f;  // degrees per frame
};

/// A position, and the minimum distance that new positions must keep from it.
struct Neighbour {
    Vec3 position{0};
    float minDistance = 10;
};
/// Returns a random position between two corners that is far enough from all neighbours. After 200 tries, returns the
/// best one so far.
Vec3 FindFreePosition(Random& random, Vec3 corner, Vec3 oppositeCorner, std::span<const Neighbour> neighbours);

}  // namespace Corvane::KeldarFootball
