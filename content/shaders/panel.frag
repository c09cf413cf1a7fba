// Panels, buttons, bars and discs, as PanelStyle describes them. Lengths are in layout units, y goes up.
in vec3 worldPosition;
in vec2 pictureUv;  // the place, from the centre of the box
in vec4 vertexColor;
out vec4 result;

layout(std140) uniform Panel {
    vec2 halfSize;
    vec2 center;  // of a radial gradient, from -1 to 1
    vec4 top, middle, bottom;
    vec4 shape;  // the gradient's angle in radians, 1 if it is radial, radius, slant
    vec4 edge;   // line, light, lip, gloss
    vec4 lineColor, lipColor, shadowColor;
    vec4 shade;  // shadow, shadowOffset, bands
};

// Distance to the edge of a slanted box with round corners; below 0 inside.
float box(vec2 p, vec2 size, float radius) {
    p.x -= shape.w * (p.y / max(size.y, 1.0)) * 0.5;
    radius = min(radius, min(size.x, size.y));
    vec2 q = abs(p) - size + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

vec4 gradient(vec2 p, vec2 size) {
    vec2 along = vec2(sin(shape.x), -cos(shape.x));
    float straight = dot(p, along) / (abs(along.x) * size.x + abs(along.y) * size.y) * 0.5 + 0.5;
    float t = shape.y > 0.5 ? min(length(p / size - center) * 0.85, 1.0) : straight;
    return t < 0.5 ? mix(top, middle, t * 2.0) : mix(middle, bottom, t * 2.0 - 1.0);
}

vec4 over(vec4 below, vec4 color) { return color + below * (1.0 - color.a); }  // both premultiplied
vec4 premultiplied(vec4 c, float share) { return vec4(c.rgb, 1.0) * (c.a * share); }

void main() {
    float shown = shownShare(worldPosition);
    if (shown <= 0.0) discard;
    vec2 p = pictureUv;
    float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.0001);
    vec4 color = vec4(0.0);

#ifdef SHADE
    float far = box(p - shade.yz, halfSize, shape.z + shade.x * 0.5);
    float soft = 1.0 - smoothstep(-shade.x * 0.6, shade.x, far);
    color = premultiplied(shadowColor, soft * soft);
#endif

    // Below the face of a button a lip looks out: the same shape, moved down.
    float whole = box(p, halfSize, shape.z);
    float d = max(whole, box(p - vec2(0.0, edge.z), halfSize, shape.z));
    vec2 face = p - vec2(0.0, edge.z * 0.5), faceHalf = halfSize - vec2(0.0, edge.z * 0.5);
    if (edge.z > 0.0) {
        vec3 dark = mix(bottom.rgb, lipColor.rgb, lipColor.a);
        color = over(color, premultiplied(vec4(dark, bottom.a), clamp(0.5 - whole / pixel, 0.0, 1.0)));
    }
    vec4 fill = gradient(face, faceHalf);

    // Bands and gloss are as slanted as the letters of titles.
    const vec2 across = vec2(0.906, -0.423);
    float band = abs(fract(dot(p, across) / 240.0) * 2.0 - 1.0);
    fill.rgb += shade.w * clamp((0.5 - band) * 120.0 / pixel + 0.5, 0.0, 1.0);
    float beside = dot(face, across) + 0.344 * dot(faceHalf, abs(across));
    fill.rgb = mix(fill.rgb, vec3(1.0), edge.w * clamp(0.5 - beside / pixel, 0.0, 1.0));
    if (edge.y > 0.0 && face.y > 0.0) {
        float below = box(p + vec2(0.0, 3.0), halfSize, shape.z);  // as if the edge were three units further down
        fill.rgb = mix(fill.rgb, vec3(1.0), edge.y * clamp(below / pixel + 0.5, 0.0, 1.0));
    }
    if (edge.x > 0.0) {
        float ring = clamp((d + edge.x) / pixel + 0.5, 0.0, 1.0) * lineColor.a;
        fill = vec4(mix(fill.rgb, lineColor.rgb, ring), max(fill.a, ring));
    }
    color = over(color, premultiplied(clamp(fill, 0.0, 1.0), clamp(0.5 - d / pixel, 0.0, 1.0)));
    result = color * vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown);
}
