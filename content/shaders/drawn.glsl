// The vertex attributes of a model, and the uniforms of one draw call.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 8) in float part;  // index of the mesh part, which determines the material

layout(std140) uniform View { mat4 viewProjection; };
layout(std140) uniform Drawn {
    mat4 model;
    vec4 outline;      // colour of the outline
    float swell;       // how far an outline's vertices move out along their normals
    float firstPart;   // index of the mesh part that uses the first material below
    float pictured;    // index of the only mesh part that has the texture
    vec4 tones[9];     // colours of the materials
    vec4 glows[9];     // rgb: emitted light; w: specular strength
    mat4 boneMatrices[19];
};
