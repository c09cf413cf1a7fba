#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Line;
}

namespace Corvane::KeldarFootball {

/// A line on the grass, from a footballer to the one he is about to tackle, or along the aim of a set piece.
class TackleLine : public Component {
public:
    static void Describe(Type<TackleLine>& type);
    void Setup(const Object& from, const Object& to);
    void Setup(const Object& from, Vec3 to);
    void Show(bool on);
    /// Sets the line's colour to that of the pitch lines, which aren't white on snow. Does nothing if the line has its
    /// own colour.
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
