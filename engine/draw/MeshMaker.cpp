#include "engine/draw/MeshMaker.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

/// Adds a finished mesh. The first one replaces all old meshes. Later ones are finer, so the previous mesh becomes a
/// lower level of detail.
void AddLevel(Model& model, Model::LevelOfDetail lod, bool isFirst) {
    if (isFirst) {
        model.lowerDetails.clear();
    } else {
        model.lowerDetails.insert(model.lowerDetails.begin(),
                                  {std::move(model.mesh), std::move(model.parts), model.minPixelSize});
    }
    model.mesh = std::move(lod.mesh);
    model.parts = std::move(lod.parts);
    model.minPixelSize = lod.pixel;
}

}  // namespace

void MeshMaker::Plan(Model& model, std::vector<Make> lods) {
    std::erase_if(orders, [&](const Order& order) { return !order.model || order.model == &model; });
    Order& order = orders.emplace_back(Ref<Model>(&model));
    for (Make& factory : lods) order.steps.push_back({std::move(factory), nullptr, nullptr});
}

std::vector<MeshMaker::Make> MeshMaker::Cancel(const Model& model) {
    std::vector<Make> lods;
    const auto found = std::ranges::find_if(orders, [&](const Order& order) { return order.model == &model; });
    if (found == orders.end()) return lods;
    for (Step& step : found->steps) lods.push_back(std::move(step.make));
    orders.erase(found);
    return lods;
}

void MeshMaker::Begin(Step& step, bool canWait) {
    step.made = std::make_shared<Model::LevelOfDetail>();
    const auto make = [to = step.made, make = step.make]() -> Task<> { *to = co_await make(); };
    step.job = world.workers.Begin(make, canWait);
}

bool MeshMaker::IsDelivered(Order& order) {
    Model* const model = order.model;
    if (!model) return true;
    for (; order.delivered < order.steps.size(); ++order.delivered) {
        const Step& step = order.steps[order.delivered];
        if (!step.job) return false;
        if (world.waitsForWorkers) world.workers.Finish(*step.job);
        if (!world.workers.IsDone(*step.job)) return false;
        AddLevel(*model, std::move(*step.made), order.delivered == 0);
    }
    return true;
}

void MeshMaker::Update() {
    size_t maxSteps = 0;
    for (const Order& order : orders) maxSteps = std::max(maxSteps, order.steps.size());
    for (size_t i = 0; i < maxSteps; ++i) {
        for (Order& order : orders) {
            const bool isDue = i < order.steps.size() && !order.steps[i].job && order.model && order.model->IsEnabled();
            if (isDue) Begin(order.steps[i], i > 0);
        }
    }
    std::erase_if(orders, [this](Order& order) { return IsDelivered(order); });
}

bool MeshMaker::HasStarted() const {
    return std::ranges::none_of(
        orders, [](const Order& order) { return order.delivered == 0 && order.model && order.model->IsActive(); });
}

bool MeshMaker::HasAll(const Object& root) {
    Update();
    bool isIncomplete = std::ranges::any_of(orders, [&](const Order& order) {
        return order.model && order.model->IsActive() && order.model->GetObject().IsWithin(root);
    });
    root.ForEach<Model>([&](const Model& model) {
        for (const Material& material : model.materials) isIncomplete |= material.picture.IsLoading();
    });
    return !isIncomplete;
}

}  // namespace Corvane::Engine
