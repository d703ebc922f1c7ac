in vec2 vAt;
out vec4 color;
uniform mat4 uBack;
uniform float uFinished;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5); }
float noise(vec2 p) {
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3. - 2. * f);
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), f.x), mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), f.x), f.y);
}

void main() {
    vec4 far = uBack * vec4(vAt * 2. - 1., 1, 1);
    vec3 view = normalize(far.xyz / far.w - uCamera);
    vec3 sky = mix(uHazeColor, vec3(.34, .62, .88), smoothstep(-.02, .22, view.y));
    sky = mix(sky, vec3(.10, .30, .66), smoothstep(.18, .8, view.y));
    float towardsSun = max(dot(view, uSun), 0.);
    sky += vec3(1., .7, .4) * (pow(towardsSun, 6.) * .16 + pow(towardsSun, 200.) * 1.2);
    if (view.y > .02) {
        vec2 p = view.xz / (view.y + .12) * 1.1 + uTime * .004;
        float cloud = noise(p) * .5 + noise(p * 2.1 + 3.) * .27 + noise(p * 4.3) * .15 + noise(p * 9.) * .08;
        float cover = smoothstep(.52, .70, cloud) * smoothstep(.02, .16, view.y);
        sky = mix(sky, mix(vec3(1.05, .98, .92), vec3(.70, .76, .90), smoothstep(.5, .85, cloud) * .6), cover * .85);
    }
    color = vec4(uFinished > .5 ? sqrt(clamp(sky * .86, 0., 1.)) : sky, 1);
}
