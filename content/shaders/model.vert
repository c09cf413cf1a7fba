layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
#ifdef SKINNED
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
uniform mat4 boneMatrices[18];
#endif
#ifdef CROWD
layout(location = 6) in vec4 place;  // and heading
layout(location = 7) in vec4 tint;   // and phase
uniform vec2 cheer;                  // time, excitement
#endif

uniform mat4 model;
uniform mat4 viewProjection;
uniform float swell;  // of outlines, along the normal

out vec3 worldPosition;
out vec3 worldNormal;
out vec2 pictureUv;
out vec4 vertexColor;

void main() {
    vec4 at = vec4(position, 1.0);
    vec3 direction = normal;
    vertexColor = color;
#ifdef SKINNED
    if (weights.x > 0.0) {
        mat4 pose = boneMatrices[bones.x] * weights.x + boneMatrices[bones.y] * weights.y +
                    boneMatrices[bones.z] * weights.z + boneMatrices[bones.w] * weights.w;
        at = pose * at;
        direction = mat3(pose) * direction;
    }
#endif
#ifdef CROWD
    float s = sin(place.w), c = cos(place.w);
    mat3 turn = mat3(c, 0, -s, 0, 1, 0, s, 0, c);
    float jump = abs(sin(cheer.x * 5.0 + tint.w * 6.28)) * cheer.y;
    at.xyz = turn * at.xyz + place.xyz + vec3(0.0, jump * 0.6, 0.0);
    direction = turn * direction;
    vertexColor.rgb = mix(color.rgb, tint.rgb, step(0.99, min(color.r, min(color.g, color.b))));
#endif
    at = model * at;
    worldNormal = normalize(mat3(model) * direction);
    worldPosition = at.xyz + worldNormal * swell;
    pictureUv = uv;
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}
