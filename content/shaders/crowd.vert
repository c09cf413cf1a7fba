// The crowd. Spectators are small and numerous, so they are lit per vertex.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
// An arm: x is 1 or -1, and y the distance of its shoulder from the centre. A head: x is 0, and y the height of its
// middle. A cloth, which becomes a scarf or a flag: x is 0, and y the negative distance of the shoulder.
layout(location = 2) in vec2 part;
layout(location = 3) in vec4 color;
layout(location = 6) in vec4 place;  // w: heading
// w: a random number for this person, 0 to 1, plus 1 for the second team's fans, plus 2 for ultras
layout(location = 7) in vec4 tint;

uniform mat4 model;
layout(std140) uniform View { mat4 viewProjection; };
uniform vec4 cheer;  // x: time in seconds; yz: mood of each team's fans, -1 to 1; w: height of the last row
uniform vec4 firstScarfColor, secondScarfColor;  // each team's second colour on scarves and flags; `tint` is the first

// The mouth is in the last components, because phones write four components as fast as three.
out vec4 shown;  // w: how far the mouth is open
// xy: position on the face; z: distance above the hairline, which is negative on the face; w: curvature of the mouth,
// which is positive for a smile
out vec4 face;
out vec3 hair;  // colour of the hair, or the second colour of a cloth

// Colours of hair, as a share of the skin's. Only the first five occur with dark skin.
const vec3 black = vec3(0.14, 0.15, 0.2), darkBrown = vec3(0.3, 0.22, 0.18), grey = vec3(0.5, 0.66, 0.9);
const vec3 brown = vec3(0.5, 0.38, 0.3), blond = vec3(1.08, 0.87, 0.33), red = vec3(0.75, 0.34, 0.14);
const vec3 hairColors[10] = vec3[10](black, darkBrown, grey, black, darkBrown, brown, blond, red, brown, blond);

// A random number for this person, from 0 to 1, which is different for each `which`.
float own(float which) { return fract(tint.w * which); }

