// Panels, buttons, bars and discs: one shape with everything that the look gives it. Lengths in layout units, y up.
in vec3 worldPosition;
in vec2 pictureUv;  // from the centre
in vec4 vertexColor;
out vec4 result;

uniform vec4 clip[4];
uniform vec2 halfSize;
uniform vec4 top, middle, bottom;
uniform vec4 shape;   // angle in radians, is radial, radius, slant
uniform vec4 edge;    // line, light, lip, gloss
uniform vec4 lineColor, lipColor, shadowColor;
uniform vec4 shade;   // shadow, its offset, bands

float box(vec2 p, vec2 size, float radius) {
    p.x -= shape.w * (p.y / max(size.y, 1.0)) * 0.5;
    radius = min(radius, min(size.x, size.y));
    vec2 q = abs(p) - size + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

vec4 gradient(vec2 p, vec2 size) {
    float t;
    if (shape.y > 0.5) {
        t = clamp(length(p / size) * 0.75, 0.0, 1.0);
    } else {
        vec2 along = vec2(sin(shape.x), -cos(shape.x));
        t = dot(p, along) / (abs(along.x) * size.x + abs(along.y) * size.y) * 0.5 + 0.5;
    }
    return t < 0.5 ? mix(top, middle, t * 2.0) : mix(middle, bottom, t * 2.0 - 1.0);
}

vec4 over(vec4 below, vec4 color) {  // both premultiplied
    return color + below * (1.0 - color.a);
}
vec4 premultiplied(vec4 c, float share) { return vec4(c.rgb, 1.0) * (c.a * share); }

void main() {
    for (int i = 0; i < 4; ++i) {
        if (dot(clip[i], vec4(worldPosition, 1.0)) < 0.0) discard;
    }
    vec2 p = pictureUv;
    float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.0001);
    float whole = box(p, halfSize, shape.z);
    vec4 color = vec4(0.0);

    if (shade.x > 0.0) {
        float far = box(p - shade.yz, halfSize, shape.z + shade.x * 0.5);
        float soft = 1.0 - smoothstep(-shade.x * 0.6, shade.x, far);
        color = premultiplied(shadowColor, soft * soft);
    }

    float lip = edge.z;
    vec2 face = p - vec2(0.0, lip * 0.5);
    vec2 faceHalf = halfSize - vec2(0.0, lip * 0.5);
    float d = box(face, faceHalf, shape.z);
    vec4 fill = gradient(face, faceHalf);
    if (lip > 0.0) {
        vec4 dark = vec4(mix(gradient(vec2(face.x, -faceHalf.y), faceHalf).rgb, lipColor.rgb, lipColor.a), fill.a);
        color = over(color, premultiplied(dark, clamp(0.5 - whole / pixel, 0.0, 1.0)));
    }

    if (shade.w > 0.0) {
        float band = abs(fract((p.x + p.y * 0.36) / 230.0) * 2.0 - 1.0);
        fill.rgb += shade.w * (smoothstep(0.5 - pixel / 115.0, 0.5 + pixel / 115.0, band) - 0.5);
    }
    if (edge.w > 0.0) {
        float slope = (face.x - face.y * 0.42) + faceHalf.x * 0.18;
        fill.rgb += edge.w * clamp(0.5 - slope / pixel, 0.0, 1.0) * (0.55 + 0.45 * face.y / faceHalf.y);
    }
    if (edge.y > 0.0) {
        float above = box(face + vec2(0.0, 3.0), faceHalf, shape.z);
        fill.rgb += edge.y * clamp(above / 3.0 + 0.5, 0.0, 1.0) * step(0.0, face.y);
    }
    if (edge.x > 0.0) {
        float ring = clamp((d + edge.x) / pixel + 0.5, 0.0, 1.0);
        fill.rgb = mix(fill.rgb, lineColor.rgb, ring * lineColor.a);
        fill.a = mix(fill.a, max(fill.a, lineColor.a), ring);
    }
    fill = clamp(fill, 0.0, 1.0);
    color = over(color, premultiplied(fill, clamp(0.5 - d / pixel, 0.0, 1.0)));
    result = color * vec4(vertexColor.rgb, 1.0) * vertexColor.a;
}
