#pragma once

#include <span>

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// What a person is made of; a figure's mesh has its parts in this order, one material each. Brows belong to the hair.
/// Eyes are whatever has colours of its own: eyes and mouth.
enum class FigurePart { Skin, Shirt, Shorts, Socks, Boots, Gloves, Hair, Beard, Eyes };
inline constexpr int kFigureParts = 9;

/// What a person looks like, apart from colours. Shapes with the same numbers are the same.
struct FigureShape {
    float head = 1;  ///< size
    float nose = 1, jaw = 1;
    float brow = 0;  ///< -1 friendly to 1 fierce
    int hair = 1;    ///< 0 bald, then cuts up to kHairCuts
    int beard = 0;   ///< 0 none, then up to kBeards
    bool hasGloves = false;

    static constexpr int kHairCuts = 10, kBeards = 5;
    bool operator==(const FigureShape&) const = default;
    static void Describe(Type<FigureShape>& type);
};

struct FigureColors {
    Color skin = Color::Hex(0xd9a373);
    Color shirt = Color::Hex(0xe8243c), shorts = Color::Hex(0x14182c), socks = Color::Hex(0xe8243c);
    Color boots = Color::Hex(0xffd93b), gloves = Color::Hex(0xf3f3ee);
    Color hair = Color::Hex(0x2a1a12), beard = Color::Hex(0x2a1a12);
};

/// A person in the bind pose.
///
/// A picture on the shirt shows its front in the left half and its back in the right one, each as somebody sees it who
/// stands before it: 2.4 units wide, with the middle of the body in the middle, and from 1.9 to 3.6 units high.
struct Figure {
    Mesh mesh;
    std::vector<uint32_t> parts;  ///< the first index of each part after the first
};

/// About 7,000 triangles for a close-up, 3,000 for a group, 1,500 for a pitch.
enum class FigureDetail { Near, Middle, Far };
/// From which size of a pixel on nobody sees a difference to what has more detail; see Model::Coarser.
constexpr float PixelFrom(FigureDetail detail) {
    constexpr float kPixels[] = {0, 0.0085f, 0.023f};  // he is 480 and 180 of them high
    return kPixels[size_t(detail)];
}

Figure BuildFigure(const FigureShape& shape, FigureDetail detail = FigureDetail::Near);
/// One part alone, so that people may share bodies and differ in their hair.
Mesh BuildFigurePart(FigurePart part, const FigureShape& shape, FigureDetail detail = FigureDetail::Near);
/// The skin below the head that clothes leave free. With gloves the arms end at the wrists.
Mesh BuildLimbs(bool hasGloves, FigureDetail detail);
/// Light soles and laces, in their own colours: what nobody sees from far away.
Mesh BuildSoles();
/// A captain's, over the left sleeve, in its own colours.
Mesh BuildArmband(FigureDetail detail);
/// Darkens what other parts of the body keep from the sky: under the chin, the hems and the arms. Shadows that cost
/// nothing in play.
void ShadeFigurePart(Mesh& part);
/// Parts put together, in their order.
Figure JoinFigure(std::span<const Mesh> parts);

/// Gives a model both meshes of a person, and a material for each part.
void ShowFigure(SkinnedModel& model, const FigureShape& shape, const FigureColors& colors);

}  // namespace Corvane::Engine
