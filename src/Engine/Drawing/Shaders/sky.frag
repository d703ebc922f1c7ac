in vec2 vAt;
out vec4 color;
uniform mat4 uBack;
uniform float uFinished;
uniform vec4 uDisc;
uniform float uLamps;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5); }
float noise(vec2 p) {
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3. - 2. * f);
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), f.x), mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), f.x), f.y);
}

void main() {
    vec4 far = uBack * vec4(vAt * 2. - 1., 1, 1);
    vec3 view = normalize(far.xyz - uCamera * far.w); // written this way because the far plane of a mirror image is slanted and partly lies beyond infinity
    vec3 sky = mix(uHazeColor, mix(uHazeColor, uSkyColor * 1.25, .65), smoothstep(-.02, .20, view.y));
    sky = mix(sky, uSkyColor * vec3(.42, .62, .95), smoothstep(.16, .8, view.y));
    if (uDisc.w > 0.) {
        float away = acos(clamp(dot(view, normalize(uDisc.xyz)), -1., 1.));
        vec3 glow = uHazeColor * vec3(1.5, 1.25, .9);
        sky += glow * (exp(-away * 5.) * .55 + exp(-away * 2.5 - abs(view.y) * 12.) * .1); // round the disc, and along the horizon
        vec3 middle = normalize(uDisc.xyz), aside = normalize(cross(vec3(0, 1, 0), middle));
        vec2 at = vec2(dot(view, aside), dot(view, cross(middle, aside))) / sin(uDisc.w);   // 1 at the rim of the sun or moon
        vec3 cream = vec3(1.45, 1.20, .82) * (.55 + .45 * max(uHazeColor.r, .6)), peach = mix(cream, uHazeColor * 1.25, .7);
        vec2 thin = abs(at.yy - vec2(-.34, -.02) - .02 * sin(at.x * vec2(3., 4.) + vec2(0, 2))); // two thin clouds in front of it
        vec2 bars = smoothstep(vec2(.055, .035), vec2(.02, .01), thin) * smoothstep(vec2(1.25, .75), vec2(.5, .2), abs(at.x + vec2(.25, -.4)));
        float high = smoothstep(-.8, .6, at.y); // below, the disc sinks into the haze
        sky = mix(sky, mix(peach, cream * 1.08, high), smoothstep(uDisc.w, uDisc.w - .006, away) * mix(.75, .95, high));
        sky = mix(sky, uHazeColor * vec3(.86, .80, .86), max(bars.x, bars.y) * .5);
    }
    float towardsSun = max(dot(view, uSun), 0.);
    sky += vec3(1., .7, .4) * (pow(towardsSun, 6.) * .16 + pow(towardsSun, 200.) * 1.2);
    if (view.y > .02) {
        vec2 p = view.xz / (view.y + .12) * 1.1 + uTime * .004;
        float cloud = noise(p) * .5 + noise(p * 2.1 + 3.) * .27 + noise(p * 4.3) * .15 + noise(p * 9.) * .08;
        float cover = smoothstep(.52, .70, cloud) * smoothstep(.02, .16, view.y);
        vec3 lit = mix(vec3(1.05, .98, .92), vec3(.70, .76, .90), smoothstep(.5, .85, cloud) * .6) * mix(vec3(1), uHazeColor * 1.15, min(uLamps, 1.) * .8);
        sky = mix(sky, lit, cover * .85);
    }
    vec3 finished = sky * .86;
    finished /= max(max(finished.r, finished.g), 1.); // cut off one by one, the colours of the sun would turn lemon yellow
    color = vec4(uFinished > .5 ? sqrt(finished) : sky, 1);
}
