centroid in vec3 vWorld;
in float vHaze;
out vec4 color;
uniform vec3 uWaterColor;
uniform sampler2D uDepths, uMask;
void main() {
    float depth = texture(uDepths, onMap(vWorld.xz) / uGroundSize).r;
    if (depth < 0.) discard;
    vec3 lit = uWaterColor * mix(vec3(.20, .58, .55), vec3(.035, .20, .33), smoothstep(.05, .62, depth));
    lit = lit * (uSunColor * .34 * sunOn(uMask, vWorld.xz) + uSkyColor * .75) + mix(uSkyColor, uHazeColor, .25) * .12;
    lit += lampsOn(uLampLight, vWorld.xz) * uLamps;
    vec2 p = vWorld.xz + vec2(sin(vWorld.z * 1.3 + uTime * .5), sin(vWorld.x * 1.1 - uTime * .4)) * .7;
    float wave = sin(p.x * 1.9 + uTime * .3) * sin(p.y * 2.3 - uTime * .2);
    float across = vWorld.x - vWorld.z, up = vWorld.x + vWorld.z; // drifting lines across the picture
    float stroke = sin(up * 2.6 + sin(across * .7 + uTime * .4) * 1.6) * (.5 + .5 * sin(across * .9 + sin(up * 1.3) * 2. + uTime * .25));
    lit += (uSunColor * .25 + uSkyColor * .5) * (smoothstep(.05, .0, abs(depth - .09 - wave * .03)) * .3 + smoothstep(.45, .95, stroke) * .07);
    color = vec4(tone(mix(lit, uHazeColor, vHaze * .15)), min(.4 + depth * 1.1, .97) * smoothstep(0., .12, depth));
}
