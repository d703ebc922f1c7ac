in vec3 vLight;
flat in vec4 vLook;
out vec4 color;
uniform float uHidden;
void main() {
    if (uHidden > 0.) {
        color = vec4(mix(vLight, vec3(1., .82, .40), .8), .75);
        return;
    }
    float cover = 1.;
#ifdef SKINNED
    cover = 1. - vLook.z;
#elif !defined(GRASS)
    cover = coverAt(vLook.w, vLook.z);
#endif
    color = vec4(vLight, cover);
}
