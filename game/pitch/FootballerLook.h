#pragma once

#include "engine/draw/Figure.h"
#include "game/foundation/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Gives the skinned model beside it a footballer's body in the colours of his kit.
class FootballerLook : public Component {
public:
    static void Describe(Type<FootballerLook>& type);

    FigureShape shape;
    FigureColors colors;

    void OnStart() override { Show(); }
    /// After a change.
    void Show();
};

}  // namespace Corvane::KeldarFootball
