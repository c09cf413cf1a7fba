layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 8) in float part;  // of the mesh; each has a material of its own
#ifdef SKINNED
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
#endif

layout(std140) uniform View { mat4 viewProjection; };
layout(std140) uniform Drawn {
    mat4 model;
    vec4 outline;      // its colour
    float swell;       // how far an outline's corners move out along their normals
    float firstPart;   // which has the first material below
    float pictured;    // the one part that shows the picture
    vec4 tones[9];     // colours of the materials
    vec4 glows[9];     // rgb: their own light; w: how much they shine
    mat4 boneMatrices[18];
};

out vec3 worldPosition;
out vec3 worldNormal;
out vec2 pictureUv;
out vec4 tone;
out vec4 glow;
out float isPictured;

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
#endif
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
#if defined(OUTLINE) && defined(SKINNED)
    // Drawn as if it lay behind the body, so that there are no lines between parts of a body.
    vec4 behind = viewProjection * vec4(worldPosition + normalize(worldPosition - eye.xyz) * 0.35, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#endif
}
