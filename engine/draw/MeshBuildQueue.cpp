#include "engine/draw/MeshBuildQueue.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

/// Assigns a finished mesh to a model. If `isFirst` is true, it replaces all old meshes. Otherwise, it is finer than
/// the current mesh, which is kept as a lower level of detail.
void AddLevel(Model& model, Model::LevelOfDetail lod, bool isFirst) {
    if (isFirst) {
        model.lowerDetailLevels.clear();
    } else {
        model.lowerDetailLevels.insert(
            model.lowerDetailLevels.begin(),
            {std::move(model.mesh), std::move(model.submeshOffsets), model.minWorldUnitsPerPixel});
    }
    model.mesh = std::move(lod.mesh);
    model.submeshOffsets = std::move(lod.submeshOffsets);
    model.minWorldUnitsPerPixel = lod.minWorldUnitsPerPixel;
}

}  // namespace

void MeshBuildQueue::Enqueue(Model& model, std::vector<MeshFactory> meshFactories) {
    std::erase_if(requests, [&](const BuildRequest& request) { return !request.model || request.model == &model; });
    BuildRequest& request = requests.emplace_back(Ref<Model>(&model));
    for (MeshFactory& factory : meshFactories) request.steps.push_back({std::move(factory), nullptr, nullptr});
}

std::vector<MeshBuildQueue::MeshFactory> MeshBuildQueue::Cancel(const Model& model) {
    std::vector<MeshFactory> lods;
    const auto found =
        std::ranges::find_if(requests, [&](const BuildRequest& request) { return request.model == &model; });
    if (found == requests.end()) return lods;
    for (BuildStep& step : found->steps) lods.push_back(std::move(step.meshFactory));
    requests.erase(found);
    return lods;
}

void MeshBuildQueue::StartStep(BuildStep& step, bool isLowPriority) {
    step.result = std::make_shared<Model::LevelOfDetail>();
    const auto make = [to = step.result, make = step.meshFactory]() -> Task<> { *to = co_await make(); };
    step.job = world.threadPool.Submit(make, isLowPriority);
}

bool MeshBuildQueue::AssignFinishedMeshes(BuildRequest& request) {
    Model* const model = request.model;
    if (!model) return true;
    for (; request.assignedMeshCount < request.steps.size(); ++request.assignedMeshCount) {
        const BuildStep& step = request.steps[request.assignedMeshCount];
        if (!step.job) return false;
        if (world.framesWaitForWorkers) world.threadPool.Finish(*step.job);
        if (!world.threadPool.IsDone(*step.job)) return false;
        AddLevel(*model, std::move(*step.result), request.assignedMeshCount == 0);
    }
    return true;
}

void MeshBuildQueue::Update() {
    size_t maxSteps = 0;
    for (const BuildRequest& request : requests) maxSteps = std::max(maxSteps, request.steps.size());
    for (size_t i = 0; i < maxSteps; ++i) {
        for (BuildRequest& request : requests) {
            const bool isDue =
                i < request.steps.size() && !request.steps[i].job && request.model && request.model->IsEnabled();
            if (isDue) StartStep(request.steps[i], i > 0);
        }
    }
    std::erase_if(requests, [this](BuildRequest& request) { return AssignFinishedMeshes(request); });
}

bool MeshBuildQueue::AreCoarsestMeshesReady() const {
    return std::ranges::none_of(requests, [](const BuildRequest& request) {
        return request.assignedMeshCount == 0 && request.model && request.model->IsActive();
    });
}

bool MeshBuildQueue::AreModelsComplete(const Object& root) {
    Update();
    bool isIncomplete = std::ranges::any_of(requests, [&](const BuildRequest& request) {
        return request.model && request.model->IsActive() && request.model->GetObject().IsInSubtreeOf(root);
    });
    root.ForEach<Model>([&](const Model& model) {
        for (const Material& material : model.materials) isIncomplete |= material.picture.IsLoading();
    });
    return !isIncomplete;
}

}  // namespace Corvane::Engine
