in vec2 vAt;
out vec4 color;
uniform sampler2D uFrom;
uniform vec2 uPixel;
uniform float uLeast;
void main() {
    vec3 sum = vec3(0);
    for (int i = 0; i < 4; i++) sum += min(texture(uFrom, vAt + (vec2(i & 1, i >> 1) * 2. - 1.) * uPixel).rgb, vec3(6));
    sum *= .25;
    color = vec4(sum * smoothstep(uLeast, uLeast + .9, max(sum.r, max(sum.g, sum.b))), 1);
}
