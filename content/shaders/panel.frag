// Panels, buttons, bars and discs, as PanelStyle describes them. Lengths are in layout units, y goes up.
in vec3 worldPosition;
in vec2 pictureUv;  // the place, from the centre of the box
in vec4 vertexColor;
out vec4 result;

layout(std140) uniform Panel {
    vec2 halfSize;
    vec2 center;  // of a radial gradient, from -1 to 1
    vec4 top, middle, bottom;
    vec2 along;   // the way of a straight gradient, divided by its length; 0 for a radial one
    vec2 inside;  // half the size of the middle, which all that follows the edges leaves alone
    vec4 shape;   // radius, slant
    vec4 edge;    // line, light, lip, gloss
    vec4 lineColor, lipColor, shadowColor;
    vec4 shade;  // shadow, shadowOffset, bands
};

// Distance to the edge of a slanted box with round corners; below 0 inside.
float box(vec2 p, float radius) {
    p.x -= shape.y * (p.y / max(halfSize.y, 1.0)) * 0.5;
    radius = min(radius, min(halfSize.x, halfSize.y));
    vec2 q = abs(p) - halfSize + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

vec4 gradient(vec2 p, vec2 size) {
    float t = along == vec2(0.0) ? min(length(p / size - center) * 0.85, 1.0) : dot(p, along) + 0.5;
    return t < 0.5 ? mix(top, middle, t * 2.0) : mix(middle, bottom, t * 2.0 - 1.0);
}

vec4 over(vec4 below, vec4 color) { return color + below * (1.0 - color.a); }  // both premultiplied
vec4 premultiplied(vec4 c, float share) { return vec4(c.rgb, 1.0) * (c.a * share); }

void main() {
    float shown = shownShare(worldPosition);
    if (shown <= 0.0) discard;
    vec2 p = pictureUv;
    float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.0001);
    vec2 face = p - vec2(0.0, edge.z * 0.5), faceHalf = halfSize - vec2(0.0, edge.z * 0.5);
    vec4 fill = gradient(face, faceHalf);

    // Bands and gloss are as slanted as the letters of titles.
    const vec2 across = vec2(0.906, -0.423);
    if (shade.w > 0.0) {
        float band = abs(fract(dot(p, across) / 240.0) * 2.0 - 1.0);
        fill.rgb += shade.w * clamp((0.5 - band) * 120.0 / pixel + 0.5, 0.0, 1.0);
    }
    if (edge.w > 0.0) {
        float beside = dot(face, across) + 0.344 * dot(faceHalf, abs(across));
        fill.rgb = mix(fill.rgb, vec3(1.0), edge.w * clamp(0.5 - beside / pixel, 0.0, 1.0));
    }

    vec4 color = vec4(0.0);
    float covered = 1.0;
#ifdef SHADE
    color = premultiplied(shadowColor, 1.0);
#endif
    // Most points of a screen lie inside of panels: they are spared the rest.
    if (any(greaterThan(abs(p), inside))) {
#ifdef SHADE
        float soft = 1.0 - smoothstep(-shade.x * 0.6, shade.x, box(p - shade.yz, shape.x + shade.x * 0.5));
        color *= soft * soft;
#endif
        float whole = box(p, shape.x), d = whole;
        if (edge.z > 0.0) {  // below the face of a button a lip looks out: the same shape, moved down
            d = max(whole, box(p - vec2(0.0, edge.z), shape.x));
            vec3 dark = mix(bottom.rgb, lipColor.rgb, lipColor.a);
            color = over(color, premultiplied(vec4(dark, bottom.a), clamp(0.5 - whole / pixel, 0.0, 1.0)));
        }
        if (edge.y > 0.0 && face.y > 0.0) {
            float below = box(p + vec2(0.0, 3.0), shape.x);  // as if the edge were three units further down
            fill.rgb = mix(fill.rgb, vec3(1.0), edge.y * clamp(below / pixel + 0.5, 0.0, 1.0));
        }
        if (edge.x > 0.0) {
            float ring = clamp((d + edge.x) / pixel + 0.5, 0.0, 1.0) * lineColor.a;
            fill = vec4(mix(fill.rgb, lineColor.rgb, ring), max(fill.a, ring));
        }
        covered = clamp(0.5 - d / pixel, 0.0, 1.0);
    }
    color = over(color, premultiplied(clamp(fill, 0.0, 1.0), covered));
    result = color * vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown);
}
