in vec2 at;
out vec4 result;
uniform sampler2D picture;
void main() { result = vec4(texture(picture, at * 0.5 + 0.5).rgb, 1.0); }
