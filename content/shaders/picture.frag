in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;
uniform vec4 clip[4];
uniform sampler2D picture;

void main() {
    for (int i = 0; i < 4; ++i) {
        if (dot(clip[i], vec4(worldPosition, 1.0)) < 0.0) discard;
    }
    vec4 color = texture(picture, pictureUv) * vertexColor;
    result = vec4(color.rgb * color.a, color.a);
}
