in vec2 at;
out vec4 result;
uniform mat4 fromScreen;  // from a screen position to a direction in the world
uniform vec3 skyColor, cloudColor;
uniform sampler2D picture;  // red: cloud cover

void main() {
    vec3 ray = normalize((fromScreen * vec4(at, 1.0, 1.0)).xyz);
    float height = clamp(ray.y, 0.0, 1.0);
    vec3 sky = mix(mix(fogColor.rgb, cloudColor, 0.25), skyColor, clamp(height * 3.5, 0.0, 1.0));
    sky = mix(sky, skyColor * vec3(0.62, 0.82, 0.98), height);
    // Soft clouds on a high plane, thinner towards the horizon.
    vec2 drift = ray.xz / (height + 0.12) * vec2(0.07, 0.11) + vec2(0.75, 0.6);  // puts clouds above the far stand
    sky = mix(sky, cloudColor, texture(picture, drift).r * 0.75 * smoothstep(0.02, 0.16, height));
    float sun = max(dot(ray, sunDirection.xyz), 0.0);
    sun *= sun;
    sun *= sun;
    sky += cloudColor * vec3(1.0, 0.86, 0.6) * (sun * sun * 0.16);
    result = vec4(min(sky, 1.0), 1.0);
}
