#pragma once

#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

// Builds the meshes of kit elements, such as hair and gloves. Each mesh has all parts of a Figure, most of them empty,
// so that all elements can be combined and share the same materials.

/// Builds the mesh of a kit element, such as hair or gloves. `shape` describes the whole footballer, because his hair
/// and beard depend on the shape of his head.
Task<Figure> BuildKitElement(KitElementType type, FigureShape shape, FigureDetail detail);
/// Shows a kit element on a model. Its mesh is built once the model is visible, and is shared between footballers if
/// possible.
void ShowKitElement(SkinnedModel& model, KitElementType type, const FigureShape& shape, FigureDetail detail);
/// Combines several models with the same bones into `target`. If `lowDetail` is empty, `target` gets no low-detail
/// mesh.
void ShowCombinedKitElements(SkinnedModel& target, std::span<SkinnedModel* const> highDetail,
                             std::span<SkinnedModel* const> lowDetail);

/// The kit elements of a footballer's model. Creates them if the model has none.
std::vector<PlayerKitElement*> GetOrCreateKitElements(Object& model, const SoccerPlayerBuilderSettings& settings);
/// Applies materials to a footballer's model and its kit elements. `materials` contains one entry for each FigurePart.
void ApplyMaterials(Object& model, const std::vector<Material>& materials);

}  // namespace Corvane::KeldarFootball
