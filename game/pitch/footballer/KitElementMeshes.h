#pragma once

#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

// The meshes of kit elements. Each has all parts of a Figure, most of them empty, so that any elements can be combined
// and use the same materials.

/// `shape` is that of the whole footballer, because hair and beard depend on his head.
Task<Figure> BuildKitElement(KitElementType type, FigureShape shape, FigureDetail detail);
/// Makes a model show a kit element. Its mesh is built once the model is visible, and shared if it is the same for
/// everybody.
void ShowKitElement(SkinnedModel& model, KitElementType type, const FigureShape& shape, FigureDetail detail);
/// Makes one model show several others that use the same bones. `far` has the low-detail ones; may be empty.
void ShowCombined(SkinnedModel& target, std::span<SkinnedModel* const> near, std::span<SkinnedModel* const> far);

/// The kit elements below a footballer's model. Creates them all if there are none.
std::vector<PlayerKitElement*> KitElementsOf(Object& model, const SoccerPlayerBuilderSettings& settings);
/// Sets the materials, in the order of a Figure's parts, of a footballer's model and his remaining kit elements.
void GiveMaterials(Object& model, const std::vector<Material>& materials);

}  // namespace Corvane::KeldarFootball
