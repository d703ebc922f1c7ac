// For the cheap way of drawing: the picture is finished where it is made.
vec3 tone(vec3 color) {
    color *= 1.03;
    color = (color * (1. + color / 9.)) / (1. + color * .62);
    color = mix(vec3(dot(color, vec3(.2126, .7152, .0722))), color, 1.16);
    color = sqrt(clamp(color, 0., 1.));
    return mix(color, color * color * (3. - 2. * color), .30);
}

float hazeAt(vec3 world) {
    return uHaze.z * (1. - exp(-max(length(world - uCamera) - uHaze.x, 0.) * uHaze.y));
}
