centroid in vec3 vWorld;
in vec3 vLight, vAmbient;
in float vHaze;
out vec4 color;
uniform sampler2D uPaint, uMask;
void main() {
    vec3 albedo = lying(uPaint, vWorld.xz);
    vec2 mask = lying(uMask, vWorld.xz).rg;
    color = vec4(tone(mix(albedo * albedo * (vLight * mask.r + vAmbient * mask.g + lamps(vWorld, vec3(0))), uHazeColor, max(vHaze, hidden(vWorld.xz)))), 1);
}
