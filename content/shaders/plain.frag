// Lines, trails and particles.
in vec3 worldPosition;
in vec2 pictureUv;
in vec4 vertexColor;
out vec4 result;
uniform sampler2D picture;

void main() {
#ifdef SOFT
    // A round spot that fades towards its edge. Additive spots (alpha 0) fade faster.
    float inside = max(1.0 - dot(pictureUv, pictureUv), 0.0);
    inside *= inside;
    result = vertexColor * (vertexColor.a > 0.0 ? inside : inside * inside);
#else
    vec4 color = vec4(vertexColor.rgb, 1.0) * vertexColor.a;
#ifdef BAND
    // A line. pictureUv.x is half its width, pictureUv.y the distance from its centre. Lines thinner than a pixel
    // become more transparent instead.
    float pixel = max(length(vec2(dFdx(pictureUv.y), dFdy(pictureUv.y))), 0.00001);
    color *= clamp((pictureUv.x - abs(pictureUv.y)) / pixel + 0.5, 0.0, min(pictureUv.x * 2.0 / pixel, 1.0));
#ifdef SHADOWED
    color.rgb *= 0.45 + 0.55 * sunShare(onShadowMap(worldPosition), overField(worldPosition));
#endif
#elif defined PICTURE
    color *= texture(picture, pictureUv);
#else
    color *= 1.0 - smoothstep(0.7, 1.0, length(pictureUv - 0.5) * 2.0);
#endif
    if (color.a < 0.004) discard;
    result = color;
#endif
}
