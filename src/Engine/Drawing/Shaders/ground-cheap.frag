centroid in vec3 vWorld;
in vec3 vLight, vAmbient;
in vec4 vGround;
in float vHaze;
out vec4 color;
uniform sampler2D uPaint, uMask;
void main() {
    vec3 albedo = texture(uPaint, vGround.xy, vGround.z).rgb;
    vec2 mask = texture(uMask, vGround.xy, vGround.z).rg;
    vec3 lit = albedo * albedo * (vLight * mask.r + vAmbient * mask.g + lamps(vWorld, vGround.xy));
    color = vec4(tone(mix(lit, uHazeColor, max(vHaze, vGround.w))), 1);
}
