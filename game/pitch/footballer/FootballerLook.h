#pragma once

#include "engine/draw/Models.h"
#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;
struct FaceDefinition;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// Determines how a footballer or an official looks.
struct Outfit {
    const TeamDefinition* team = nullptr;
    const TeamPlayerDefinition* player = nullptr;  ///< nullptr: an anonymous footballer without a number
    const TeamJersey* jersey = nullptr;
    const FaceDefinition* face = nullptr;  ///< overrides his own face
    TeamSide side = TeamSide::Home;        ///< selects the default face, if he has no other
    bool isCaptain = false;
    bool isNumbered = true;  ///< if false, his shirt has no number until PrintNumber
};

/// Loads all data for the movement and looks of footballers over several frames. The first footballer would otherwise
/// load it at once.
Routine ReadFootballers(World& world);

/// Builds a footballer's body, with his own face and his team's kit.
void DressFootballer(SoccerPlayer& footballer, const Outfit& outfit);

/// Adds the number, and the name if enabled, to the shirt of a footballer who was dressed without. Finishes when it is
/// visible.
Routine PrintNumber(SoccerPlayer& footballer);

/// All materials of an outfit, including skin and hair. Load their textures before dressing a footballer, so that he
/// never appears in plain colours.
std::vector<Material> MaterialsOf(const Outfit& outfit);

/// Dresses a model in a menu or gallery. Unused parts are only hidden, so that it can be dressed again. Returns its
/// closed eyes, or nullptr.
PlayerKitElement* DressModel(Object& model, const Outfit& outfit, bool isGoalkeeper);

/// Dresses an official with a random face and a kit from the catalogue.
void DressOfficial(Object& model, int kit);

/// Dresses a footballer without a team, or a model in a menu, as a player from the catalogue.
class FootballerLook : public Component {
public:
    static void Describe(Type<FootballerLook>& type);
    int team = 4;
    int place = 10;  ///< in the squad; 1 is the goalkeeper

    void OnStart() override;
};

}  // namespace Corvane::KeldarFootball
