// For low quality: works out the finished colours directly, without further steps.
uniform vec4 uGrade;        // exposure, saturation
vec3 tone(vec3 color) {
    color *= uGrade.x * .95;
    color = (color * (1. + color / 9.)) / (1. + color * .62);
    color = creamy(color);
    color = mix(vec3(dot(color, vec3(.2126, .7152, .0722))), color, uGrade.y);
    color = sqrt(clamp(color, 0., 1.));
    return mix(color, color * color * (3. - 2. * color), .30);
}

uniform sampler2D uLampLight; // the light of all lamps, seen from above
uniform float uLamps;
vec3 lamps(vec3 world, vec2 place) {
    vec3 light = textureLod(uLampLight, place, 0.).rgb * 8.;
    return light / (1. + max(light.r, light.b) * .6) * min(uLamps, 1.) * exp(-max(world.y - 3., 0.) * .9);
}

float hazeAt(vec3 world) {
    return uHaze.z * (1. - exp(-max(length(world - uCamera) - uHaze.x, 0.) * uHaze.y));
}
