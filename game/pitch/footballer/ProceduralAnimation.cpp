#include "game/pitch/footballer/ProceduralAnimation.h"

#include <nlohmann/json.hpp>

#include "engine/animation/StateTable.h"

namespace Corvane::KeldarFootball {

void ProceduralAnimation::Describe(Engine::Type<ProceduralAnimation>& type) {
    type.Fields<&ProceduralAnimation::stateName, &ProceduralAnimation::eventName, &ProceduralAnimation::param,
                &ProceduralAnimation::typeParam, &ProceduralAnimation::speed, &ProceduralAnimation::overrideEventTime,
                &ProceduralAnimation::maxDistance, &ProceduralAnimation::active, &ProceduralAnimation::allowPenalty,
                &ProceduralAnimation::jumpEventType, &ProceduralAnimation::colliderType, &ProceduralAnimation::eventPos,
                &ProceduralAnimation::maxPositionScale, &ProceduralAnimation::blockMovement,
                &ProceduralAnimation::kickinAfterFinish, &ProceduralAnimation::punchVector>();
}

void ProceduralAnimations::Describe(Engine::Type<ProceduralAnimations>& type) {
    type.Fields<&ProceduralAnimations::machine, &ProceduralAnimations::items>();
}

const ProceduralAnimation* ProceduralAnimations::FindByHash(NameHash state, int param) const {
    const auto found = std::ranges::find_if(items, [&](const ProceduralAnimation& item) {
        return item.StateHash() == state && (param == 0 || item.param == param);
    });
    return found == items.end() ? nullptr : &*found;
}

const ProceduralAnimation* ProceduralAnimations::FindByTypeParam(int typeParam) const {
    const auto found = std::ranges::find(items, typeParam, &ProceduralAnimation::typeParam);
    return found == items.end() ? nullptr : &*found;
}

namespace {

Curve Negated(const Curve& curve) {
    std::vector<CurveKey> keys = curve.Keys();
    for (CurveKey& key : keys) key = {key.time, -key.value, -key.slopeIn, -key.slopeOut};
    return Curve(std::move(keys));
}

float TimeOfEvent(const Clip& clip, std::string_view name) {
    const auto found = std::ranges::find_if(
        clip.events, [&](const ClipEvent& event) { return event.number == 0 && event.name == name; });
    return found == clip.events.end() ? 0 : found->time;
}

/// The time of the first event with this name in seconds, or the length of the clip if there is none.
float EarliestTimeOfEvent(const Clip& clip, std::string_view name) {
    float first = clip.length;
    for (const ClipEvent& event : clip.events) {
        if (event.name == name) first = std::min(first, event.time);
    }
    return first;
}

}  // namespace

void ProceduralAnimations::ExpandMirroredStates() {
    std::vector<ProceduralAnimation> all;
    for (ProceduralAnimation& item : items) {
        if (const size_t star = item.stateName.find('*'); star != std::string::npos) {
            ProceduralAnimation& left = all.emplace_back(item);
            left.stateName.replace(star, 1, "Left");
            left.typeParam = item.typeParam - 1;
            left.jumpEventType = ProceduralEventType::Left;
            left.eventPos.x = -left.eventPos.x;
            if (left.punchVector) left.punchVector->x = -left.punchVector->x;
            item.stateName.replace(star, 1, "Right");
            item.jumpEventType = ProceduralEventType::Right;
        }
        all.push_back(std::move(item));
    }
    items = std::move(all);
}

void ProceduralAnimations::Bake(const StateTable& table) {
    for (ProceduralAnimation& item : items) {
        const int index = table.FindState(item.StateHash());
        if (index < 0) continue;
        const StateTable::State& state = table.States()[size_t(index)];
        const Clip& clip = *state.mainClip.clip;
        item.stateHash = state.name;
        item.baseLengthSeconds = clip.length;
        item.eventTime = TimeOfEvent(clip, item.eventName);
        item.earliestEventTime = EarliestTimeOfEvent(clip, item.eventName);
        item.xCurve = state.info->isMirrored ? Negated(clip.rootRight) : clip.rootRight;
        item.yCurve = clip.rootUp;
        item.zCurve = clip.rootForward;
        item.standingStartDistanceScale = clip.forwardScaleCurve.IsEmpty() ? 1 : clip.forwardScaleCurve.Evaluate(0);
    }
}

namespace {

/// Caches all sets by address.
struct ProceduralSets {
    explicit ProceduralSets(World&) {}
    std::map<std::string, ProceduralAnimationSet, std::less<>> sets;
};

ProceduralAnimationSet ReadSet(const std::string& address, JsonReadContext& context) {
    World& world = World::Get();
    const auto document = world.loadDocument ? world.loadDocument(address) : nullptr;
    if (!document) return context.ReportError("there is no \"" + address + "\""), nullptr;

    JsonReadContext documentContext(address);
    const auto set = std::make_shared<ProceduralAnimations>();
    Codec<ProceduralAnimations>::Read(*document, *set, documentContext);
    set->ExpandMirroredStates();
    if (const auto table = world.GetService<StateTableCache>().Find(set->machine, documentContext)) {
        for (const ProceduralAnimation& item : set->items) {
            if (table->FindState(item.StateHash()) < 0)
                documentContext.ReportError("no state is called \"" + item.stateName + "\"");
        }
        set->Bake(*table);
    }
    std::ranges::move(documentContext.errors, std::back_inserter(context.errors));
    return set;
}

}  // namespace

}  // namespace Corvane::KeldarFootball

namespace Corvane::Engine {

void Codec<KeldarFootball::ProceduralAnimationSet>::Read(const Json& json,
                                                         KeldarFootball::ProceduralAnimationSet& value,
                                                         JsonReadContext& context) {
    std::string address;
    Codec<std::string>::Read(json, address, context);
    if (address.empty()) return void(value = nullptr);
    auto& sets = World::Get().GetService<KeldarFootball::ProceduralSets>().sets;
    if (!sets.contains(address)) sets[address] = KeldarFootball::ReadSet(address, context);
    value = sets[address];
}

}  // namespace Corvane::Engine
