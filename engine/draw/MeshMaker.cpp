#include "engine/draw/MeshMaker.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

void MeshMaker::Plan(Model& model, Make make) {
    std::erase_if(orders, [&](const Order& order) { return !order.model || order.model == &model; });
    orders.push_back({Ref<Model>(&model), std::move(make), nullptr, nullptr});
}

MeshMaker::Make MeshMaker::Withdraw(const Model& model) {
    const auto found = std::ranges::find_if(orders, [&](const Order& order) { return order.model == &model; });
    if (found == orders.end()) return nullptr;
    Make make = std::move(found->make);
    orders.erase(found);
    return make;
}

void MeshMaker::Begin(Order& order) {
    order.made = std::make_shared<Meshes>();
    order.job = world.workers.Begin([to = order.made, make = order.make]() -> Task<> { *to = co_await make(); });
}

bool MeshMaker::IsDelivered(Order& order) {
    Model* const model = order.model;
    if (!model) return true;
    if (!order.job) return false;
    if (world.waitsForWorkers) world.workers.Finish(*order.job);
    if (!world.workers.IsDone(*order.job)) return false;
    model->mesh = std::move(order.made->mesh);
    model->parts = std::move(order.made->parts);
    model->coarser = std::move(order.made->coarser);
    return true;
}

void MeshMaker::Serve() {
    for (Order& order : orders) {
        if (!order.job && order.model && order.model->IsEnabled()) Begin(order);
    }
    std::erase_if(orders, [this](Order& order) { return IsDelivered(order); });
}

bool MeshMaker::IsIdle() const {
    return std::ranges::none_of(orders, [](const Order& order) { return order.model && order.model->IsActive(); });
}

bool MeshMaker::HasAll(const Object& whole) {
    Serve();
    bool isWaiting = std::ranges::any_of(orders, [&](const Order& order) {
        return order.model && order.model->IsActive() && order.model->GetObject().IsWithin(whole);
    });
    whole.ForEach<Model>([&](const Model& model) {
        for (const Material& material : model.materials) isWaiting |= material.picture.IsLoading();
    });
    return !isWaiting;
}

}  // namespace Corvane::Engine
