uniform sampler2DShadow uSunDepth, uActorDepth;
uniform sampler2D uMask;    // how much sun and open sky each place on the ground gets

uniform sampler2D uLampLight; // the light of all lamps, seen from above
uniform float uLamps;
uniform vec3 uHero;         // the place of the player's character

// the light is read a little further on in the direction that the surface faces, so that sides towards a lamp are brighter
vec3 lamps(vec3 world, vec3 normal) {
    vec3 light = texture(uLampLight, onMap(world.xz + normal.xz * .8) / uGroundSize).rgb * 8.;
    light *= exp(-max(world.y - 3., 0.) * .9) / (1. + max(light.r, light.b) * .6); // several lamps together don't get too bright
    float near = max(1. - distance(world, uHero) / 3., 0.) * step(.1, uFocus);     // the player's character always has a little light around them
    return (light + vec3(1., .66, .34) * .8 * near * near) * min(uLamps, 1.);
}

const vec2 DISC[8] = vec2[8](vec2(-.33, .12), vec2(.38, -.24), vec2(.05, .62), vec2(-.72, -.36), vec2(.77, .36), vec2(-.55, .71), vec2(.16, -.78), vec2(-.1, -.15));

float shadow(sampler2DShadow depth, vec3 at, float radius, int samples) {
    float lit = 0.;
    for (int i = 0; i < samples; i++) lit += texture(depth, vec3(at.xy + DISC[i] * radius, at.z));
    return lit / float(samples);
}

bool outside(vec3 at) { return any(greaterThan(abs(at - .5), vec3(.499))); }

float actorShadow(vec3 world) {
    vec3 at = (uActorMap * vec4(world, 1)).xyz * .5 + .5;
    return outside(at) ? 1. : shadow(uActorDepth, at, .0016, uShadowSamples > .5 ? 6 : 1);
}

float thingShadow(vec3 world, vec3 normal) {
    vec3 at = (uSunMap * vec4(world + normal * .05, 1)).xyz * .5 + .5;
    return outside(at) ? 1. : shadow(uSunDepth, at - vec3(0, 0, .0006), .0011, uShadowSamples > .5 ? 5 : 1);
}

vec3 haze(vec3 color, vec3 world) {
    vec3 view = world - uCamera;
    float far = length(view);
    float share = 1. - exp(-pow(max(far - uHaze.x, 0.) * uHaze.y, 1.35));
    share *= uHaze.z * exp(-max(world.y - 1., 0.) * uHaze.w);
    float towardsSun = pow(max(dot(view / far, uSun), 0.), 3.);
    return mix(color, mix(uHazeColor, vec3(1., .80, .55), towardsSun * .5), share);
}

// Shadows of clouds: wide, soft and slow, so that meadows aren't equally bright all over. There are none in houses and in windows.
float clouds(vec2 place) {
    vec2 p = place * .09 + uTime * vec2(.021, .013);
    float cover = sin(p.x + p.y * .6) * sin(p.y * 1.3 - p.x * .5);
    return mix(1.05, .60, smoothstep(.15, .8, cover) * step(.1, uFocus) * step(uHaze.z, .99));
}

// Additional sunlight on figures: a bright edge when the sun is behind them, a warm line between light and shade, and a ring of light on hair.
vec3 modelled(vec3 albedo, vec3 normal, vec3 world, float gloss) {
    vec3 view = normalize(world - uCamera);
    float facing = dot(normal, uSun), edge = 1. - max(dot(normal, -view), 0.), behind = max(dot(view, uSun), 0.);
    vec3 light = (albedo + .22) * smoothstep(.22, .85, edge) * clamp(facing + .6, 0., 1.) * behind * behind * 3.8;
    light += albedo * vec3(.16, .02, .0) * smoothstep(.35, .0, abs(facing));
    if (abs(gloss - .25) < .02) light += (albedo + .05) * .55 * smoothstep(.16, .0, abs(normal.y - .62 + .05 * sin(normal.x * 14.)));
    return light;
}

// The light on a surface: warm sunlight with soft transitions, blue shade, and a rim lit by the sky.
vec3 shade(vec3 albedo, vec3 normal, float open, float sunlit, float gloss, vec3 world, float rim) {
    float facing = clamp((dot(normal, uSun) + .18) / 1.18, 0., 1.);
    facing = facing * facing * (3. - 2. * facing) * .45 + facing * .55;
    sunlit *= clouds(world.xz);
    vec3 ambient = mix(uBounceColor, uSkyColor, normal.y * .5 + .5) * open;
    vec3 toCamera = normalize(uCamera - world);
    vec3 halfway = normalize(toCamera + uSun);
    float shine = pow(max(dot(normal, halfway), 0.), mix(12., 70., gloss)) * gloss * 1.1;
    vec3 color = albedo * (uSunColor * facing * sunlit * mix(.55, 1., open) + ambient + lamps(world, normal) * mix(.4, 1., open));
    color += uSunColor * shine * sunlit * mix(vec3(1), albedo, .5) * .8;
    float edge = pow(1. - max(dot(normal, toCamera), 0.), 3.) * (normal.y * .5 + .5);
    return color + uSkyColor * edge * (rim + gloss * .5) * open;
}
