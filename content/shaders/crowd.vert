// The crowd. Spectators are small and numerous, so they are lit per vertex.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 arm;  // x: 1 or -1 for an arm, otherwise 0; y: distance of its shoulder from the centre
layout(location = 3) in vec4 color;
layout(location = 6) in vec4 place;  // w: heading
layout(location = 7) in vec4 tint;   // w: a random number for this person, 0 to 1, or 1 to 2 for the second team's fans

uniform mat4 model;
layout(std140) uniform View { mat4 viewProjection; };
uniform vec4 cheer;  // x: time in seconds; yz: mood of each team's fans, -1 to 1; w: height of the last row

out vec3 shown;

// A random number for this person, from 0 to 1, which is different for each `which`.
float own(float which) { return fract(tint.w * which); }

void main() {
    float phase = tint.w * 6.28;
    float mood = tint.w < 1.0 ? cheer.y : cheer.z;
    float late = 0.6 * own(3.1), joy = max(mood, 0.0), grief = smoothstep(late, late + 0.4, -mood);
    vec3 at = position * vec3(1.0, 0.92 + 0.16 * own(17.3), 1.0);
    vec3 facing = normal;
    if (arm.x != 0.0) {  // rotate the arm around its shoulder, because a mirrored arm would be culled
        float lift = arm.x * 2.6 * smoothstep(0.25, 0.75, joy + 0.2 * (own(29.1) - 0.5));
        lift += arm.x * 0.25 * sin(cheer.x * 6.0 + phase) * joy;
        lift += arm.x * 3.3 * grief * step(0.5, own(13.7));  // hands on the head
        mat2 turn = mat2(cos(lift), sin(lift), -sin(lift), cos(lift));
        vec2 shoulder = vec2(arm.x * arm.y, 1.4);
        at.xy = shoulder + turn * (at.xy - shoulder);
        facing.xy = turn * facing.xy;
    }
    // All spectators sway, and one in four hops even in a neutral mood. Sad spectators sit down and bend forward.
    at.x += sin(cheer.x * 1.7 + phase) * 0.05 * at.y;
    float hop = max(joy, own(5.7) < 0.25 ? 0.35 * (1.0 - grief) : 0.0);
    at.y += abs(sin(cheer.x * 5.0 + phase)) * hop * 0.6 - 0.55 * grief;
    at.z += 0.25 * grief * max(at.y - 0.6, 0.0);

    float s = sin(place.w), c = cos(place.w);
    mat3 turn = mat3(c, 0, -s, 0, 1, 0, s, 0, c);
    vec4 there = model * vec4(turn * at + place.xyz, 1.0);
    facing = normalize(mat3(model) * (turn * facing));
    bool isTinted = min(color.r, min(color.g, color.b)) > 0.99;
    // Skin tones vary by person. White parts are clothes, which get the tint.
    vec3 surface = isTinted ? tint.rgb : color.rgb * (0.35 + 0.75 * own(7.3));
    vec3 light = sunLight.rgb * max(dot(facing, sunDirection.xyz), 0.0) + skyShare(facing);
    // The light is dimmer between the seats and in the last rows.
    light *= mix(0.42, 1.0, clamp(position.y / 1.3, 0.0, 1.0));
    light *= mix(1.0, 0.62, clamp(place.y / cheer.w, 0.0, 1.0)) * (0.86 + 0.28 * own(11.9));
    shown = mix(toScreen(film(toLinear(surface) * light)), fogColor.rgb, fogShare(there.xyz));
    gl_Position = viewProjection * there;
}