void main() {
    bool isSecondTeam = mod(tint.w, 2.0) >= 1.0, isUltra = tint.w >= 2.0;
    float mood = isSecondTeam ? cheer.z : cheer.y, phase = tint.w * 6.28;
    float late = 0.6 * own(3.1), joy = max(mood, 0.0), grief = smoothstep(late, late + 0.4, -mood);
    // Most people sit until the ball is near a goal.
    float sits = own(5.7) < 0.3 ? grief : max(grief, 1.0 - smoothstep(0.2, 0.5, joy + 0.2 * own(3.1)));
    float hops = joy * (1.0 - sits), arms = smoothstep(0.25, 0.75, joy + 0.2 * (own(29.1) - 0.5)), scarf = 0.0;
    float sadness = smoothstep(0.0, 0.3, -mood);  // unlike `grief`, begins at the same time for everybody
    if (isUltra) {  // they stand, and jump in sync from time to time. After a goal, they hold up scarves.
        float song = sin(cheer.x * 0.2513 + (isSecondTeam ? 2.0 : 0.0)) * (1.0 - sadness);
        phase = 0.8 * own(31.7);
        sits = grief;
        hops = max(hops, smoothstep(0.0, 0.2, song));
        if (own(43.1) < 0.75) scarf = smoothstep(0.85, 1.0, joy);
        arms = max(arms, max(own(29.1) < 0.5 ? hops : 0.0, scarf));
    }

    bool isCloth = part.y < 0.0, hasFlag = isUltra && own(41.9) < 0.08 && place.y > 0.25 * cheer.w;
    bool isFlag = isCloth && hasFlag, isPole = part.x > 0.0 && hasFlag;  // the pole is a long arm
    vec3 at = position, facing = normal;
    if (isFlag) {
        at = vec3(2.76 + 2.2 * position.x, -2.3 + 1.3 * position.y, 0.0);
        at.z = 0.2 * sin(cheer.x * 5.0 + phase * 9.0 - 2.0 * position.x) * (position.x + 1.0);
    } else if (isCloth) {  // a scarf between the hands, which is hidden in the body when it isn't held up
        at = vec3(0.85 * position.x, 2.62 + 0.2 * position.y + 0.08 * abs(position.x), 0.15);
        at = mix(vec3(0.0, 1.2, 0.0), at, scarf);
    }
    float side = isFlag ? 1.0 : part.x;
    if (side != 0.0) {  // rotate the arm around its shoulder, because a mirrored arm would be culled
        vec2 shoulder = vec2(side * abs(part.y), 1.4);
        float lift = 2.6 * arms + 0.3 * scarf + 0.25 * sin(cheer.x * 6.0 + phase) * max(joy, hops) * (1.0 - scarf);
        lift += 3.3 * grief * step(0.5, own(13.7));  // hands on the head
        float size = 1.0;
        if (isFlag || isPole) {
            lift = 3.14 + 0.4 * sin(cheer.x * 1.9 + phase * 9.0);
            size = 1.0 - grief;
        }
        if (!isFlag) at.y = shoulder.y + (at.y - shoulder.y) * (isPole ? 6.0 : 1.0 + 0.35 * scarf);
        mat2 turn = mat2(cos(lift), side * sin(lift), -side * sin(lift), cos(lift));
        at.xy = shoulder + turn * (at.xy - shoulder) * size;
        facing.xy = turn * facing.xy;
    }
    // Everybody has a different build, and sways. Sad spectators bend forward.
    at *= vec3(0.9 + 0.25 * own(19.3), 0.9 + 0.18 * own(17.3), 1.0);
    at.x += sin(cheer.x * 1.7 + phase) * 0.05 * at.y;
    at.y += abs(sin(cheer.x * 5.0 + phase)) * hops * 0.6 - 0.55 * sits;
    at.z += 0.25 * grief * max(at.y - 0.6, 0.0);

    float s = sin(place.w), c = cos(place.w);
    mat3 turn = mat3(c, 0, -s, 0, 1, 0, s, 0, c);
    vec4 there = model * vec4(turn * at + place.xyz, 1.0);
    facing = normalize(mat3(model) * (turn * facing));
    // The fragment shader paints hair, eyes and mouth on the head. The hairline is higher in front than at the back.
    bool isHead = part.x == 0.0 && part.y > 0.0;
    float height = position.y - part.y;
    face.xyz = isHead ? vec3(position.x, height, height - 0.55 * position.z - 0.02) : vec3(0.0, 9.0, -9.0);
    face.w = 1.5 - 3.0 * sadness;

    bool isTinted = min(color.r, min(color.g, color.b)) > 0.99;
    // Skin tones vary by person. White parts are clothes, which get the tint.
    vec3 surface = isPole ? vec3(0.8) : isTinted ? tint.rgb : color.rgb * (0.45 + 0.65 * own(7.3));
    float sun = dot(facing, sunDirection.xyz);
    sun = (isCloth ? abs(sun) : max(sun, 0.0)) * pastStands(overField(there.xyz));  // light shines through cloth
    vec3 light = (sunLight.rgb * sun + skyShare(facing)) * (1.0 - 0.75 * floodlights.x);
    // The light is dimmer between the seats and in the last rows.
    light *= mix(0.42, 1.0, isCloth ? 1.0 : clamp(position.y / 1.3, 0.0, 1.0));
    light *= mix(1.0, 0.62, clamp(place.y / cheer.w, 0.0, 1.0)) * (0.86 + 0.28 * own(11.9));
    if (isHead) light *= vec3(1.6, 1.4, 1.25);  // so that faces can be seen at night
    float fog = fogShare(there.xyz);
    shown = vec4(mix(toScreen(film(toLinear(surface) * light)), fogColor.rgb, fog), 0.035 + 0.07 * joy);
    hair = shown.rgb * hairColors[int(own(23.9) * (own(7.3) < 0.4 ? 4.99 : 9.99))];
    if (isCloth) {  // the middle third has one of the team's colours, and the rest has the other
        face.xyz = vec3(0.0, 9.0 + position.x, (own(47.3) < 0.5 ? 1.0 : -1.0) * (0.33 - abs(position.x)));
        vec3 second = (isSecondTeam ? secondScarfColor : firstScarfColor).rgb;
        hair = mix(toScreen(film(toLinear(second) * light)), fogColor.rgb, fog);
    }
    gl_Position = viewProjection * there;
}
