#include "engine/content/Font.h"

#include <ft2build.h>
#include <hb-ft.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/base/Log.h"
#include "engine/content/Content.h"

namespace Corvane::Engine {

namespace {

constexpr float kUnit = 1.0f / (64 * Font::kDistanceFieldFontSize);  // converts FreeType units to font size 1

/// Converts a FreeType outline, whose y axis points up, to a GlyphOutline, whose y axis points down.
struct OutlineReader {
    GlyphOutline& outline;
    Vec2 topLeft;

    void Read(FT_Outline& from) {
        static constexpr FT_Outline_Funcs kCallbacks{
            [](const FT_Vector* to, void* reader) { return AddStep(reader, &GlyphOutline::MoveTo, to); },
            [](const FT_Vector* to, void* reader) { return AddStep(reader, &GlyphOutline::LineTo, to); },
            [](const FT_Vector* control, const FT_Vector* to, void* reader) {
                return AddStep(reader, &GlyphOutline::CurveTo, control, to);
            },
            nullptr,  // TrueType has no cubic curves
            0,
            0};
        FT_Outline_Decompose(&from, &kCallbacks, this);
    }
    Vec2 ToFieldPixels(const FT_Vector* point) const {
        return Vec2(float(point->x) / 64 - topLeft.x, topLeft.y - float(point->y) / 64);
    }
    template <class Step, class... Points>
    static int AddStep(void* reader, Step step, Points... points) {
        const auto& self = *static_cast<const OutlineReader*>(reader);
        (self.outline.*step)(self.ToFieldPixels(points)...);
        return 0;
    }
};

}  // namespace

struct Font::Face {
    FT_Library library = nullptr;  // each font has its own, because workers load fonts in parallel
    FT_Face handle = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* pair = hb_buffer_create();

    ~Face() {
        hb_buffer_destroy(pair);
        hb_font_destroy(shaper);
        FT_Done_Face(handle);
        FT_Done_FreeType(library);
    }
    float MeasureKerning(char32_t left, char32_t right) const;
};

Font::Font(const std::string& file) : face(std::make_unique<Face>()) {
    if (FT_Init_FreeType(&face->library)) Fail("FreeType cannot be initialised");
    if (FT_New_Face(face->library, file.c_str(), 0, &face->handle)) Fail("the font " + file + " cannot be read");
    FT_Set_Pixel_Sizes(face->handle, 0, kDistanceFieldFontSize);
    face->shaper = hb_ft_font_create(face->handle, nullptr);
    hb_ft_font_set_load_flags(face->shaper, FT_LOAD_NO_HINTING);
    const float perUnit = 1.0f / float(face->handle->units_per_EM);
    ascent = float(face->handle->ascender) * perUnit;
    descent = float(face->handle->descender) * perUnit;
    lineHeight = float(face->handle->height) * perUnit;
    // Measure a pair now, because the first call is slow and would otherwise delay the first frame with text.
    face->MeasureKerning('A', 'V');
}

Font::~Font() = default;

const std::vector<uint8_t>& Glyph::DistanceField() const {
    std::call_once(distanceFieldOnce, [this] {
        distanceField = outline.ComputeDistanceField(width, height, Font::kDistanceFieldMargin);
        isDistanceFieldComputed = true;
    });
    return distanceField;
}

bool Font::HasGlyph(char32_t codePoint) const { return FT_Get_Char_Index(face->handle, codePoint) != 0; }

const Glyph& Font::GetGlyph(char32_t codePoint) const {
    auto& glyph = glyphs[codePoint];
    if (glyph) return *glyph;
    glyph = std::make_unique<Glyph>();
    // Load the glyph without hinting, so that it has the same shape and width at every size.
    if (FT_Load_Char(face->handle, codePoint, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return *glyph;
    const FT_GlyphSlot slot = face->handle->glyph;
    glyph->advance = float(slot->metrics.horiAdvance) * kUnit;
    if (slot->outline.n_points == 0) return *glyph;

    FT_BBox box;
    FT_Outline_Get_CBox(&slot->outline, &box);
    const Vec2 min = glm::floor(Vec2(box.xMin, box.yMin) / 64.0f) - float(kDistanceFieldMargin);
    const Vec2 max = glm::ceil(Vec2(box.xMax, box.yMax) / 64.0f) + float(kDistanceFieldMargin);
    glyph->min = min / float(kDistanceFieldFontSize);
    glyph->max = max / float(kDistanceFieldFontSize);
    glyph->width = int(max.x - min.x);
    glyph->height = int(max.y - min.y);
    OutlineReader{glyph->outline, {min.x, max.y}}.Read(slot->outline);
    return *glyph;
}

/// The kerning between two characters at font size 1. Uses HarfBuzz, because FreeType doesn't read the kerning tables
/// of modern fonts.
float Font::Face::MeasureKerning(char32_t left, char32_t right) const {
    static constexpr hb_feature_t kNoLigatures[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
    const uint32_t characters[] = {left, right};
    hb_buffer_clear_contents(pair);
    hb_buffer_add_utf32(pair, characters, 2, 0, 2);
    hb_buffer_set_direction(pair, HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(pair);
    hb_shape(shaper, pair, kNoLigatures, std::size(kNoLigatures));
    if (hb_buffer_get_length(pair) != 2) return 0;
    const hb_codepoint_t first = hb_buffer_get_glyph_infos(pair, nullptr)->codepoint;
    const hb_position_t kerning =
        hb_buffer_get_glyph_positions(pair, nullptr)->x_advance - hb_font_get_glyph_h_advance(shaper, first);
    return float(kerning) * kUnit;
}

float Font::Kerning(char32_t left, char32_t right) const {
    const auto [known, isNew] = kernings.try_emplace(uint64_t(left) << 32 | right, 0.0f);
    if (isNew) known->second = face->MeasureKerning(left, right);
    return known->second;
}

void FontCache::Preload(FontStyle style) {
    static constexpr const char* kNames[] = {"Regular", "Bold", "BoldItalic"};
    FontEntry& slot = fonts[int(style)];
    if (slot.loadJob) return;
    const std::string name = "RobotoCondensed-" + std::string(kNames[int(style)]) + ".ttf";
    const auto bundledFile = content.Folder() / "fonts" / name;
    const auto systemFile = std::filesystem::path("/usr/share/fonts/truetype/roboto/unhinted") / name;
    const std::string file = (std::filesystem::exists(bundledFile) ? bundledFile : systemFile).string();
    slot.loadJob = threadPool.Submit([made = slot.loadedFont, file] { *made = std::make_unique<Font>(file); });
}

const Font& FontCache::GetFont(FontStyle style) {
    FontEntry& slot = fonts[int(style)];
    if (!slot.font) {
        Preload(style);
        threadPool.Finish(*slot.loadJob);
        slot.font = slot.loadedFont->get();
    }
    return *slot.font;
}

}  // namespace Corvane::Engine
