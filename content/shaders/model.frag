in vec3 worldPosition;
in vec3 worldNormal;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;

uniform vec4 tone;  // the material's colour
uniform vec3 glow;
uniform float shine;
uniform sampler2D picture;

#ifdef GRASS
// Mown stripes ten units wide, with a little grain that fades where it would flicker.
vec3 grass() {
    vec2 at = worldPosition.xz;
    float stripe = at.x * 0.05;
    float soft = fwidth(stripe) + 0.004;
    float light = clamp((abs(fract(stripe) * 2.0 - 1.0) - 0.5) / soft + 0.5, 0.0, 1.0);
    vec3 green = mix(vec3(0.247, 0.612, 0.2), vec3(0.294, 0.671, 0.235), light);
    // Darker tufts here and there; finer ones show from near by.
    float pixel = length(fwidth(at));  // how much ground it covers
    float tufts = smoothstep(0.62, 0.95, noise(at * 2.9)) * clamp(1.4 - pixel * 4.0, 0.0, 1.0);
    float blades = (noise(at * vec2(17.0, 11.0)) - 0.5) * clamp(1.0 - pixel * 14.0, 0.0, 1.0);
    return green * (1.0 - tufts * 0.07 + blades * 0.09);
}
#endif

void main() {
    vec4 surface = tone * vertexColor;
#ifdef PICTURE
    vec4 seen = texture(picture, pictureUv);  // with its opacity in its colours
    if (seen.a < 0.01) discard;
    surface *= vec4(seen.rgb / seen.a, seen.a);
#endif
#ifdef GRASS
    surface.rgb *= grass();
#endif
#ifdef SHADOWED
    vec3 normal = normalize(gl_FrontFacing ? worldNormal : -worldNormal);
    vec3 around = skyShare(normal);
#ifdef SKINNED
    // Bodies are soft: the sun reaches round them, and grass and sky tint them less than a wall.
    float sun = max((dot(normal, sunDirection.xyz) + 0.25) / 1.25, 0.0);
    around = mix(around, vec3(dot(around, vec3(0.2126, 0.7152, 0.0722))), 0.6) * 1.12;
#else
    float sun = max(dot(normal, sunDirection.xyz), 0.0);
#endif
    sun *= sunShare(worldPosition + normal * 0.06);
    vec3 lit = toLinear(surface.rgb) * (sunLight.rgb * sun + around) + toLinear(glow);
#ifndef GRASS
    vec3 towardsEye = normalize(eye.xyz - worldPosition);
    float spark = max(dot(normal, normalize(towardsEye + sunDirection.xyz)), 0.0);
    spark *= spark;
    spark *= spark;
    spark *= spark;
    float rim = 1.0 - max(dot(normal, towardsEye), 0.0);
#ifdef SKINNED
    const float edge = 0.30;
#else
    float edge = shine;
#endif
    lit += sunLight.rgb * (shine * spark * spark * sun) + skyLight.rgb * (edge * rim * rim * rim * (normal.y * 0.5 + 0.5));
#endif
    surface.rgb = toScreen(film(lit));
#endif
    result = vec4(inFog(surface.rgb, worldPosition) * surface.a, surface.a);
}
