in vec3 onMap;
in vec2 over;
in mediump vec4 inShade;
in mediump vec3 bySun, bend;
out vec4 result;

#ifdef GRASS
uniform sampler2D picture;  // red: blades of grass; green: patches; blue: frayed edges of worn areas
in vec2 onBlades, onPatches;
in mediump vec3 byBlades, byPatches, byWear;
#endif

void main() {
    float sun = sunShare(onMap, over);
    vec3 shown = inShade.rgb + sun * (bySun + sun * bend);
#ifdef GRASS
    vec2 patches = texture(picture, onPatches).gb;
    shown += texture(picture, onBlades).r * byBlades + patches.x * byPatches + min(patches.y * 1.5, 1.0) * byWear;
#endif
    result = vec4(shown, inShade.a);
}
