#pragma once

#include <span>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// On the zone of a coin: it spins and bobs over its shadow until somebody takes it. Whoever places one says what
/// taking it means.
class Coin : public Component {
public:
    static void Describe(Type<Coin>& type);

    /// It has just been put down: draws its movement anew.
    void InitCoin();
    /// It stands still, and nobody can take it.
    bool BlockCoin() const { return block; }
    void SetBlockCoin(bool blocked) { block = blocked; }
    /// By so many degrees. Its zone lies still.
    void Spin(float degrees) const;

    void Update() override;

private:
    void ShowHeight(float height) const;

    Ref<Object> coinTr, shadowTr;
    bool block = true, dirUp = false;
    float speed = 2;             // units a second
    float rotationSpeed = 1.5f;  // degrees a frame
};

/// How near a new place may be to something.
struct Neighbour {
    Vec3 at{0};
    float distance = 10;
};
/// Draws a place on the grass between two corners until it is free. If none seems to be, the best one.
Vec3 DrawFreePlace(Random& random, Vec3 from, Vec3 to, std::span<const Neighbour> neighbours);

}  // namespace Corvane::KeldarFootball
