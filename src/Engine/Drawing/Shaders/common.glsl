// Values and functions that all shaders of the world use. Sizes are in world units; light is linear.
uniform mat4 uViewProjection;
uniform mat4 uSunMap;       // from the world to the shadow map of things that stand still
uniform mat4 uActorMap;     // from the world to the shadow map of figures
uniform vec3 uCamera;
uniform vec2 uScreen;
uniform float uTime;
uniform float uGroundSize;

// the place on the map whose ground is repeated at a place beyond the border; the repeated strips wind a little, as in the heights of the land
vec2 onMap(vec2 place) {
    vec2 border = clamp(place, 0., uGroundSize);
    return clamp(border + sin((place - border).yx * .7) * 1.2, 0., uGroundSize);
}

// 0 on the map, 1 a little beyond its border: things on the map throw no repeated shadows or light there
float beyond(vec2 place) {
    vec2 away = max(-place, place - uGroundSize);
    return smoothstep(0., 3., max(away.x, away.y));
}
float sunOn(sampler2D mask, vec2 place) { return mix(texture(mask, onMap(place) / uGroundSize).r, 1., beyond(place)); }
vec3 lampsOn(sampler2D light, vec2 place) { return texture(light, onMap(place) / uGroundSize).rgb * vec3(.5, .58, .34) * (1. - beyond(place)); }

uniform vec3 uSun;          // the direction towards the sun
uniform vec3 uSunColor, uSkyColor, uBounceColor, uHazeColor;
uniform vec4 uHaze;         // the distance at which haze begins, how fast it grows, its maximum, and how fast it thins out with height
uniform float uShadowSamples;

// haze that can hide everything, as in a house at night, covers at least all that lies beyond the border
float hidden(vec2 place) {
    vec2 beyond = max(-place, place - uGroundSize);
    return step(1., uHaze.z) * smoothstep(-1., 1., max(beyond.x, beyond.y));
}

uniform float uFocus;       // the distance from the camera to the player's character; 0 outside play

// a little light from the camera, so that faces stay visible; in the shade it is stronger and has a pale rim, so that
// dark clothes stand out from the ground
vec3 readable(vec3 albedo, vec3 normal, vec3 world, float sunlit) {
    float facing = max(dot(normal, normalize(uCamera - world)), 0.), shade = 1. - sunlit;
    return albedo * vec3(.30, .28, .27) * facing * (1. + 2. * shade) + vec3(.075, .065, .055) * shade * (1. - facing);
}

// the glow of a creature or thing: strongest at its edges, so that its own colours are still seen between them
vec3 glow(float strength, vec3 normal, vec3 world) {
    float edge = 1. - abs(dot(normal, normalize(uCamera - world)));
    return strength * vec3(.10, .55, .75) * (.12 + 2.2 * edge * edge);
}

// Makes lamps and fire cream. Their red and green reach the limit before blue does, which would turn them lemon yellow from near.
vec3 creamy(vec3 c) { return c + smoothstep(.85, 1.5, max(c.r, c.g)) * vec3(0, .01, .22) * max(c.r - c.b, 0.); }
