in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
in vec3 amount;    // how much wider than the letter, for outlines
out vec4 result;
uniform sampler2D picture;  // distances to the outline: a half on it, more inside

void main() {
    float shown = shownShare(worldPosition);
    if (shown <= 0.0) discard;
    float inside = texture(picture, pictureUv).r - 0.5 + amount.x;
    // How much the distance changes from pixel to pixel: 4 for the size of a letter's square, which is 48 points.
    vec2 points = pictureUv * vec2(textureSize(picture, 0));
    float pixel = length(vec2(length(dFdx(points)), length(dFdy(points)))) * 0.7071 / 12.0;
    result = vec4(vertexColor.rgb, 1.0) * (vertexColor.a * shown * clamp(inside / max(pixel, 0.0001) + 0.5, 0.0, 1.0));
}
