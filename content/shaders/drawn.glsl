// A corner of a model, and what one call draws of it.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 8) in float part;  // of the mesh; each has a material of its own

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
