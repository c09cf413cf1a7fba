#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class FieldObjectType { Unknown, FieldPlayer, Goalkeeper, Ball };

/// An object that moves on the pitch: the ball or a footballer.
class FieldObject : public Component {
public:
    static void Describe(Engine::Type<FieldObject>& type);

    FieldObjectType Type() const { return type; }
    Vec3 Position() const { return GetObject().Position(); }
    void SetPosition(Vec3 position) { GetObject().SetPosition(position); }
    /// The position that the match camera follows.
    virtual Vec3 CameraAnchorPosition() const { return Position(); }
    /// Moves the object to a position on the ground.
    virtual void PlaceOnGround(Vec3 position) { SetPosition(position); }
    virtual float Speed() const { return 0; }

protected:
    FieldObjectType type = FieldObjectType::Unknown;
};

}  // namespace Corvane::KeldarFootball
