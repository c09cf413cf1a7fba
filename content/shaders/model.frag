in vec3 worldPosition;
in vec3 worldNormal;
in vec2 pictureUv;
in vec4 tone;  // the surface's own colour
in vec4 glow;  // w: how much it shines
in float isPictured;
out vec4 result;

uniform sampler2D picture;
uniform vec4 scroll;

#ifdef GRASS
uniform vec4 dark, light, wear, red;

// 0 in a dark stripe and 1 in a light one. The edges are soft where the camera is far away.
float stripes(float at) {
    float stripe = at * 0.05;
    float soft = fwidth(stripe) + 0.004;
    return clamp((abs(fract(stripe) * 2.0 - 1.0) - 0.5) / soft + 0.5, 0.0, 1.0);
}

// How worn the grass is, from 0 to 1: most in front of the goals, on the penalty spots and in the centre.
float worn(vec2 at) {
    vec2 side = vec2(abs(at.x), at.y);
    float goal = 1.0 - length((side - vec2(97.5, 0.0)) / vec2(5.5, 9.0));
    float spots = 1.0 - min(length(side), length(side - vec2(81.0, 0.0))) / 2.6;
    return clamp(max(goal, spots) * 1.6, 0.0, 1.0);
}

// The colour of the grass, mown in stripes of ten units in both directions. The picture has blades in its red channel,
// patches in green, and in blue how the wear frays.
vec3 grass() {
    vec2 at = worldPosition.xz;
    float blades = texture(picture, at * 0.21).r - 0.5;
    vec3 patches = texture(picture, at.yx * 0.0173).rgb - 0.5;
    vec3 green = mix(dark.rgb, light.rgb, stripes(at.x)) * mix(0.945, 1.05, stripes(at.y));
    green.r *= 1.0 + patches.g * 2.0 * red.x;
    if (abs(at.y) < 9.0) {  // elsewhere nothing is worn: this is left out for most points
        green = mix(green, wear.rgb, worn(at) * wear.a * clamp(0.75 + patches.b * 1.5, 0.0, 1.0));
    }
    vec2 beyond = abs(at) - vec2(100.0, 60.0);
    float edge = 1.0 - 0.22 * smoothstep(1.0, 12.0, max(beyond.x, beyond.y));
    return green * (1.0 + blades * 0.5 + patches.g * 0.16) * edge;
}
#endif

void main() {
    vec4 surface = tone;
#ifdef PICTURE
    vec4 seen = texture(picture, pictureUv + vec2(0.0, scroll.x));  // premultiplied
    surface *= mix(vec4(1.0), vec4(seen.rgb / max(seen.a, 0.004), seen.a), isPictured);
#endif
#ifdef GRASS
    surface.rgb *= grass();
#endif
#ifdef SHADOWED
#ifdef GRASS
    const vec3 normal = vec3(0.0, 1.0, 0.0);  // it lies flat
#else
    vec3 normal = normalize(gl_FrontFacing ? worldNormal : -worldNormal);
#endif
    vec3 around = skyShare(normal);
    vec3 towardsEye = normalize(eye.xyz - worldPosition);
    float facing = max(dot(normal, towardsEye), 0.0);
#ifdef SKINNED
    // Skin and cloth are soft: the sun reaches round their edges, and grass and sky tint them less.
    float sun = max((dot(normal, sunDirection.xyz) + 0.25) / 1.25, 0.0);
    around = mix(around, vec3(dot(around, vec3(0.2126, 0.7152, 0.0722))), 0.6) * 1.12;
    // A lamp beside the camera shines on whoever is filmed.
    around += (around * 0.5 + sunLight.rgb * 0.13) * facing * facing;
#else
    float sun = max(dot(normal, sunDirection.xyz), 0.0);
#endif
    sun *= sunShare(worldPosition + normal * 0.06);
    vec3 lit = toLinear(surface.rgb) * (sunLight.rgb * sun + around);
#ifndef GRASS
    lit += toLinear(glow.rgb);
    float spark = max(dot(normal, normalize(towardsEye + sunDirection.xyz)), 0.0);
    spark *= spark;
    spark *= spark;
    spark *= spark;
    float rim = 1.0 - facing;
#ifdef SKINNED
    const float edge = 0.30;
#else
    float edge = glow.w;
#endif
    lit += sunLight.rgb * (glow.w * spark * spark * sun) + skyLight.rgb * (edge * rim * rim * rim * (normal.y * 0.5 + 0.5));
#endif
    surface.rgb = toScreen(film(lit));
#endif
    result = vec4(inFog(surface.rgb, worldPosition) * surface.a, surface.a);
}
