// People are small and many: their light is computed at the corners.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 3) in vec4 color;
layout(location = 6) in vec4 place;  // and heading
layout(location = 7) in vec4 tint;   // and phase

uniform mat4 model;
layout(std140) uniform View { mat4 viewProjection; };
uniform vec2 cheer;  // time, excitement

out vec3 shown;

void main() {
    float s = sin(place.w), c = cos(place.w);
    mat3 turn = mat3(c, 0, -s, 0, 1, 0, s, 0, c);
    float jump = abs(sin(cheer.x * 5.0 + tint.w * 6.28)) * cheer.y * 0.6;
    vec4 at = model * vec4(turn * position + place.xyz + vec3(0.0, jump, 0.0), 1.0);
    vec3 facing = normalize(mat3(model) * (turn * normal));
    bool isTinted = min(color.r, min(color.g, color.b)) > 0.99;
    // Skin comes in as many tones as people do.
    vec3 surface = isTinted ? tint.rgb : color.rgb * (0.35 + 0.75 * fract(tint.w * 7.3));
    vec3 light = sunLight.rgb * max(dot(facing, sunDirection.xyz), 0.0) + skyShare(facing);
    shown = inFog(toScreen(film(toLinear(surface) * light)), at.xyz);
    gl_Position = viewProjection * at;
}
