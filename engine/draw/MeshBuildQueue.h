#pragma once

#include <functional>

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// Builds expensive meshes on worker threads when they are first drawn, so that a frame that creates many footballers
/// doesn't take long.
class MeshBuildQueue {
public:
    explicit MeshBuildQueue(World& world) : world(world) {}

    /// Runs on a worker, so it may only use data that it owns.
    using MeshFactory = std::function<Task<Model::LevelOfDetail>()>;

    /// `lods` are the levels of detail, the coarsest first. The coarsest meshes of all models are built first, because
    /// they are good enough from a distance. Until then, the model keeps its old mesh.
    void Enqueue(Model& model, std::vector<MeshFactory> lods);
    /// Cancels the planned meshes of a model and returns them, so that they can be planned again with further ones.
    /// Empty if there are none.
    std::vector<MeshFactory> Cancel(const Model& model);

    /// Called before drawing. Starts planned work and gives models their finished meshes. With World::waitsForWorkers
    /// it waits for all of them, so that screenshots are always the same.
    void Update();
    /// True once all models below an object are complete, with textures. For code that draws them only once.
    bool IsComplete(const Object& root);
    /// True if every active model has at least its coarsest mesh.
    bool HasCoarseMeshes() const;

private:
    struct BuildStep {
        MeshFactory make;
        std::shared_ptr<Workers::Job> job;  // nullptr until it has started
        std::shared_ptr<Model::LevelOfDetail> result;
    };
    struct BuildRequest {
        Ref<Model> model;
        std::vector<BuildStep> steps;
        size_t deliveredCount = 0;
    };
    void StartStep(BuildStep& step, bool canWait);
    bool DeliverMeshes(BuildRequest& order);

    World& world;
    std::vector<BuildRequest> requests;
};

}  // namespace Corvane::Engine
