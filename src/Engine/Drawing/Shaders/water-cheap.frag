centroid in vec3 vWorld;
in float vHaze;
out vec4 color;
uniform vec3 uWaterColor;
uniform sampler2D uHeights, uMask;
void main() {
    float depth = vWorld.y - texture(uHeights, (onMap(vWorld.xz) + .5) / (uGroundSize + 1.)).r;
    if (depth < 0.) discard;
    float wave = sin(vWorld.x * 2.3 + uTime + sin(vWorld.z * 1.7)) * sin(vWorld.z * 2.9 - uTime * .8);
    vec3 lit = uWaterColor * mix(vec3(.20, .58, .55), vec3(.035, .20, .33), smoothstep(.05, .62, depth));
    lit = lit * (uSunColor * .34 * texture(uMask, onMap(vWorld.xz) / uGroundSize).r + uSkyColor * .75) + uSkyColor * .06;
    lit += smoothstep(.13, .07, depth + wave * .02) * .7 + max(wave - .8, 0.) * .5;
    color = vec4(tone(mix(lit, uHazeColor, vHaze * .35)), clamp(.4 + depth * 1.9, 0., .97));
}
