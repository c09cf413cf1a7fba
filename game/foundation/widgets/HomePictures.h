#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shows the game's own footballers on the large buttons. A stage is set up with a camera for each image, by the
/// image's name; it is drawn once and taken away again. The pictures stay for the rest of the run, since the player
/// comes back here all the time.
class HomePictures : public Component {
public:
    static void Describe(Type<HomePictures>& type);
    void Update() override;

private:
    Routine Draw();
    void ShowAll();

    Asset<Template> stage;
    std::vector<Ref<Image>> images;
    float radius = 0;  ///< of their corners
    bool isDrawing = false;
    bool areNew = false;  ///< then they fade in
};

}  // namespace Corvane::KeldarFootball
