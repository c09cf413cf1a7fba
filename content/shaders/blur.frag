in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec2 reach;  // horizontal or vertical distance between samples, in texture coordinates

void main() {
    vec3 sum = vec3(0.0);
    float weights = 0.0;
    for (int i = -6; i <= 6; ++i) {
        float weight = exp(float(i * i) * -0.1);
        sum += texture(picture, at * 0.5 + 0.5 + float(i) * reach).rgb * weight;
        weights += weight;
    }
    result = vec4(sum / weights, 1.0);
}
