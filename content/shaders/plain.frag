// Lines, trails and particles.
in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;
uniform int kind;  // 0 a band that is soft at its edges, 1 a round spot, 2 a picture
uniform sampler2D picture;

void main() {
    result = vertexColor;
    if (kind == 0) {
        float edge = abs(pictureUv.y - 0.5) * 2.0;
        result.a *= 1.0 - smoothstep(1.0 - fwidth(edge) * 1.5, 1.0, edge);
    } else if (kind == 1) {
        result.a *= 1.0 - smoothstep(0.7, 1.0, length(pictureUv - 0.5) * 2.0);
    } else {
        result *= texture(picture, pictureUv);
    }
    if (result.a < 0.004) discard;
}
