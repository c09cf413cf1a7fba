#pragma once

#include "engine/draw/Models.h"
#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;
struct FaceDefinition;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// The appearance of a footballer or match official.
struct Outfit {
    const TeamDefinition* team = nullptr;
    const TeamPlayerDefinition* player = nullptr;  ///< nullptr for an anonymous footballer without a number
    const TeamJersey* jersey = nullptr;
    const FaceDefinition* face = nullptr;  ///< replaces the footballer's own face
    TeamSide side = TeamSide::Home;        ///< selects the default face if there is no other
    bool isCaptain = false;
    bool hasShirtNumber = true;  ///< if false, the number has to be added later
};

/// Preloads the data of footballers over several frames, to avoid one long frame when the first footballer is created.
Routine PreloadFootballerData(World& world);

/// Builds a footballer's body and dresses him in an outfit.
void DressFootballer(SoccerPlayer& footballer, const Outfit& outfit);

/// Adds the footballer's number to a shirt without one, and also his name if names are enabled. Finishes once the new
/// shirt has loaded.
Routine AddShirtNumber(SoccerPlayer& footballer);

/// All materials of an outfit, including skin and hair. Load their textures before you call DressFootballer, because
/// the footballer would otherwise appear in plain colours at first.
std::vector<Material> OutfitMaterials(const Outfit& outfit);

/// Dresses a model in a menu or gallery. Can be called again to change the outfit. Returns the closed eyes used for
/// blinking, or nullptr if there are none.
PlayerKitElement* DressModel(Object& model, const Outfit& outfit, bool isGoalkeeper);

/// Dresses a match official in the kit with this id. His face is random.
void DressOfficial(Object& model, int kit);

/// Makes a menu model, or a footballer without a team, look like a footballer from the team database.
class FootballerLook : public Component {
public:
    static void Describe(Type<FootballerLook>& type);
    int team = 4;
    int squadSlot = 10;  ///< slot in the squad; 1 is the goalkeeper

    void OnStart() override;
};

}  // namespace Corvane::KeldarFootball
