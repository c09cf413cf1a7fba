// The crowd. Spectators are small and numerous, so they are lit per vertex.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
// An arm: x is 1 or -1, and y the distance of its shoulder from the centre. A head: x is 0, and y the height of its middle.
layout(location = 2) in vec2 part;
layout(location = 3) in vec4 color;
layout(location = 6) in vec4 place;  // w: heading
layout(location = 7) in vec4 tint;   // w: a random number for this person, 0 to 1, or 1 to 2 for the second team's fans

uniform mat4 model;
layout(std140) uniform View { mat4 viewProjection; };
uniform vec4 cheer;  // x: time in seconds; yz: mood of each team's fans, -1 to 1; w: height of the last row

out vec3 shown;
out vec3 face;   // xy: position on the face; z: distance above the hairline, which is negative on the face
out vec3 hair;   // colour of the hair, as a share of the skin's
out vec2 mouth;  // x: curvature, which is positive for a smile; y: how far it is open

// Colours of hair, as a share of the skin's. Only the first five occur with dark skin.
const vec3 black = vec3(0.14, 0.15, 0.2), darkBrown = vec3(0.3, 0.22, 0.18), grey = vec3(0.5, 0.66, 0.9);
const vec3 brown = vec3(0.5, 0.38, 0.3), blond = vec3(1.08, 0.87, 0.33), red = vec3(0.75, 0.34, 0.14);
const vec3 hairColors[10] = vec3[10](black, darkBrown, grey, black, darkBrown, brown, blond, red, brown, blond);

// A random number for this person, from 0 to 1, which is different for each `which`.
float own(float which) { return fract(tint.w * which); }

void main() {
    float phase = tint.w * 6.28;
    float mood = tint.w < 1.0 ? cheer.y : cheer.z;
    float late = 0.6 * own(3.1), joy = max(mood, 0.0), grief = smoothstep(late, late + 0.4, -mood);
    vec3 at = position * vec3(1.0, 0.92 + 0.16 * own(17.3), 1.0);
    vec3 facing = normal;
    if (part.x != 0.0) {  // rotate the arm around its shoulder, because a mirrored arm would be culled
        float lift = part.x * 2.6 * smoothstep(0.25, 0.75, joy + 0.2 * (own(29.1) - 0.5));
        lift += part.x * 0.25 * sin(cheer.x * 6.0 + phase) * joy;
        lift += part.x * 3.3 * grief * step(0.5, own(13.7));  // hands on the head
        mat2 turn = mat2(cos(lift), sin(lift), -sin(lift), cos(lift));
        vec2 shoulder = vec2(part.x * part.y, 1.4);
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
    // The fragment shader paints hair, eyes and mouth on the head. The hairline is higher in front than at the back.
    bool isHead = part.x == 0.0 && part.y > 0.0;
    float height = position.y - part.y;
    face = isHead ? vec3(position.x, height, height - 0.55 * position.z - 0.02) : vec3(0.0, 9.0, -9.0);
    hair = hairColors[int(own(23.9) * (own(7.3) < 0.4 ? 4.99 : 9.99))];
    mouth = vec2(1.5 - 3.0 * grief, 0.035 + 0.07 * joy);

    bool isTinted = min(color.r, min(color.g, color.b)) > 0.99;
    // Skin tones vary by person. White parts are clothes, which get the tint.
    vec3 surface = isTinted ? tint.rgb : color.rgb * (0.45 + 0.65 * own(7.3));
    float sun = max(dot(facing, sunDirection.xyz), 0.0) * pastStands(overField(there.xyz));
    vec3 light = (sunLight.rgb * sun + skyShare(facing)) * (1.0 - 0.75 * floodlights.x);
    // The light is dimmer between the seats and in the last rows.
    light *= mix(0.42, 1.0, clamp(position.y / 1.3, 0.0, 1.0));
    light *= mix(1.0, 0.62, clamp(place.y / cheer.w, 0.0, 1.0)) * (0.86 + 0.28 * own(11.9));
    if (isHead) light *= vec3(1.6, 1.4, 1.25);  // so that faces can be seen at night
    shown = mix(toScreen(film(toLinear(surface) * light)), fogColor.rgb, fogShare(there.xyz));
    gl_Position = viewProjection * there;
}
