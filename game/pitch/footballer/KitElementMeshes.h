#pragma once

#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

// Builds the meshes of kit elements, such as hair and gloves. Each mesh has all parts of a Figure, most of them empty,
// so that all elements can be combined and share the same materials.

/// Builds one element. `shape` describes the whole footballer, because hair and beard depend on his head.
Task<Figure> BuildKitElement(KitElementType type, FigureShape shape, FigureDetail detail);
/// Makes a model show a kit element. The mesh is built once the model is visible. Footballers on whom a body, head or
/// gloves look the same share the mesh.
void ShowKitElement(SkinnedModel& model, KitElementType type, const FigureShape& shape, FigureDetail detail);
/// Combines several models that use the same bones into `target`. `lowDetail` contains the low-detail models and may be
/// empty.
void ShowCombinedKitElements(SkinnedModel& target, std::span<SkinnedModel* const> highDetail,
                             std::span<SkinnedModel* const> lowDetail);

/// The kit elements among the children of a footballer's model. Creates all of them if there are none.
std::vector<PlayerKitElement*> GetOrCreateKitElements(Object& model, const SoccerPlayerBuilderSettings& settings);
/// Sets the materials of a footballer's model and his remaining kit elements, in the order of a Figure's parts.
void ApplyMaterials(Object& model, const std::vector<Material>& materials);

}  // namespace Corvane::KeldarFootball
