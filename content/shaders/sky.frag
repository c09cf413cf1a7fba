in vec2 at;
out vec4 result;
uniform mat4 fromScreen;  // of the camera's directions
uniform vec3 skyColor, fogColor, sunDirection;

void main() {
    vec4 far = fromScreen * vec4(at, 1.0, 1.0);
    vec3 ray = normalize(far.xyz / far.w);
    float height = clamp(ray.y, 0.0, 1.0);
    vec3 sky = mix(fogColor, skyColor, smoothstep(0.0, 0.35, height));
    sky = mix(sky, skyColor * vec3(0.72, 0.86, 0.98), smoothstep(0.3, 1.0, height));
    vec2 drift = ray.xz / (ray.y + 0.12);
    float cloud = noise(drift * 1.3) * 0.6 + noise(drift * 3.1) * 0.28 + noise(drift * 7.0) * 0.12;
    sky = mix(sky, vec3(1.0), smoothstep(0.52, 0.8, cloud) * 0.65 * smoothstep(0.02, 0.2, height));
    float sun = max(dot(ray, sunDirection), 0.0);
    sky += vec3(1.0, 0.88, 0.65) * (pow(sun, 12.0) * 0.12 + pow(sun, 900.0) * 0.8);
    result = vec4(min(sky, 1.0), 1.0);
}
