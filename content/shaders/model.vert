layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
#ifdef SKINNED
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
layout(std140) uniform Pose { mat4 boneMatrices[18]; };
#endif

uniform mat4 model;
layout(std140) uniform View { mat4 viewProjection; };
uniform float swell;  // for outlines: how far corners move out along their normals

out vec3 worldPosition;
out vec3 worldNormal;
out vec2 pictureUv;
out vec4 vertexColor;

void main() {
    vec4 at = vec4(position, 1.0);
    vec3 direction = normal;
#ifdef SKINNED
    if (weights.x > 0.0) {
        mat4 pose = boneMatrices[bones.x] * weights.x + boneMatrices[bones.y] * weights.y +
                    boneMatrices[bones.z] * weights.z + boneMatrices[bones.w] * weights.w;
        at = pose * at;
        direction = mat3(pose) * direction;
    }
#endif
    at = model * at;
    worldNormal = normalize(mat3(model) * direction);
    worldPosition = at.xyz + worldNormal * swell;
    pictureUv = uv;
    vertexColor = color;
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
#if defined(OUTLINE) && defined(SKINNED)
    // Drawn as if it lay behind the body, so that there are no lines between parts of a body.
    vec4 behind = viewProjection * vec4(worldPosition + normalize(worldPosition - eye.xyz) * 0.35, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#endif
}
