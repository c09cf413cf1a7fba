in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
in float amount;  // of its colours that is gone
out vec4 result;
uniform sampler2D picture;

void main() {
    float shown = shownShare(worldPosition);
    if (shown <= 0.0) discard;
    vec4 color = texture(picture, pictureUv);
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), amount);
    result = color * vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown);
}
