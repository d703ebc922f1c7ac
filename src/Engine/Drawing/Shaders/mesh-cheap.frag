in vec3 vLight;
flat in vec4 vLook;
flat in float vOpening;
out vec4 color;
uniform float uHidden;
void main() {
    float cover = 1.;
#ifndef GRASS
    cover = uHidden > 0. ? (1. - vLook.z) * uHidden : coverAt(vOpening, vLook.z);
#endif
    color = vec4(vLight, cover);
}
