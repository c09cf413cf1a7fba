// Panels, buttons, bars and discs as described by PanelStyle. Lengths are in layout units, and y points up.
in vec3 worldPosition;
in vec2 pictureUv;  // the position relative to the centre of the box
in vec4 vertexColor;
out vec4 result;

layout(std140) uniform Panel {
    vec4 box;       // xy: half the size; z: corner radius; w: slant, as the shift to the right per unit of height
    vec4 straight;  // linear gradient: xy: direction / length; z: start; w: where the gloss ends
    vec4 radial;    // radial gradient: xy: centre / size; zw: 1 / size. All 0 for a linear gradient
    vec4 top, middle, bottom;
    vec4 edge;  // x: border width; y: strength of the top highlight; z: height of the bottom edge; w: strength of the gloss
    vec4 borderColor, bottomEdgeColor, shadowColor;
    vec4 shade;  // the shadow: xy: offset; z: corner radius; w: 1 / softness
    vec4 stripes;  // x: strength of the slanted stripes
};

#ifdef PLAIN  // the colours come from the vertices
void main() {
    float shown = shownShare(worldPosition);
    if (shown <= 0.0) discard;  // opaque panels are drawn without blending, so they would hide what is below
    result = vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown);
}
#else

// The signed distance to the edge of a slanted box with rounded corners. Negative inside.
float beyond(vec2 p, float radius) {
    p.x -= box.w * p.y;
    vec2 q = abs(p) - box.xy + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

vec4 over(vec4 below, vec4 color) { return color + below * (1.0 - color.a); }  // both premultiplied
vec4 premultiplied(vec4 c, float share) { return vec4(c.rgb, 1.0) * (c.a * share); }

void main() {
    vec2 p = pictureUv;
    vec2 slope = abs(vec2(dFdx(p.x), dFdy(p.x)));  // approximates the size of a pixel without a square root
    float sharp = 1.0 / max(max(slope.x, slope.y) + 0.41 * min(slope.x, slope.y), 0.0001);
    float shown = shownShare(worldPosition);
    if (shown <= 0.0) discard;  // only after dFdx and dFdy, which need the neighbouring pixels
    float t = dot(p, straight.xy) + straight.z + length(p * radial.zw - radial.xy);
    vec4 fill = t < 0.5 ? mix(top, middle, t * 2.0) : mix(middle, bottom, min(t * 2.0 - 1.0, 1.0));

    // Stripes and gloss have the slant of the title font.
    float across = dot(p, vec2(0.906, -0.423));
    if (stripes.x > 0.0) {
        float stripe = abs(fract(across / 240.0) * 2.0 - 1.0);
        fill.rgb += stripes.x * clamp((0.5 - stripe) * 120.0 * sharp + 0.5, 0.0, 1.0);
    }
    fill.rgb = mix(fill.rgb, vec3(1.0), edge.w * clamp((straight.w - across) * sharp + 0.5, 0.0, 1.0));

#ifdef MIDDLE  // the inner part, which no edge effect reaches
    vec4 color = premultiplied(clamp(fill, 0.0, 1.0), 1.0);
#else
    vec4 color = vec4(0.0);
#ifdef SHADE
    float soft = 1.0 - smoothstep(0.0, 1.0, beyond(p - shade.xy, shade.z) * shade.w + 0.375);
    color = premultiplied(shadowColor, soft * soft);
#endif
    float whole = beyond(p, box.z), d = whole;
    if (edge.z > 0.0) {  // the bottom edge has the same shape as the panel's face, moved down
        d = max(whole, beyond(p - vec2(0.0, edge.z), box.z));
        color = over(color, premultiplied(bottomEdgeColor, clamp(0.5 - whole * sharp, 0.0, 1.0)));
    }
    if (edge.y > 0.0 && p.y > 0.0) {
        float below = beyond(p + vec2(0.0, 3.0), box.z);  // the distance to an edge three units further down
        fill.rgb = mix(fill.rgb, vec3(1.0), edge.y * clamp(below * sharp + 0.5, 0.0, 1.0));
    }
    if (edge.x > 0.0) {
        float ring = clamp((d + edge.x) * sharp + 0.5, 0.0, 1.0) * borderColor.a;
        fill = vec4(mix(fill.rgb, borderColor.rgb, ring), max(fill.a, ring));
    }
    color = over(color, premultiplied(clamp(fill, 0.0, 1.0), clamp(0.5 - d * sharp, 0.0, 1.0)));
#endif
    result = color * vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown);
}
#endif
