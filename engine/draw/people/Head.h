#pragma once

#include "engine/draw/people/Figure.h"

namespace Corvane::Engine {

// Builders for the parts of a figure's head, positioned as in the bind pose.

Mesh BuildHead(const FigureShape& shape, FigureDetail detail);
/// Builds the hair on the head, and the eyebrows.
Mesh BuildHair(const FigureShape& shape, FigureDetail detail);
Mesh BuildBeard(const FigureShape& shape, FigureDetail detail);
/// Builds the eyes and the mouth, with their own vertex colours.
Mesh BuildFace(const FigureShape& shape, FigureDetail detail);
/// Builds closed eyelids that cover the open eyes.
Mesh BuildLids(const FigureShape& shape, FigureDetail detail);

}  // namespace Corvane::Engine
