// What stands before the hero opens round her alone, and still lies over her as a veil: she is seen to be behind it.
// What comes near the camera opens as a whole, and so does all of it before two who talk: an edge would lie beside them.
#ifdef CHEAP
const float VEIL = .45;
#else
const float VEIL = .35;     // of light, in which bright things outshine the others
#endif
const float THIN = .12;     // whoever talks is close, and their feet are seen
uniform vec4 uUncovered;    // between these two places of the picture, in pixels
uniform vec3 uOpening;      // how wide, in pixels; how far away whoever is to be seen stands; what is near
uniform float uWhole;       // 1 in a talk
uniform float uOpened;      // draws what fades, there or as a whole, which the rest leaves out
float openedAt(float wanted) {
    if (wanted <= 0.) return 0.;
    float distance = 1. / gl_FragCoord.w, near = clamp(4. - 4. * distance / uOpening.z, 0., 1.);
    vec2 way = uUncovered.zw - uUncovered.xy, at = gl_FragCoord.xy - uUncovered.xy;
    float away = length(at - way * clamp(dot(at, way) / max(dot(way, way), 1.), 0., 1.));
    return wanted * max(max(near, uWhole), (1. - smoothstep(uOpening.x * .6, uOpening.x, away)) * (1. - smoothstep(uOpening.y, uOpening.y + .8, distance)));
}
float coverAt(float wanted, float faded) {
    float cover = (1. - openedAt(wanted) * (1. - mix(VEIL, THIN, uWhole))) * (1. - faded);
    if (cover < .01 || (cover < 1.) != (uOpened > 0.)) discard;
    return cover;
}
