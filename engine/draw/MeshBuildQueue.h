#pragma once

#include <functional>

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// Builds expensive meshes on worker threads, so that creating many footballers at once doesn't cause a long frame.
class MeshBuildQueue {
public:
    explicit MeshBuildQueue(World& world) : world(world) {}

    /// A function that builds a mesh. It runs on a worker thread, so it may only access data that it owns.
    using MeshFactory = std::function<Task<Model::LevelOfDetail>()>;

    /// Queues the meshes of a model, one per level of detail, coarsest first. The coarsest meshes of all queued models
    /// are built first. The model keeps its old mesh until the first new one is finished.
    void Enqueue(Model& model, std::vector<MeshFactory> meshFactories);
    /// Removes a model's pending builds from the queue and returns them, e.g. to queue them again together with others.
    std::vector<MeshFactory> Cancel(const Model& model);

    /// Starts queued builds and assigns finished meshes to their models. Called before drawing. If
    /// World::framesWaitForWorkers is true, waits for all builds, so that screenshots are reproducible.
    void Update();
    /// Whether all models on `root` and its descendants have their final meshes and textures. Check this before
    /// rendering an image that won't be updated later.
    bool AreModelsComplete(const Object& root);
    /// Whether every active model has at least its coarsest mesh.
    bool AreCoarsestMeshesReady() const;

private:
    struct BuildStep {
        MeshFactory meshFactory;
        std::shared_ptr<ThreadPool::Job> job;  // nullptr until the step has started
        std::shared_ptr<Model::LevelOfDetail> result;
    };
    struct BuildRequest {
        Ref<Model> model;
        std::vector<BuildStep> steps;
        size_t assignedMeshCount = 0;
    };
    void StartStep(BuildStep& step, bool isLowPriority);
    bool AssignFinishedMeshes(BuildRequest& request);

    World& world;
    std::vector<BuildRequest> requests;
};

}  // namespace Corvane::Engine
