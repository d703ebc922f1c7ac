layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColor;      // the colour of the surface, and how much open sky it sees
layout(location = 3) in vec4 aSurface;    // how far it sways, how much it glows, how much it shines
layout(location = 4) in uvec4 aBones;     // the numbers of two bones, then their weights
layout(location = 5) in vec4 iRow0;       // first row of the placement; for figures: the number of the first bone, then x, z and height of the feet
layout(location = 6) in vec4 iRow1;
layout(location = 7) in vec4 iRow2;
layout(location = 8) in vec4 iLook;       // flash, glow, how far it has faded, and how far it opens in front of the player's character
layout(location = 9) in vec4 iColor;
centroid out vec3 vWorld, vNormal;
centroid out vec4 vColor, vSurface;
flat out vec4 vLook;                      // flash, glow, how far it has faded, and how much sun the feet get
flat out float vOpening;
uniform float uOutline;                   // width of the outline in pixels; 0 for none
uniform sampler2D uMaskAtFeet;
uniform float uHidden;                    // if above 0, only what is hidden behind other things is drawn, with this opacity
#ifdef SKINNED
uniform samplerBuffer uBones;
#endif
#ifdef GRASS
uniform sampler2D uPaint;
#endif
#ifdef GROUND
out vec4 vGround;                         // the place on pictures of the ground, how much blurred they are read there, and how much haze hides it
#endif
#ifdef CHEAP
out vec3 vLight, vAmbient;
out float vHaze;
uniform sampler2DShadow uSunDepthAtCorner;
const float RICHER = .8, OPENER = .7;
#else
const float RICHER = .5, OPENER = 1.; // with full light, bright leaves cover enough as they are
#endif

void main() {
    vec3 world, normal;
    float sunlit = 1.;
#ifdef SKINNED
    int first = int(iRow0.x), one = first + int(aBones.x) * 3, two = first + int(aBones.y) * 3;
    float weight = float(aBones.z) / 255., other = float(aBones.w) / 255.;
    vec4 r0 = texelFetch(uBones, one) * weight, r1 = texelFetch(uBones, one + 1) * weight, r2 = texelFetch(uBones, one + 2) * weight;
    if (other > 0.) {
        r0 += texelFetch(uBones, two) * other;
        r1 += texelFetch(uBones, two + 1) * other;
        r2 += texelFetch(uBones, two + 2) * other;
    }
    sunlit = textureLod(uMaskAtFeet, iRow0.yz / uGroundSize, 5.).r; // averaged over the ground around the feet, so that a figure that walks into a shadow darkens gradually
#else
    vec4 r0 = iRow0, r1 = iRow1, r2 = iRow2;
#endif
    vec4 at = vec4(aPosition, 1);
#ifdef GRASS
    if (uFocus > 0.) at.xyz *= iLook.x < .5 ? vec3(1.25, 1.7, 1.25) : vec3(1.5); // plants are enlarged during play, because the camera is 24 units away
#endif
    world = vec3(dot(r0, at), dot(r1, at), dot(r2, at));
    normal = normalize(vec3(dot(r0.xyz, aNormal), dot(r1.xyz, aNormal), dot(r2.xyz, aNormal)));
#ifndef SKINNED
    world.xz += vec2(sin(uTime * 1.7 + r0.w * .8 + world.y), cos(uTime * 1.3 + r2.w * .7)) * aSurface.x * .13;
#endif
    vWorld = world;
    vNormal = normal;
    vColor = vec4(pow(aColor.rgb, vec3(2.2)) * iColor.rgb, aColor.a);
#ifdef SKINNED
    vColor.rgb *= mix(vec3(.72, .75, .90), vec3(1.04), smoothstep(0., .8, world.y - iRow0.w)); // darker at the feet, to draw the eye to the face
#endif
    vSurface = aSurface;
    vLook = vec4(iLook.xyz, sunlit);
    vOpening = iLook.w;
#if !defined(SKINNED) && !defined(GRASS)
    if (aSurface.x > .01 && vOpening > 0.) { // transparent leaves get stronger colours, because pink in front of green would turn grey
        vColor.rgb = max(mix(vec3(dot(vColor.rgb, vec3(.3, .6, .1))), vColor.rgb, 1. + RICHER * min(vOpening * 2.5, 1.)), 0.);
        vOpening *= mix(OPENER, 1., smoothstep(.4, 1., vOpening));
        vLook.x = 0.;
    }
#endif
#ifdef GRASS
    // grass takes the colour of the ground on which it grows; flowers keep their own
    vec3 paint = pow(textureLod(uPaint, vec2(r0.w, r2.w) / uGroundSize, 2.).rgb, vec3(2.2));
    if (iLook.x < .5) vColor.rgb = aSurface.x > .4 ? paint * 1.75 + vec3(.014, .024, 0) : paint * .95;
    vNormal = vec3(0, 1, 0);
#endif
#ifdef GROUND
    vGround = vec4(onMap(world.xz) / uGroundSize, beyond(world.xz) * 3., hidden(world.xz));
#endif
#ifdef CHEAP
    vec3 light = uSunColor * clamp(dot(vNormal, uSun) * .85 + .15, 0., 1.);
    vec3 ambient = mix(uBounceColor, uSkyColor, vNormal.y * .5 + .5);
    vHaze = hazeAt(world);
#ifdef GROUND
    vLight = light;
    vAmbient = ambient;
#else
#ifdef GRASS
    sunlit = textureLod(uMaskAtFeet, world.xz / uGroundSize, 0.).r;
#elif !defined(SKINNED)
    vec3 sun = (uSunMap * vec4(world + normal * .08, 1)).xyz * .5 + .5;
    sunlit = any(greaterThan(abs(sun - .5), vec3(.499))) ? 1. : textureLod(uSunDepthAtCorner, sun - vec3(0, 0, .0008), 0.);
#endif
    vec3 albedo = mix(vColor.rgb, vec3(1., .9, .8), vLook.x);
#ifdef GRASS
    albedo = vColor.rgb;
#endif
    vec3 lit = albedo * (light * sunlit * mix(.55, 1., aColor.a) + (ambient + lamps(world, onMap(world.xz + vNormal.xz * .8) / uGroundSize)) * aColor.a + aSurface.y * 2.2) + glow(iLook.y, normal, world);
#ifdef SKINNED
    lit += readable(albedo, normal, world, sunlit) * aColor.a;
#endif
    vLight = tone(mix(lit, uHazeColor, vHaze));
    vAmbient = vec3(0);
#endif
#endif
    gl_Position = uViewProjection * vec4(world, 1);
#ifdef SKINNED
    if (uHidden > 0.) {
        // keeps the place in the picture, but moves the figure in front of itself, so that it isn't hidden by its own
        // drawing; the order of depth is reversed, so its front is now the farthest
        float feet = (uViewProjection * vec4(iRow0.y, iRow0.w + 1., iRow0.z, 1)).w;
        gl_Position = uViewProjection * vec4(mix(uCamera, world, (feet - 1.2 - (gl_Position.w - feet) * .1) / gl_Position.w), 1);
    }
#endif
    if (uOutline > 0.) {
        vec2 side = (uViewProjection * vec4(normal, 0)).xy;
        side = normalize(side * uScreen + 1e-5);
        gl_Position.xy += side * uOutline * 2. / uScreen * gl_Position.w;
        gl_Position.z += .0006 * gl_Position.w;
    }
}
