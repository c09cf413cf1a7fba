layout(location = 0) in vec3 position;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
uniform mat4 viewProjection;
out vec3 worldPosition;
out vec2 pictureUv;
out vec4 vertexColor;

void main() {
    worldPosition = position;
    pictureUv = uv;
    vertexColor = color;
    gl_Position = viewProjection * vec4(position, 1.0);
}
