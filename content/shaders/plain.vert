layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in uvec4 layer;  // drawing order, low byte first; 0 in the 3D world
layout(std140) uniform View { mat4 viewProjection; };
out vec3 worldPosition;
out vec2 pictureUv;
out vec4 vertexColor;
#ifdef AMOUNT
out vec3 amount;  // see text.frag and picture.frag
#endif

void main() {
    worldPosition = position;
    pictureUv = uv;
    vertexColor = color;
#ifdef AMOUNT
    amount = normal;
#endif
    gl_Position = viewProjection * vec4(position, 1.0);
    gl_Position.z -= float(layer.x + layer.y * 256u) / 8192.0;  // up to 8192 layers, ten times more than any screen has
}
