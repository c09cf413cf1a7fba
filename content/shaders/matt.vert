// Matt surfaces: grass, lines and stands. Their colours in shade and in sun are computed per vertex. The fragment
// shader only computes the share of sunlight.
#include "drawn.glsl"

out vec3 onMap;  // see onShadowMap
out vec2 over;   // see overField
out mediump vec4 inShade;      // premultiplied
out mediump vec3 bySun, bend;  // the light added by the sun; see matt.frag

// The colour of a surface with a share of the sunlight.
vec3 lit(vec3 surface, vec3 glow, vec3 facing, float share) {
    float sun = max(dot(facing, sunDirection.xyz), 0.0) * share;
    return toScreen(film(toLinear(surface) * (sunLight.rgb * sun + skyShare(facing)) + toLinear(glow)));
}

#ifdef GRASS
uniform vec4 dark, light, wear, patches, border, wet;
out vec2 onBlades, onPatches;                  // texture coordinates
out mediump vec3 byBlades, byPatches, byWear;  // colour added by each texture channel

// How worn the grass is, from 0 to 1: most inside and in front of the goals, on the penalty spots and in
// the centre.
float worn(vec2 at) {
    vec2 side = vec2(abs(at.x), at.y);
    float goal = 1.0 - length((side - vec2(97.5, 0.0)) / vec2(5.5, 9.0));
    float spots = 1.0 - min(length(side), length(side - vec2(81.0, 0.0))) / 2.6;
    float inside = min(min(106.0 - side.x, side.x - 96.0), 10.5 - abs(side.y)) * 0.5;
    return clamp(max(max(goal, spots) * 1.6, inside), 0.0, 1.0);
}

// How much wet blades of grass glisten in the four floodlights, from 0 to about 1.
float glistening(vec3 at) {
    vec3 mirrored = normalize(vec3(at.x - eye.x, eye.y, at.z - eye.z));  // the line of sight, reflected by the ground
    float sum = 0.0;
    for (int i = 0; i < 4; ++i) {
        vec3 lamp = vec3(i < 2 ? -140.0 : 140.0, 62.0, i % 2 == 0 ? -100.0 : 100.0);
        sum += pow(max(dot(mirrored, normalize(lamp - at)), 0.0), 16.0);
    }
    return sum;
}
#endif

void main() {
    vec3 at = (model * vec4(position, 1.0)).xyz, facing = normalize(mat3(model) * normal);
    int material = int(part - firstPart);
    vec4 surface = tones[material];
    vec3 glow = glows[material].rgb;
#ifdef GRASS
    vec2 beyond = abs(at.xz) - vec2(100.0, 60.0);
    surface.rgb *= mix(dark.rgb, light.rgb, color.r) * mix(0.965, 1.035, color.g);
    surface.rgb = mix(surface.rgb, border.rgb, border.a * smoothstep(1.0, 9.0, max(beyond.x, beyond.y)));
    // The floodlights shine at the middle of each half.
    vec2 fromPool = (abs(at.xz) - vec2(48.0, 0.0)) / vec2(75.0, 70.0);
    surface.rgb *= 1.0 + floodlights.x * (0.25 - min(dot(fromPool, fromPool), 1.0));
#else
    surface *= color;
#endif

    // A quadratic curve through the colours in the shade, in the shadow of the stands and in the sun.
    const float middle = 0.4;
    vec3 shade = lit(surface.rgb, glow, facing, 0.0), dim = lit(surface.rgb, glow, facing, middle);
    vec3 sunny = lit(surface.rgb, glow, facing, 1.0);
    bend = (mix(shade, sunny, middle) - dim) / (middle - middle * middle);
    bySun = sunny - shade - bend;
    float clear = surface.a * (1.0 - fogShare(at));
    bySun *= clear;
    bend *= clear;
    inShade = vec4(shade * clear + fogColor.rgb * (surface.a - clear), surface.a);
    onMap = onShadowMap(at + facing * 0.06);
    over = overField(at);

#ifdef GRASS
    onBlades = at.xz * 0.21;
    onPatches = at.zx * 0.0173;
    const float more = 0.15;
    float sun = pastStands(over);
    vec3 usual = lit(surface.rgb, glow, facing, sun);
    byBlades = (lit(surface.rgb * (1.0 + more), glow, facing, sun) - usual) * (0.5 / more * clear);
    byPatches = (lit(surface.rgb * (1.0 + more * patches.rgb), glow, facing, sun) - usual) * (clear / more);
    byWear = (lit(wear.rgb, glow, facing, sun) - usual) * (wear.a * worn(at.xz) * clear);
    // Wet grass reflects the sky at shallow angles, in some patches more than in others. At the shallowest angles, the
    // stands hide the sky.
    float steep = normalize(eye.xyz - at).y;
    vec3 shine = (fogColor.rgb - usual) * (wet.x * (1.0 - steep) * (1.0 - steep) * min(steep * 3.5, 1.0) * clear);
    inShade.rgb += 0.8 * shine;
    byBlades += 0.8 * shine;
    byPatches += 2.6 * shine;
    if (wet.x * floodlights.x > 0.0) {
        vec3 glints = sunLight.rgb * (wet.x * clear * glistening(at));
        inShade.rgb += 0.2 * glints;
        byBlades += 1.6 * glints;
    }
    inShade.rgb -= 0.5 * (byBlades + byPatches);
#endif
    gl_Position = viewProjection * vec4(at, 1.0);
}
