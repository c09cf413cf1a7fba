in vec3 worldPosition;
in vec3 worldNormal;
in vec2 pictureUv;
in vec4 tone;  // the surface's own colour
in vec4 glow;  // w: how much it shines
in float isPictured;
in mediump float fog;
#ifdef SHADOWED
in vec3 onMap;
in vec2 over;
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
    sun *= sunShare(onMap, over);
    vec3 lit = toLinear(surface.rgb) * (sunLight.rgb * sun + around);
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
    surface.rgb = toScreen(film(lit));
#endif
    result = vec4(mix(surface.rgb, fogColor.rgb, fog) * surface.a, surface.a);
}
