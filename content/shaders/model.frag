in vec3 worldPosition;
in vec3 worldNormal;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;

uniform vec4 tone;  // the material's colour
uniform vec3 glow;
uniform float shine;
uniform int shading;  // 0 lit, 1 its own colour, 2 grass
uniform bool hasPicture;
uniform sampler2D picture;

uniform vec3 eye;
uniform vec3 sunDirection;  // towards the sun
uniform vec3 sunLight, skyLight, groundLight;
uniform float exposure;
uniform vec3 fogColor;
uniform vec2 fogRange;
uniform mat4 shadowMatrix;
uniform float shadowStrength;
uniform highp sampler2DShadow shadowMap;

float sunShare(vec3 normal) {
    if (shadowStrength <= 0.0) return 1.0;
    vec3 at = (shadowMatrix * vec4(worldPosition + normal * 0.08, 1.0)).xyz;
    if (any(lessThan(at, vec3(0.0))) || any(greaterThan(at, vec3(1.0)))) return 1.0;
    float texel = 1.0 / float(textureSize(shadowMap, 0).x);
    float lit = 0.0;
    lit += texture(shadowMap, vec3(at.xy + vec2(-0.75, -0.25) * texel, at.z));
    lit += texture(shadowMap, vec3(at.xy + vec2(0.25, -0.75) * texel, at.z));
    lit += texture(shadowMap, vec3(at.xy + vec2(0.75, 0.25) * texel, at.z));
    lit += texture(shadowMap, vec3(at.xy + vec2(-0.25, 0.75) * texel, at.z));
    vec2 border = smoothstep(0.0, 0.05, min(at.xy, 1.0 - at.xy));
    return mix(1.0, lit * 0.25, shadowStrength * border.x * border.y);
}

// Mown stripes ten units wide, with a little grain that fades where it would flicker.
vec3 grass() {
    float stripe = worldPosition.x / 10.0;
    float edge = fwidth(stripe) * 0.7 + 0.004;
    float wave = abs(fract(stripe * 0.5) * 2.0 - 1.0);
    float light = smoothstep(0.5 - edge, 0.5 + edge, wave);
    vec3 green = mix(vec3(0.247, 0.612, 0.2), vec3(0.294, 0.671, 0.235), light);
    float step = length(fwidth(worldPosition.xz));
    float fine = noise(worldPosition.xz * 3.7) - 0.5;
    float wide = noise(worldPosition.xz * 0.11) - 0.5;
    return green * (1.0 + fine * 0.1 * clamp(1.0 - step * 3.0, 0.0, 1.0) + wide * 0.06);
}

void main() {
    vec4 surface = tone * vertexColor;
    if (hasPicture) surface *= texture(picture, pictureUv);
    if (shading == 2) surface.rgb *= grass();
    if (surface.a < 0.01) discard;
    vec3 shown = surface.rgb;
    if (shading != 1) {
        vec3 normal = normalize(gl_FrontFacing ? worldNormal : -worldNormal);
        vec3 albedo = toLinear(surface.rgb) / 3.14159265;
        float sun = max(dot(normal, sunDirection), 0.0);
        float share = sun > 0.0 ? sunShare(normal) : 0.0;
        vec3 light = sunLight * (sun * share) + mix(groundLight, skyLight, normal.y * 0.5 + 0.5);
        vec3 towardsEye = normalize(eye - worldPosition);
        vec3 between = normalize(towardsEye + sunDirection);
        float spark = pow(max(dot(normal, between), 0.0), 40.0) * shine * share;
        shown = toScreen(film((albedo * light + spark * sunLight + toLinear(glow)) * exposure / 0.6));
    }
    float far = smoothstep(fogRange.x, fogRange.y, distance(eye, worldPosition));
    result = vec4(mix(shown, fogColor, far), surface.a);
}
