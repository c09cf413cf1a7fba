// Colours are passed in as sRGB. Lighting is computed in linear colours.
vec3 toLinear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 toScreen(vec3 c) { return max(1.055 * pow(c, vec3(1.0 / 2.4)) - 0.055, 0.0); }

// Tone mapping: maps linear light of any brightness to the screen's range, without clipping bright parts.
vec3 film(vec3 c) {
    const mat3 into = mat3(0.59719, 0.07600, 0.02840, 0.35458, 0.90834, 0.13383, 0.04823, 0.01566, 0.83777);
    const mat3 back = mat3(1.60475, -0.10208, -0.00327, -0.53108, 1.10813, -0.07276, -0.07367, -0.00605, 1.07602);
    c = into * c;
    c = (c * (c + 0.0245786) - 0.000090537) / (c * (0.983729 * c + 0.4329510) + 0.238081);
    return clamp(back * c, 0.0, 1.0);
}

// The lighting of a scene for one camera. The colour of a light is the colour of a white surface lit by it.
layout(std140) uniform Light {
    mat4 shadowMatrix;
    vec4 eye;
    vec4 sunDirection;  // xyz: towards the sun; w: darkness of shadows
    vec4 sunLight, skyLight, groundLight;
    vec4 fogColor;
    vec4 fogRange;     // x: the distance at which fog starts; y: 1 / the distance over which it becomes opaque
    vec4 field;        // the stands: xy: distance from the centre in x and z; z: height; w: darkness of their shadow
    vec4 floodlights;  // x: how much darker than the middle of the pitch its corners and the stands are
};

vec3 skyShare(vec3 normal) { return mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5); }

// The opacity of the fog in front of a point, from 0 to 1.
float fogShare(vec3 at) {
    float far = clamp((distance(eye.xyz, at) - fogRange.x) * fogRange.y, 0.0, 1.0);
    return far * far;
}

// The position of a point on the shadow map, and the position (x, z) where its ray to the sun reaches the height of the
// stands. Both are linear along a surface, so they are computed per vertex.
vec3 onShadowMap(vec3 point) { return (shadowMatrix * vec4(point, 1.0)).xyz; }
vec2 overField(vec3 point) {
    return point.xz + sunDirection.xz / max(sunDirection.y, 0.05) * max(field.z - point.y, 0.0);
}

// How much of the sun the stands hide from a point, from 0 to 1.
float behindStands(vec2 over) {
    vec2 beyond = abs(over) - field.xy;
    return clamp(max(beyond.x, beyond.y) / 3.5 + 0.5, 0.0, 1.0);
}

// The share of the sunlight that the stands don't block.
float pastStands(vec2 over) { return 1.0 - field.w * behindStands(over); }

#ifdef SHADOWED
uniform highp sampler2DShadow shadowMap;

// The share of the sunlight that reaches a point, from 0 to 1.
float sunShare(vec3 onMap, vec2 over) {
    float behind = behindStands(over), share = 1.0 - field.w * behind;
    if (sunDirection.w > 0.0) {  // 0 under floodlights, which cast no shadows here
        float texel = 1.0 / float(textureSize(shadowMap, 0).x);
        float lit = texture(shadowMap, onMap + vec3(-0.9, -0.3, 0.0) * texel) +
                    texture(shadowMap, onMap + vec3(0.3, -0.9, 0.0) * texel) +
                    texture(shadowMap, onMap + vec3(0.9, 0.3, 0.0) * texel) +
                    texture(shadowMap, onMap + vec3(-0.3, 0.9, 0.0) * texel);
        // Shadows fade towards the edge of the map.
        vec2 middle = onMap.xy - 0.5;
        float dark = sunDirection.w * clamp(10.0 - 40.0 * dot(middle, middle), 0.0, 1.0);
        // In the shadow of the stands, there is only indirect light, so bodies hardly cast shadows.
        share *= 1.0 - dark * (1.0 - 0.6 * behind) * (1.0 - lit * 0.25);
    }
    return share;
}
#endif

#ifdef CLIPPED
// The visibility of a point, from 0 to 1. Points behind any of the first four planes are invisible. At the last two
// planes, points fade in as their distance to the plane goes from 0 to 1.
uniform vec4 clip[6];
float shownShare(vec3 at) {
    vec4 p = vec4(at, 1.0);
    float inside = min(min(dot(clip[0], p), dot(clip[1], p)), min(dot(clip[2], p), dot(clip[3], p)));
    return inside < 0.0 ? 0.0 : smoothstep(0.0, 1.0, min(dot(clip[4], p), dot(clip[5], p)));
}
#else
float shownShare(vec3 at) { return 1.0; }
#endif
