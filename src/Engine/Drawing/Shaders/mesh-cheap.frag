in vec3 vLight;
flat in vec4 vLook;
out vec4 color;
const int DITHER[16] = int[16](0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5);
void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy) & 3;
    if (vLook.z > 0. && (float(DITHER[pixel.x + pixel.y * 4]) + .5) / 16. < vLook.z) discard;
    color = vec4(vLight, 1);
}
