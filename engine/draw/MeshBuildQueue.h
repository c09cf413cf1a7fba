#pragma once

#include <functional>

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// Builds expensive meshes on worker threads, so that creating many footballers at once doesn't cause a long frame.
class MeshBuildQueue {
public:
    explicit MeshBuildQueue(World& world) : world(world) {}

    /// Builds a mesh. Runs on a worker thread, so it may only access data that it owns.
    using MeshFactory = std::function<Task<Model::LevelOfDetail>()>;

    /// Queues the levels of detail of a model, the coarsest first. The coarsest meshes of all models are built first,
    /// because they are good enough from a distance. The model keeps its old mesh until its first new one is finished.
    void Enqueue(Model& model, std::vector<MeshFactory> lods);
    /// Removes a model's pending meshes from the queue and returns them, so that they can be queued again together with
    /// others. Returns an empty list if there are none.
    std::vector<MeshFactory> Cancel(const Model& model);

    /// Called before drawing. Starts queued builds and assigns finished meshes to their models. With
    /// World::waitsForWorkers it waits for all builds, so that screenshots are reproducible.
    void Update();
    /// True once all models below an object have their final meshes and textures. Use this before drawing an image that
    /// isn't updated later.
    bool IsComplete(const Object& root);
    /// True if every active model has at least its coarsest mesh.
    bool HasCoarseMeshes() const;

private:
    struct BuildStep {
        MeshFactory buildMesh;
        std::shared_ptr<Workers::Job> job;  // nullptr until the build has started
        std::shared_ptr<Model::LevelOfDetail> result;
    };
    struct BuildRequest {
        Ref<Model> model;
        std::vector<BuildStep> steps;
        size_t deliveredCount = 0;
    };
    void StartStep(BuildStep& step, bool canWait);
    bool DeliverMeshes(BuildRequest& request);

    World& world;
    std::vector<BuildRequest> requests;
};

}  // namespace Corvane::Engine
