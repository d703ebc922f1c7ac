centroid in vec3 vWorld;
out vec4 color;
uniform vec3 uWaterColor;
uniform sampler2D uDepths, uReflection;
uniform float uReflects;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5); }
float noise(vec2 p) {
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3. - 2. * f);
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), f.x), mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), f.x), f.y);
}

void main() {
    float depth = texture(uDepths, onMap(vWorld.xz) / uGroundSize).r;
    if (depth < 0.) discard;
    vec2 p = vWorld.xz;
    float one = noise(p * 1.6 + vec2(uTime * .35, -uTime * .2)), two = noise(p * 3.1 - vec2(uTime * .3, uTime * .25));
    float far = smoothstep(25., 50., distance(vWorld, uCamera));
    vec3 normal = normalize(vec3((one - .5) * .35 + (two - .5) * .22, 1.4, (two - .5) * .35 - (one - .5) * .22) * mix(vec3(1), vec3(.4, 1, .4), far)); // calmer in the distance, where waves are smaller than pixels
    float breeze = smoothstep(.35, .70, noise(p * .28 + vec2(uTime * .05, -uTime * .03))); // gusts of wind, because ripples everywhere would look like a net
    vec3 lit = uWaterColor * mix(vec3(.20, .58, .55), vec3(.035, .20, .33), smoothstep(.05, .62, depth));
    float sunlit = sunOn(uMask, p) * actorShadow(vWorld) * clouds(p);
    vec3 toCamera = normalize(uCamera - vWorld);
    float facing = max(dot(normal, toCamera), 0.);
    float mirror = .03 + .97 * pow(1. - facing, 5.);
    float least = mix(.25, .11, smoothstep(.50, .70, facing)); // seen from above, the water mirrors less
    vec2 at = gl_FragCoord.xy / uScreen; // waves move the mirror image up and down, hardly sideways
    vec3 seen = (texture(uReflection, at + normal.xz * vec2(.012, .05)).rgb + texture(uReflection, at + vec2(-normal.z * .010, normal.x * .09 + .008)).rgb) * .5;
    lit = lit * mix(.86, 1.12, breeze) * (uSunColor * .34 * sunlit + uSkyColor * .75) + mix(mix(uSkyColor, uHazeColor, .5) * 1.3, seen, uReflects) * mix(mirror, min(least + mirror * 1.5, .8), uReflects);
    float gold = smoothstep(.56, .84, one * .25 + two * .75) * mix(1.9, .8, far);
    vec3 lamps = lampsOn(uLampLight, p + normal.xz * 2.) * uLamps * vec3(1.7, 1.1, .4) * (.7 + gold);
    lit = lit * (1. - min(lamps.r, 1.) * vec3(.1, .3, .75)) + lamps; // takes away blue under lamps, which would turn their golden light pink
    lit += uSunColor * pow(max(dot(normal, normalize(toCamera + uSun)), 0.), 240.) * 1.5 * sunlit;
    float wave = noise(vec2((p.x - p.y) * .42 + uTime * .22, (p.x + p.y) * 1.9 + one * 1.1)) * .86 + two * .14; // drifting lines across the picture
    float ripple = smoothstep(.66, .80, wave) * mix(.09, .20, breeze) / max(uSunColor.r, 1.) * smoothstep(.1, .4, depth);
    float shore = depth + (two - .5) * .10;
    float foam = smoothstep(.06, .0, abs(shore - .08)) * .6 + smoothstep(.035, .0, abs(shore - .20 - .03 * sin(uTime * 1.4))) * smoothstep(.42, .62, one) * .35;
    lit += (uSunColor * sunlit * .35 + uSkyColor * .6) * (clamp(foam, 0., 1.) * .8 + ripple);
    float cover = clamp(smoothstep(0., .60, depth) * .55 + .36 + foam * .5, 0., .97) * smoothstep(0., .10, depth);
    color = vec4(haze(lit, vWorld), cover);
}
