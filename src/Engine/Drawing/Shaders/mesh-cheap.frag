in vec3 vLight;
flat in vec4 vLook;
out vec4 color;
uniform float uHidden;
void main() {
    float cover = 1.;
#ifdef SKINNED
    cover = (1. - vLook.z) * (uHidden > 0. ? uHidden : 1.);
#elif !defined(GRASS)
    cover = coverAt(vLook.w, vLook.z);
#endif
    color = vec4(vLight, cover);
}
