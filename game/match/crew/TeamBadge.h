#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball::UI {

/// A team's badge and its name in capitals, on a background that adapts to their width. Content files refer to it as
/// "UI.Team", because "Team" is the component of a team on the pitch.
class Team : public Component {
public:
    static void Describe(Type<Team>& type);

    /// Displays the team's badge and name. If the player has renamed the club, the new name is displayed.
    void SetTeam(const TeamDefinition& team);
    /// Ignores an empty name.
    void SetName(std::string_view name);
    void SetLogo(const Asset<Picture>& sprite);
    void SetLogo2(const Asset<Picture>& sprite);
    void SetBgSize(float width);
    float CalculateWidth() const;

private:
    Ref<Image> logo, logo2;
    Ref<Text> teamName;
    Ref<Object> bgRect;
};

}  // namespace Corvane::KeldarFootball::UI
