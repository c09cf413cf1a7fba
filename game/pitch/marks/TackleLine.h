#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Line;
}

namespace Corvane::KeldarFootball {

/// A line on the grass between a footballer and the opponent he is about to tackle. Also shows where a set piece is
/// aimed.
class TackleLine : public Component {
public:
    static void Describe(Type<TackleLine>& type);
    void Setup(const Object& from, const Object& to);
    void Setup(const Object& from, Vec3 to);
    void Show(bool visible);
    /// Sets the line's colour to match the pitch lines, which aren't white on snow. Does nothing if `hasOwnColor` is
    /// true.
    void SetColor(Color color);

    void OnCreate() override;
    void LateUpdate() override;

private:
    void UpdateLine();
    Ref<Line> line;
    Ref<const Object> start, end;
    Vec3 endPosition{0};  // only used if `end` is nullptr
    float defaultY = 0.03f;
    bool hasOwnColor = false;
};

}  // namespace Corvane::KeldarFootball
