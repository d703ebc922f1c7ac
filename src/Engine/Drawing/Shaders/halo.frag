// The glow of the air around a lamp: white inside, amber at the rim.
in vec3 vShape;      // the place within the glow, and how far its middle is above the ground
in vec4 vColor;
out vec4 color;
uniform float uFinished;
void main() {
    float inner = max(1. - length(vShape.xy), 0.), above = smoothstep(0., .45, vShape.y + vShape.z);
    vec3 c = vColor.rgb * vColor.rgb * mix(vec3(1., .72, .42), vec3(1.1, 1., .8), inner);
    color = vec4(mix(c * 3.2, min(c * 1.6, vec3(1)), uFinished) * inner * inner * above * vColor.a * mix(.4, .48, uFinished), 0); // stronger in low quality, where bright places have no glow of their own
}
