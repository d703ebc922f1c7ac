centroid in vec3 vWorld, vNormal;
centroid in vec4 vColor, vSurface;
flat in vec4 vLook;
flat in float vOpening;
out vec4 color;
uniform float uOutline;
uniform float uHidden;
void main() {
    float cover = 1.;
#ifndef GRASS
    cover = uHidden > 0. ? (1. - vLook.z) * uHidden : coverAt(vOpening, vLook.z);
#endif
    vec3 normal = normalize(vNormal);
    vec3 albedo = vColor.rgb;
    vec3 lit;
#ifdef SKINNED
    if (uOutline > 0.) {
        color = vec4(haze(albedo * albedo * .22 * (uSkyColor * .5 + .25) + vec3(.006, .004, .010), vWorld), cover);
        return;
    }
    albedo = mix(albedo, vec3(1., .9, .8), vLook.x);
    lit = shade(albedo, normal, vColor.a, vLook.w, vSurface.z, vWorld, .55);
    lit += readable(albedo, normal, vWorld, vLook.w) * vColor.a;
    lit += modelled(albedo, normal, vWorld, vSurface.z) * uSunColor * vLook.w * vColor.a;
    lit += glow(vLook.y, normal, vWorld);
#elif defined(GRASS)
    lit = shade(albedo, vec3(0, 1, 0), 1., texture(uMask, vWorld.xz / uGroundSize).r * actorShadow(vWorld), 0., vWorld, 0.);
#else
    albedo = mix(albedo, vec3(1., .9, .8), vLook.x);
    float sunlit = thingShadow(vWorld, normal);
    if (normal.y > .9 && vWorld.y < 1.3) sunlit *= actorShadow(vWorld); // figures throw shadows on boards on which characters walk
    lit = shade(albedo, normal, vColor.a, sunlit, vSurface.z, vWorld, .12);
    if (vSurface.x > .01) // leaves let light through
        lit += albedo * uSunColor * .10 * max(dot(normalize(vWorld - uCamera), uSun) * .5 + .5, 0.) * sunlit * vColor.a;
#endif
    lit += albedo * vSurface.y * mix(vec3(2.2), vec3(3.6, 2.2, 2.), min(uLamps, 1.)); // warm light instead of white when lamps are lit
    color = vec4(haze(lit, vWorld), cover);
}
