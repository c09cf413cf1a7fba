#include "engine/draw/MeshMaker.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

/// The first mesh replaces everything that the model showed before. Later ones are finer and go before the others.
void Give(Model& model, Model::LevelOfDetail form, bool isFirst) {
    if (isFirst) {
        model.lowerDetails.clear();
    } else {
        model.lowerDetails.insert(model.lowerDetails.begin(),
                                  {std::move(model.mesh), std::move(model.parts), model.minPixelSize});
    }
    model.mesh = std::move(form.mesh);
    model.parts = std::move(form.parts);
    model.minPixelSize = form.pixel;
}

}  // namespace

void MeshMaker::Plan(Model& model, std::vector<Make> forms) {
    std::erase_if(orders, [&](const Order& order) { return !order.model || order.model == &model; });
    Order& order = orders.emplace_back(Ref<Model>(&model));
    for (Make& make : forms) order.steps.push_back({std::move(make), nullptr, nullptr});
}

std::vector<MeshMaker::Make> MeshMaker::Cancel(const Model& model) {
    std::vector<Make> forms;
    const auto found = std::ranges::find_if(orders, [&](const Order& order) { return order.model == &model; });
    if (found == orders.end()) return forms;
    for (Step& step : found->steps) forms.push_back(std::move(step.make));
    orders.erase(found);
    return forms;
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
        Give(*model, std::move(*step.made), order.delivered == 0);
    }
    return true;
}

void MeshMaker::Update() {
    size_t most = 0;
    for (const Order& order : orders) most = std::max(most, order.steps.size());
    for (size_t i = 0; i < most; ++i) {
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

bool MeshMaker::HasAll(const Object& whole) {
    Update();
    bool isWaiting = std::ranges::any_of(orders, [&](const Order& order) {
        return order.model && order.model->IsActive() && order.model->GetObject().IsWithin(whole);
    });
    whole.ForEach<Model>([&](const Model& model) {
        for (const Material& material : model.materials) isWaiting |= material.picture.IsLoading();
    });
    return !isWaiting;
}

}  // namespace Corvane::Engine
