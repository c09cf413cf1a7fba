#include "drawn.glsl"
#ifdef SKINNED
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
#endif

out vec3 worldPosition;
out vec3 worldNormal;
out vec2 pictureUv;
out vec4 tone;
out vec4 glow;
out float isPictured;
out mediump float fog;
#ifdef SHADOWED
out vec3 onMap;
out vec2 over;
#endif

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
    worldPosition = at.xyz;
#ifdef OUTLINE
    worldPosition += worldNormal * swell;
    tone = outline;
#else
    int material = int(part - firstPart);
    tone = color * tones[material];
    glow = glows[material];
    pictureUv = uv;
    isPictured = part == pictured ? 1.0 : 0.0;
    fog = fogShare(worldPosition);
#endif
#ifdef SHADOWED
    onMap = onShadowMap(worldPosition + worldNormal * 0.06);
    over = overField(worldPosition);
#endif
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
#if defined(OUTLINE) && defined(SKINNED)
    // Drawn as if it lay behind the body, so that there are no lines between parts of a body.
    vec4 behind = viewProjection * vec4(worldPosition + normalize(worldPosition - eye.xyz) * 0.35, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#endif
}
