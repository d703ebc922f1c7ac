// What stands before the hero opens round her alone; the rest stays, and so does the sense of its shadow.
uniform vec4 uUncovered;    // between these two places of the picture, in pixels
uniform vec2 uOpening;      // how wide, in pixels; how far away whoever is to be seen stands
uniform float uOpened;      // draws what fades, there or as a whole, which the rest leaves out
float openedAt(float wanted) {
    if (wanted <= 0.) return 0.;
    vec2 way = uUncovered.zw - uUncovered.xy, at = gl_FragCoord.xy - uUncovered.xy;
    float away = length(at - way * clamp(dot(at, way) / max(dot(way, way), 1.), 0., 1.));
    return wanted * (1. - smoothstep(uOpening.x * .6, uOpening.x, away)) * (1. - smoothstep(uOpening.y, uOpening.y + .8, 1. / gl_FragCoord.w));
}
float coverAt(float wanted, float faded) {
    float cover = (1. - openedAt(wanted)) * (1. - faded);
    if (cover < .01 || (cover < 1.) != (uOpened > 0.)) discard;
    return cover;
}
