in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
in vec3 amount;  // x: the width of the outline, as a distance in `picture`
out vec4 result;
uniform sampler2D picture;  // signed distance field: 0.5 on the letter's edge, more inside

void main() {
    float shown = shownShare(worldPosition);
    float inside = texture(picture, pictureUv).r - 0.5 + amount.x;
    // The change of the distance per screen pixel. The distance goes from 0 to 1 over 12 texels.
    vec2 points = pictureUv * vec2(textureSize(picture, 0));
    float pixel = length(vec2(length(dFdx(points)), length(dFdy(points)))) * 0.7071 / 12.0;
    result = vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown * clamp(inside / max(pixel, 0.0001) + 0.5, 0.0, 1.0));
}
