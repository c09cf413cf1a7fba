in vec2 pictureUv;
in vec4 tone;  // the surface's own colour
in float isPictured;
in mediump float fog;
#ifdef SHADOWED
in vec3 worldNormal;
in vec3 towardsEye, halfway;  // halfway: between the directions to the eye and to the sun
in mediump vec4 glow;         // emitted light, linear; w: specular strength
in vec3 onMap;                // see onShadowMap
in vec2 over;                 // see overField
#ifdef SKINNED
in mediump vec4 around;  // light from grass and sky; w: strength of the fill light in close-ups
#endif
#endif
out vec4 result;

uniform sampler2D picture;
uniform vec4 scroll;

void main() {
    vec4 surface = tone;
#ifdef PICTURE
    vec4 seen = texture(picture, pictureUv + vec2(0.0, scroll.x));  // premultiplied
    surface *= mix(vec4(1.0), vec4(seen.rgb / max(seen.a, 0.004), seen.a), isPictured);
#endif
#ifdef SHADOWED
    vec3 normal = normalize(gl_FrontFacing ? worldNormal : -worldNormal);
    float facing = max(dot(normal, towardsEye), 0.0);
    float sun = dot(normal, sunDirection.xyz);
#ifdef SKINNED
    sun = sun * 0.8 + 0.2;  // wrap lighting, because skin and cloth look soft
    // A light beside the camera illuminates people.
    float front = facing * facing;
    vec3 light = around.rgb + (around.rgb * 0.5 + sunLight.rgb * 0.2) * front;
    // Floodlights stand on all sides, so there is always one behind people.
    vec3 edge = skyLight.rgb * 0.30 + sunLight.rgb * floodlights.x;
#else
    vec3 light = skyShare(normal);
    vec3 edge = skyLight.rgb * glow.w;
#endif
    sun = max(sun, 0.0) * sunShare(onMap, over);
    float spark = max(dot(normal, halfway), 0.0);
    spark *= spark;
    spark *= spark;
    spark *= spark;
    float rim = 1.0 - facing;
    vec3 lit = toLinear(surface.rgb) * (sunLight.rgb * sun + light) + glow.rgb;
    lit += sunLight.rgb * (glow.w * spark * spark * sun) + edge * (rim * rim * rim * (normal.y * 0.5 + 0.5));
#ifdef SKINNED
    lit += surface.rgb * sunLight.rgb * (around.w * front * front);  // not toLinear, to brighten dark colours most
#endif
    surface.rgb = toScreen(film(lit));
#endif
    result = vec4(mix(surface.rgb, fogColor.rgb, fog) * surface.a, surface.a);
}
