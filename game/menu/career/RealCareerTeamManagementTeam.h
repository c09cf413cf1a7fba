#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/texts/NameRule.h"
#include "game/menu/pieces/InputFieldCustom.h"

namespace Corvane::KeldarFootball {

/// The text fields for the name and abbreviation of the player's club. Raises `NameEdited` after each change, so that
/// the editor can save it.
class RealCareerTeamManagementTeam : public Component {
public:
    static void Describe(Type<RealCareerTeamManagementTeam>& type);

    /// The names that the player has entered. An empty string stands for the default name.
    struct Names {
        std::string name, abbreviation;
        bool operator==(const Names&) const = default;
    };
    void Setup(const TeamDefinition& newClub, const Names& savedNames);
    const Names& CustomNames() const { return customNames; }
    bool IsDefault() const { return customNames == Names(); }
    void RestoreDefault() { Setup(*club, {}); }
    Event<> NameEdited;  ///< raised when a name has changed

    void SetInteractable(bool isNameEditable, bool isAbbreviationEditable);

    void OnCreate() override;

private:
    void TeamNameCheck(const std::string& typedName);
    void AbbreviationCheck(const std::string& typedAbbreviation);
    void ApplyName(std::string& customName, const std::string& defaultName, const NameRule& rule,
                   const std::string& typedName);
    void ShowNames();

    Ref<InputFieldCustom> teamNameField, abbreviationField;
    const TeamDefinition* club = nullptr;
    Names customNames;
};

}  // namespace Corvane::KeldarFootball
