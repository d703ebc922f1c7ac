#ifdef SKINNED
// A great creature before the hero opens round her alone, and still lies over her as a veil.
// Of what comes near the camera everything opens.
#ifdef CHEAP
const float VEIL = .45;
#else
const float VEIL = .35;     // of light, in which bright things outshine the others
#endif
uniform vec4 uUncovered;    // between these two places of the picture, in pixels
uniform vec3 uOpening;      // how wide, in pixels; how far away whoever is to be seen stands; what is near
uniform float uOpened;      // draws what fades, there or as a whole, which the rest leaves out
float openedAt(float wanted) {
    if (wanted <= 0.) return 0.;
    float distance = 1. / gl_FragCoord.w, near = clamp(4. - 4. * distance / uOpening.z, 0., 1.);
    vec2 way = uUncovered.zw - uUncovered.xy, at = gl_FragCoord.xy - uUncovered.xy;
    float away = length(at - way * clamp(dot(at, way) / max(dot(way, way), 1.), 0., 1.));
    return wanted * max(near, (1. - smoothstep(uOpening.x * .6, uOpening.x, away)) * (1. - smoothstep(uOpening.y, uOpening.y + .8, distance)));
}
float coverAt(float wanted, float faded) {
    float cover = (1. - openedAt(wanted) * (1. - VEIL)) * (1. - faded);
    if (cover < .01 || (cover < 1.) != (uOpened > 0.)) discard;
    return cover;
}
#else
// Scenery before the hero becomes an even veil, edges and all: an opening in it would look like a stain.
float coverAt(float opened, float faded) { return (1. - opened) * (1. - faded); }
#endif
