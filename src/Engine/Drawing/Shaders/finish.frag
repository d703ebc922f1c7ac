in vec2 vAt;
out vec4 color;
uniform sampler2D uFrom, uGlow;
uniform vec4 uGrade;        // exposure, saturation, how much the corners darken, strength of the glow
uniform float uGraded;
uniform float uOpaque;       // 0 for figures in windows, whose background stays transparent; there a strong glow would bleach their eyes
void main() {
    vec3 c = texture(uFrom, vAt).rgb + texture(uGlow, vAt).rgb * uGrade.w * mix(.12, 1., uOpaque);
    c *= uGrade.x * .86;
    c = (c * (1. + c / 9.)) / (1. + c * .62);
    c = creamy(c);
    if (uGraded > .5) {
        float luma = dot(c, vec3(.2126, .7152, .0722));
        c = mix(vec3(luma), c, uGrade.y);
        c *= mix(vec3(.93, .97, 1.10), vec3(1.03, 1.0, .95), smoothstep(.02, .55, luma)); // makes shade bluer and light warmer
        c *= 1. - uGrade.z * smoothstep(.25, .85, length((vAt - .5) * vec2(1.15, 1.)));
    }
    c = pow(clamp(c, 0., 1.), vec3(1. / 2.2));
    if (uGraded > .5) c = mix(c, c * c * (3. - 2. * c), .34);
    color = vec4(c, max(uOpaque, texture(uFrom, vAt).a));
}
