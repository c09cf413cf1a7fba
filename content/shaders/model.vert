#include "drawn.glsl"
#ifdef SKINNED
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
#endif

out vec2 pictureUv;
out vec4 tone;
out float isPictured;
out mediump float fog;
#ifdef SHADOWED  // see model.frag
out vec3 worldNormal;
out vec3 towardsEye, halfway;
out mediump vec4 glow;
out vec3 onMap;
out vec2 over;
#ifdef SKINNED
out mediump vec4 around;
#endif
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
    direction = normalize(mat3(model) * direction);
#ifdef OUTLINE
    at.xyz += direction * swell;
    tone = outline;
#else
    int material = int(part - firstPart);
    tone = color * tones[material];
    pictureUv = uv;
    isPictured = part == pictured ? 1.0 : 0.0;
    fog = fogShare(at.xyz);
#endif
#ifdef SHADOWED
    worldNormal = direction;
    towardsEye = normalize(eye.xyz - at.xyz);
    halfway = normalize(towardsEye + sunDirection.xyz);
    glow = vec4(toLinear(glows[material].rgb), glows[material].w);
    onMap = onShadowMap(at.xyz + direction * 0.06);
    over = overField(at.xyz);
#ifdef SKINNED
    // Grass and sky tint skin and cloth less than other surfaces.
    vec3 sky = skyShare(direction);
    around.rgb = mix(sky, vec3(dot(sky, vec3(0.2126, 0.7152, 0.0722))), 0.6) * 1.12;
    // In close-ups, a fill light keeps the features of dark faces visible in the shade.
    around.w = 0.09 * clamp(1.5 - distance(eye.xyz, at.xyz) / 20.0, 0.0, 1.0);
#endif
#endif
    gl_Position = viewProjection * at;
#if defined(OUTLINE) && defined(SKINNED)
    // Moves the outline's depth behind the body, so that there are no lines between body parts.
    vec4 behind = viewProjection * vec4(at.xyz + normalize(at.xyz - eye.xyz) * 0.35, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#endif
}
