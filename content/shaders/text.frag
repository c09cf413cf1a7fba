in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;
uniform vec4 clip[4];
uniform sampler2D picture;  // distances to the outline: a half on it, more inside
uniform vec4 outlineColor;
uniform float outline;      // in the same measure

void main() {
    for (int i = 0; i < 4; ++i) {
        if (dot(clip[i], vec4(worldPosition, 1.0)) < 0.0) discard;
    }
    float inside = texture(picture, pictureUv).r - 0.5;
    float soft = max(fwidth(inside), 0.0001);
    float share = clamp(inside / soft + 0.5, 0.0, 1.0);
    vec4 color = vec4(vertexColor.rgb, 1.0) * (vertexColor.a * share);
    if (outline > 0.0) {
        float wider = clamp((inside + outline) / soft + 0.5, 0.0, 1.0);
        color += vec4(outlineColor.rgb, 1.0) * (outlineColor.a * vertexColor.a * wider) * (1.0 - color.a);
    }
    result = color;
}
