#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/texts/NameRule.h"
#include "game/menu/pieces/InputFieldCustom.h"

namespace Corvane::KeldarFootball {

/// Two text fields for the name and abbreviation of the player's club. It doesn't save them.
class RealCareerTeamManagementTeam : public Component {
public:
    static void Describe(Type<RealCareerTeamManagementTeam>& type);

    /// The names that the player has entered. An empty one stands for the default name.
    struct Names {
        std::string name, abbreviation;
        bool operator==(const Names&) const = default;
    };
    void Setup(const TeamDefinition& shown, const Names& known);
    const Names& Own() const { return own; }
    bool IsDefault() const { return own == Names(); }
    void RestoreDefault() { Setup(*club, {}); }
    Event<> edited;  ///< raised when a name has changed

    void SetInteractable(bool teamName, bool abbreviation);

    void OnCreate() override;

private:
    void TeamNameCheck(const std::string& typed);
    void AbbreviationCheck(const std::string& typed);
    void Take(std::string& name, const std::string& shipped, const NameRule& rule, const std::string& typed);
    void ShowNames();

    Ref<InputFieldCustom> teamNameField, abbreviationField;
    const TeamDefinition* club = nullptr;
    Names own;
};

}  // namespace Corvane::KeldarFootball
