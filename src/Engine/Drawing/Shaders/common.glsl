// What every shader of the world knows. Sizes are world units, light is linear.
uniform mat4 uViewProjection;
uniform mat4 uSunMap;       // world to the depth of things that stand still
uniform mat4 uActorMap;     // world to the depth of things that move
uniform vec3 uCamera;
uniform vec2 uScreen;
uniform float uTime;
uniform float uGroundSize;

// beyond its border what lies there goes on, winding a little, as the heights do
vec2 onMap(vec2 place) {
    vec2 border = clamp(place, 0., uGroundSize);
    return clamp(border + sin((place - border).yx * .7) * 1.2, 0., uGroundSize);
}

// the sun and the lamps on the water: what stands on the map throws no mirrored shadow or light beyond its border
float beyond(vec2 place) {
    vec2 away = max(-place, place - uGroundSize);
    return smoothstep(0., 3., max(away.x, away.y));
}
float sunOn(sampler2D mask, vec2 place) { return mix(texture(mask, onMap(place) / uGroundSize).r, 1., beyond(place)); }
vec3 lampsOn(sampler2D light, vec2 place) { return texture(light, onMap(place) / uGroundSize).rgb * vec3(.5, .58, .34) * (1. - beyond(place)); }

// a picture of the ground; outwards nothing changes, so that its size on the screen can't be told there, and is given for both directions
vec3 lying(sampler2D picture, vec2 place) {
    vec2 at = onMap(place) / uGroundSize;
    vec3 color = texture(picture, at).rgb;
    float away = beyond(place), blur = exp2(1. + 3. * away) / float(textureSize(picture, 0).x);
    return away > 0. ? textureGrad(picture, at, vec2(blur, 0), vec2(0, blur)).rgb : color;
}
uniform vec3 uSun;          // towards it
uniform vec3 uSunColor, uSkyColor, uBounceColor, uHazeColor;
uniform vec4 uHaze;         // where it begins, how fast it grows, the most of it, how it thins upwards
uniform float uShadowSamples;

// haze that can hide everything, as in a house at night, begins at the border at the latest
float hidden(vec2 place) {
    vec2 beyond = max(-place, place - uGroundSize);
    return step(1., uHaze.z) * smoothstep(-1., 1., max(beyond.x, beyond.y));
}

uniform float uFocus;       // how far the hero is away; 0 outside play

// a little light from the eye: faces stay readable. In the shade there is more of it, and a pale rim, so that dark clothes don't melt into the ground
vec3 readable(vec3 albedo, vec3 normal, vec3 world, float sunlit) {
    float facing = max(dot(normal, normalize(uCamera - world)), 0.), shade = 1. - sunlit;
    return albedo * vec3(.30, .28, .27) * facing * (1. + 2. * shade) + vec3(.075, .065, .055) * shade * (1. - facing);
}

// a light of its own, at the edges: what it is made of is seen between them
vec3 glow(float strength, vec3 normal, vec3 world) {
    float edge = 1. - abs(dot(normal, normalize(uCamera - world)));
    return strength * vec3(.10, .55, .75) * (.12 + 2.2 * edge * edge);
}
