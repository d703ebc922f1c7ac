in vec3 vLight;
flat in vec4 vLook;
out vec4 color;
const int DITHER[16] = int[16](0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5);
uniform float uHidden;
void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy) & 3;
    if (uHidden > 0.) {
        color = vec4(mix(vLight, vec3(1., .82, .40), .8), .75);
        return;
    }
    if (vLook.z > 0. && (float(DITHER[pixel.x + pixel.y * 4]) + .5) / 16. < vLook.z) discard;
    float cover = 1.;
#if !defined(SKINNED) && !defined(GRASS)
    cover = coverAt(vLook.w);
#endif
    color = vec4(vLight, cover);
}
