in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
in vec3 amount;  // x: 1 for greyscale, otherwise 0; yz: half the size / corner radius, 0 for square corners
out vec4 result;
uniform sampler2D picture;

float insideCorners() {
    vec2 at = (pictureUv * 2.0 - 1.0) * amount.yz, corner = max(abs(at) - amount.yz + 1.0, 0.0);
    // On the arc, the squared distance grows twice as fast as the distance.
    float beyond = (dot(corner, corner) - 1.0) * 0.5 / max(fwidth(at.x), 0.0001);
    return amount.y > 0.0 ? clamp(0.5 - beyond, 0.0, 1.0) : 1.0;
}

void main() {
    float shown = shownShare(worldPosition) * insideCorners();
    vec4 color = texture(picture, pictureUv);
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), amount.x);
    result = color * vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown);
}
