#pragma once

#include "engine/draw/Models.h"
#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;
struct FaceDefinition;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// Everything that determines how a footballer or an official looks.
struct Outfit {
    const TeamDefinition* team = nullptr;
    const TeamPlayerDefinition* player = nullptr;  ///< nullptr for an anonymous footballer without a number
    const TeamJersey* jersey = nullptr;
    const FaceDefinition* face = nullptr;  ///< replaces the footballer's own face
    TeamSide side = TeamSide::Home;        ///< selects the default face if there is no other
    bool isCaptain = false;
    bool hasShirtNumber = true;  ///< if false, the number has to be added later
};

/// Loads all data for the animation and looks of footballers, spread over several frames, because otherwise the first
/// footballer would load everything in a single frame.
Routine PreloadFootballerData(World& world);

/// Builds a footballer's body, with his own face and his team's kit.
void DressFootballer(SoccerPlayer& footballer, const Outfit& outfit);

/// Adds the number, and the name if enabled, to the shirt of a footballer who was dressed without them. Finishes once
/// they are visible.
Routine AddShirtNumber(SoccerPlayer& footballer);

/// All materials of an outfit, including skin and hair. Load their textures before dressing a footballer, because
/// otherwise he first appears in plain colours.
std::vector<Material> OutfitMaterials(const Outfit& outfit);

/// Dresses a model in a menu or gallery. Unused parts are only hidden, so that the model can be dressed again. Returns
/// the part for the closed eyes, or nullptr.
PlayerKitElement* DressModel(Object& model, const Outfit& outfit, bool isGoalkeeper);

/// Dresses an official with a random face and the given kit.
void DressOfficial(Object& model, int kit);

/// Dresses a menu model, or a footballer without a team, as a player from the team database.
class FootballerLook : public Component {
public:
    static void Describe(Type<FootballerLook>& type);
    int team = 4;
    int squadSlot = 10;  ///< slot in the squad; 1 is the goalkeeper

    void OnStart() override;
};

}  // namespace Corvane::KeldarFootball
