#ifdef SKINNED
// A great creature in front of the player's character becomes transparent only around the character. Near the camera it
// becomes transparent as a whole.
#ifdef CHEAP
const float VEIL = .45;
#else
const float VEIL = .35;     // less with full light, in which bright things behind would outshine the creature
#endif
uniform vec4 uUncovered;    // the two places in the picture between which the view must be free, in pixels
uniform vec3 uOpening;      // the radius of the opening in pixels, the distance of the character behind it, and the distance below which everything opens
uniform float uOpened;      // if above 0, only the transparent parts are drawn; otherwise only the others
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
// Scenery in front of the player's character becomes equally transparent all over; an opening in it would look like a stain.
float coverAt(float opened, float faded) { return (1. - opened) * (1. - faded); }
#endif
