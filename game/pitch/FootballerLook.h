#pragma once

#include "engine/draw/Figure.h"
#include "game/foundation/GameTypes.h"

namespace Corvane::KeldarFootball {

struct TeamJersey;
struct TeamPlayerDefinition;

/// Gives the skinned model beside it a footballer's body in the colours of his kit.
class FootballerLook : public Component {
public:
    static void Describe(Type<FootballerLook>& type);

    FigureShape shape;
    FigureColors colors;
    Asset<Picture> shirt, skin, hair;  ///< over the colours, where they are set

    /// In a team's kit, with his number and his face.
    void Dress(const TeamJersey& jersey, const TeamPlayerDefinition& player);

    void OnStart() override { Show(); }
    /// After a change.
    void Show();
};

}  // namespace Corvane::KeldarFootball
