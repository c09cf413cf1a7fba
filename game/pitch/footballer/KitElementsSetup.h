#pragma once

#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

/// What happens to parts that aren't chosen.
enum class KitElementClearPolicy { None, HideOnly, HideAndRemoveComponent, RemoveAll };
/// What happens to the PlayerKitElement components of chosen parts.
enum class KitElementComponentClearPolicy { Keep, Remove };

/// Ids of the requested parts; 0 for a random one.
struct KitElementIds {
    int head = 0, hair = 0, beard = 0;
};

/// Chooses the parts of a footballer's model, one of each type. The same seeds always give the same parts.
class KitElementsSetup {
public:
    /// The chosen hair and beard, which determine colours. nullptr if the footballer has none.
    struct Selection {
        const KitElement *hair = nullptr, *beard = nullptr;
    };

    KitElementsSetup(const SoccerPlayerBuilderSettings& settings, std::vector<PlayerKitElement*> allElements, bool isGk,
                     bool isCpt, KitElementClearPolicy clearPolicy, KitElementComponentClearPolicy componentClearPolicy)
        : settings(settings),
          allElements(std::move(allElements)),
          isGk(isGk),
          isCpt(isCpt),
          clearPolicy(clearPolicy),
          componentClearPolicy(componentClearPolicy) {}

    /// `team` is the seed for choices that a whole team shares, `player` for individual ones. 0 uses the world's random
    /// state.
    void SetupSeeds(int team, int player) {
        teamSeed = team;
        playerSeed = player;
    }

    /// Chooses the parts of a footballer. Outside matches, this includes closed eyes, so that he can blink. If there is
    /// no suitable head, no parts are kept.
    Selection Setup(const KitElementIds& requested, bool isMatch) { return SelectElements(requested, !isMatch, true); }
    /// Chooses the parts for a portrait: without closed eyes, and with a beard only if requested.
    Selection ForceSetup(const KitElementIds& requested) { return SelectElements(requested, false, false); }

    /// Combines the chosen parts into one outlined model with a low-detail version. Returns false if there are none.
    bool CreateCombinedMeshes(SkinnedModel& target, bool addLODs, bool removeAfter);
    /// Alternative to CreateCombinedMeshes: gives each chosen part its own low-detail mesh.
    void AddLODs();

    // The parts chosen so far, in high and low detail.
    const std::vector<SkinnedModel*>& HighPolyModels() const { return hiPoly; }
    const std::vector<SkinnedModel*>& LowPolyModels() const { return lowPoly; }

private:
    Selection SelectElements(const KitElementIds& requested, bool keepEyes, bool allowRandomBeard);

    // Collects the candidates of one type.
    void FillElements(KitElementType type, int headGroup, bool mainCondition = true);
    /// Like FillElements, but only with parts that are compatible with `other`, which may be nullptr.
    void FillCompatibleElements(const KitElement* other, KitElementType type, int headGroup);
    bool MeetsRequirements(const KitElement& element) const;
    PlayerKitElement* GetRandomKitElement() const;
    PlayerKitElement* GetKitElementById(int id) const;
    PlayerKitElement* GetRequestedOrRandom(int id) const {
        return id > 0 ? GetKitElementById(id) : GetRandomKitElement();
    }
    /// Uses `part`, discards the other candidates, and returns the definition of `part`. Returns nullptr if `part` is
    /// nullptr.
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
