in vec4 shown;
in vec4 face;
in vec3 hair;
out vec4 result;

void main() {
    // How far the pixel is inside an eye, the mouth and the hair. It is negative outside.
    vec2 toEye = vec2(abs(face.x) - 0.15, face.y);
    vec2 toMouth = vec2(face.x, face.y + 0.2 - face.w * face.x * face.x);
    float eye = 0.035 - dot(toEye * toEye, vec2(7.0, 4.0));
    float lips = shown.w - dot(toMouth * toMouth, vec2(1.5, 18.0));

    vec2 inside = vec2(max(eye, lips), face.z);
    vec2 share = clamp(inside / (fwidth(face.y) * 1.5 + 0.00001) + 0.5, 0.0, 1.0);  // edges are as wide as a pixel
    result = vec4(mix(mix(shown.rgb, vec3(0.1, 0.04, 0.04), share.x), hair, share.y), 1.0);
}
