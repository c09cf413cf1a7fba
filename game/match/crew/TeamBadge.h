#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball::UI {

/// A team's badge and its name in capitals, on a background as wide as they need. Content calls it "UI.Team", because
/// the pitch has a Team, too.
class Team : public Component {
public:
    static void Describe(Type<Team>& type);

    /// Sets badge and name. A club that the player has renamed shows its new name.
    void SetTeam(const TeamDefinition& team);
    /// An empty name is ignored.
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
