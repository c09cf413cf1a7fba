#include "game/pitch/footballer/KitElementsSetup.h"

#include "game/foundation/basics/Core.h"
#include "game/pitch/footballer/KitElementMeshes.h"

namespace Corvane::KeldarFootball {

using enum KitElementType;

// ---- Choosing parts ----

KitElementsSetup::Selection KitElementsSetup::SelectElements(const KitElementIds& requestedIds, bool includeClosedEyes,
                                                             bool allowRandomBeard) {
    constexpr int kShavenPercent = 50;
    Selection chosen;
    Random& random = World::Get().random;
    for (PlayerKitElement* part : allElements) part->GetObject().SetActive(true);
    hiPoly.clear();
    lowPoly.clear();

    if (teamSeed > 0) random.Seed(uint64_t(teamSeed));
    FillElements(Head, 0);
    const KitElement* head = GetKitElementDef(GetRequestedOrRandom(requestedIds.head));
    if (!head) {
        for (PlayerKitElement* part : allElements) DiscardElement(*part);
        return chosen;
    }
    FillElements(Eyes, head->headGroup);
    if (includeClosedEyes) GetKitElementDef(GetRandomKitElement());
    ClearAllUnusedObjects();

    if (playerSeed > 0) random.Seed(uint64_t(playerSeed));
    FillElements(Hair, head->headGroup);
    chosen.hair = GetKitElementDef(GetRequestedOrRandom(requestedIds.hair));
    ClearAllUnusedObjects();
    FillElements(Beard, head->headGroup);
    const bool hasBeard = requestedIds.beard > 0 || (allowRandomBeard && random.Range(0, 100) >= kShavenPercent);
    if (hasBeard) chosen.beard = GetKitElementDef(GetRequestedOrRandom(requestedIds.beard));
    ClearAllUnusedObjects();

    FillElements(Body, head->headGroup);
    const KitElement* body = GetKitElementDef(GetRandomKitElement());
    FillCompatibleElements(body, CaptainArmband, head->headGroup);
    GetKitElementDef(GetRandomKitElement());
    FillElements(Gloves, head->headGroup, isGk);
    GetKitElementDef(GetRandomKitElement());
    ClearElements();
    return chosen;
}

// ---- Candidates ----

void KitElementsSetup::FillElements(KitElementType type, int headGroup, bool isTypeAllowed) {
    ClearElements();
    for (PlayerKitElement* part : allElements) {
        if (part->type != type) continue;
        if (!isTypeAllowed || (type == CaptainArmband && !isCpt) || !part->HasHeadGroup(headGroup)) {
            DiscardElement(*part);
        } else if (part->lowPoly) {
            elementsLowPoly.push_back(part);
        } else if (const KitElement* element = settings.GetElementById(part->elementId)) {
            if (MeetsRequirements(*element))
                elements.push_back(part);
            else
                DiscardElement(*part);
        }
    }
}

bool KitElementsSetup::MeetsRequirements(const KitElement& element) const {
    return element.gkReq != (isGk ? KitElementGkReqType::No : KitElementGkReqType::Yes) &&
           element.cptReq != (isCpt ? KitElementCptReqType::No : KitElementCptReqType::Yes);
}

namespace {

/// Whether an element may be combined with `other`. If `other` is nullptr, whether the element may be used on its own.
bool IsCompatible(const KitElement& element, const KitElement* other) {
    if (!element.prerequisites) return true;
    for (const KitElementPrerequisite& prerequisite : *element.prerequisites) {
        if (other && prerequisite.elementId == other->id)
            return prerequisite.type == KitElementPrerequisiteType::MatchIfExists;
        if (!other && prerequisite.type == KitElementPrerequisiteType::MatchIfNotExists) return true;
    }
    return false;
}

}  // namespace

void KitElementsSetup::FillCompatibleElements(const KitElement* other, KitElementType type, int headGroup) {
    FillElements(type, headGroup);
    std::erase_if(elements, [&](PlayerKitElement* part) {
        const bool isCompatible = IsCompatible(*settings.GetElementById(part->elementId), other);
        if (!isCompatible) DiscardElement(*part);
        return !isCompatible;
    });
}

PlayerKitElement* KitElementsSetup::GetRandomKitElement() const {
    if (elements.empty()) return nullptr;
    const int count = int(elements.size());
    return elements[size_t(count == 1 ? 0 : World::Get().random.Range(0, count))];
}

PlayerKitElement* KitElementsSetup::GetKitElementById(int id) const {
    const auto found = std::ranges::find(elements, id, &PlayerKitElement::elementId);
    return found == elements.end() ? nullptr : *found;
}

// ---- Using and discarding parts ----

const KitElement* KitElementsSetup::GetKitElementDef(const PlayerKitElement* part) {
    if (!part) {
        ClearAllUnusedObjects();
        return nullptr;
    }
    const KitElement& element = *settings.GetElementById(part->elementId);
    const KitElement* partner = nullptr;
    if (element.prerequisites && !element.prerequisites->empty()) {
        const KitElementPrerequisite& first = element.prerequisites->front();
        if (first.type == KitElementPrerequisiteType::MatchType) partner = settings.GetElementById(first.elementId);
    }
    if (element.type == Head) {
        figureShape = element.head;
        figureShape.hasGloves = isGk;
    }
    if (element.type == Hair) figureShape.hair = element.typeIndex;
    if (element.type == Beard) figureShape.beard = element.typeIndex;

    const auto useOrDiscard = [&](std::vector<PlayerKitElement*>& candidates, int id, int partnerId,
                                  std::vector<SkinnedModel*>& models) {
        for (PlayerKitElement* candidate : candidates) {
            if (candidate->elementId == id || (partner && candidate->elementId == partnerId))
                UseElement(*candidate, models);
            else
                DiscardElement(*candidate);
        }
    };
    useOrDiscard(elements, element.id, partner ? partner->id : 0, hiPoly);
    useOrDiscard(elementsLowPoly, element.lowPolyChildId, partner ? partner->lowPolyChildId : 0, lowPoly);
    ClearElements();
    return &element;
}

void KitElementsSetup::UseElement(PlayerKitElement& part, std::vector<SkinnedModel*>& models) {
    Object& object = part.GetObject();
    if (auto* model = object.Get<SkinnedModel>()) {
        ShowKitElement(*model, part.type, figureShape, part.lowPoly ? FigureDetail::Far : FigureDetail::Near);
        model->SetEnabled(!part.lowPoly);  // the low-detail model is never drawn; only its mesh is used
        models.push_back(model);
    }
    if (componentClearPolicy == KitElementComponentClearPolicy::Remove) object.Remove(part);
}

void KitElementsSetup::DiscardElement(PlayerKitElement& part) const {
    Object& object = part.GetObject();
    switch (clearPolicy) {
        case KitElementClearPolicy::None:
            return;
        case KitElementClearPolicy::HideOnly:
            return object.SetActive(false);
        case KitElementClearPolicy::HideAndRemoveComponent:
            object.SetActive(false);
            return object.Remove(part);
        case KitElementClearPolicy::RemoveAll:
            return object.Destroy();
    }
}

void KitElementsSetup::ClearElements() {
    elements.clear();
    elementsLowPoly.clear();
}

void KitElementsSetup::ClearAllUnusedObjects() {
    for (PlayerKitElement* part : elements) DiscardElement(*part);
    for (PlayerKitElement* part : elementsLowPoly) DiscardElement(*part);
    ClearElements();
}

// ---- Meshes ----

bool KitElementsSetup::CreateCombinedMeshes(SkinnedModel& target, bool addLODs, bool removeSourceModels) {
    constexpr float kOutlineByDistance = 0.0006f;  // about one pixel
    if (hiPoly.empty()) return false;
    target.outlineWidthPerDistance = kOutlineByDistance;
    target.outlineColor = Core::OutlineColorGame;
    ShowCombinedKitElements(target, hiPoly,
                            addLODs ? std::span<SkinnedModel* const>(lowPoly) : std::span<SkinnedModel* const>());
    if (!removeSourceModels) return true;
    for (auto* models : {&hiPoly, &lowPoly}) {
        for (const SkinnedModel* model : *models) model->GetObject().Destroy();
        models->clear();
    }
    return true;
}

void KitElementsSetup::AddLODs() {
    for (size_t i = 0; i < std::min(hiPoly.size(), lowPoly.size()); ++i) {
        ShowCombinedKitElements(*hiPoly[i], {&hiPoly[i], 1}, {&lowPoly[i], 1});
    }
}

}  // namespace Corvane::KeldarFootball
