#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/menu/pieces/CareerModeInfoWindow.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

/// The flag and name of one of the two teams in a match.
struct CupInfoSide {
    static void Describe(Type<CupInfoSide>& type);
    Ref<Image> flag;
    Ref<Text> name;
    /// Shows a team's flag and name. If the team isn't known yet, `team` is nullptr and `unknownFlag` is shown.
    void Show(const TeamDefinition* team, const Asset<Picture>& unknownFlag) const;
};

/// The panel next to a cup's map, which describes the selected node.
class CupInfo : public CareerModeInfoWindow {
public:
    static void Describe(Type<CupInfo>& type);
    void Setup(const CupDefinition& node, const CupProgress& progress);

private:
    Ref<Object> level, teamMode, match, reward;
    Ref<Image> teamLogo, trophy;
    Ref<Text> task;  ///< what the player has to achieve in a match
    CupInfoSide home, away;
    Asset<Picture> emptyTeamIcon;
};

}  // namespace Corvane::KeldarFootball
