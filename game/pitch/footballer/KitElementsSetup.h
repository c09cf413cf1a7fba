#pragma once

#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

/// What happens to parts that aren't chosen.
enum class KitElementClearPolicy { None, HideOnly, HideAndRemoveComponent, RemoveAll };
/// Whether chosen parts keep their PlayerKitElement component.
enum class KitElementComponentClearPolicy { Keep, Remove };

/// Ids of the requested head, hair and beard. 0 selects a random one.
struct KitElementIds {
    int head = 0, hair = 0, beard = 0;
};

/// Chooses the parts of a footballer's model, such as head, hair and gloves. The same seeds always give the same parts.
class KitElementsSetup {
public:
    /// The chosen hair and beard. Each is nullptr if the footballer has none.
    struct Selection {
        const KitElement *hair = nullptr, *beard = nullptr;
    };

    KitElementsSetup(const SoccerPlayerBuilderSettings& settings, std::vector<PlayerKitElement*> allElements,
                     bool isGoalkeeper, bool isCaptain, KitElementClearPolicy clearPolicy,
                     KitElementComponentClearPolicy componentClearPolicy)
        : settings(settings),
          allElements(std::move(allElements)),
          isGk(isGoalkeeper),
          isCpt(isCaptain),
          clearPolicy(clearPolicy),
          componentClearPolicy(componentClearPolicy) {}

    /// Sets the random seeds for the parts that the whole team shares, and for the footballer's own parts. If a seed is
    /// 0, the world's random generator is used.
    void SetupSeeds(int newTeamSeed, int newPlayerSeed) {
        teamSeed = newTeamSeed;
        playerSeed = newPlayerSeed;
    }

    /// Chooses the parts of a footballer. Outside matches, these include closed eyes for blinking.
    Selection Setup(const KitElementIds& requestedIds, bool isMatch) {
        return SelectElements(requestedIds, !isMatch, true);
    }
    /// Chooses the parts for a portrait. Omits closed eyes, and only adds a beard if one is requested.
    Selection ForceSetup(const KitElementIds& requestedIds) { return SelectElements(requestedIds, false, false); }

    /// Combines the meshes of the chosen parts into `target`, including low-detail ones if `addLODs` is true. If
    /// `removeSourceModels` is true, also destroys the separate parts. Returns false if no parts have been chosen.
    bool CreateCombinedMeshes(SkinnedModel& target, bool addLODs, bool removeSourceModels);
    /// Gives each chosen part its own low-detail mesh. Use this if the parts aren't combined by CreateCombinedMeshes.
    void AddLODs();

    // The high-detail and low-detail models of the parts chosen so far.
    const std::vector<SkinnedModel*>& HighPolyModels() const { return hiPoly; }
    const std::vector<SkinnedModel*>& LowPolyModels() const { return lowPoly; }

private:
    Selection SelectElements(const KitElementIds& requestedIds, bool includeClosedEyes, bool allowRandomBeard);

    // Collects the candidates of one type.
    void FillElements(KitElementType type, int headGroup, bool isTypeAllowed = true);
    /// Collects the candidates of one type that are compatible with `other`, which may be nullptr.
    void FillCompatibleElements(const KitElement* other, KitElementType type, int headGroup);
    bool MeetsRequirements(const KitElement& element) const;
    PlayerKitElement* GetRandomKitElement() const;
    PlayerKitElement* GetKitElementById(int id) const;
    PlayerKitElement* GetRequestedOrRandom(int id) const {
        return id > 0 ? GetKitElementById(id) : GetRandomKitElement();
    }
    /// Adds `part` to the footballer's model and discards the other candidates. Returns the definition of `part`, or
    /// nullptr if `part` is nullptr.
    const KitElement* GetKitElementDef(const PlayerKitElement* part);
    void ClearElements();
    void ClearAllUnusedObjects();
    void DiscardElement(PlayerKitElement& part) const;
    void UseElement(PlayerKitElement& part, std::vector<SkinnedModel*>& models);

    std::vector<PlayerKitElement*> elements, elementsLowPoly;
    std::vector<SkinnedModel*> hiPoly, lowPoly;
    const SoccerPlayerBuilderSettings& settings;
    std::vector<PlayerKitElement*> allElements;
    FigureShape figureShape;
    bool isGk, isCpt;
    int teamSeed = 0, playerSeed = 0;
    KitElementClearPolicy clearPolicy;
    KitElementComponentClearPolicy componentClearPolicy;
};

}  // namespace Corvane::KeldarFootball
