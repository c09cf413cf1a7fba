in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;
uniform sampler2D picture;

void main() {
    if (isOutside(worldPosition)) discard;
    result = texture(picture, pictureUv) * vec4(vertexColor.rgb, 1.0) * vertexColor.a;
}
