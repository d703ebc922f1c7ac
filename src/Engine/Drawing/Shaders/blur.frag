in vec2 vAt;
out vec4 color;
uniform sampler2D uFrom;
uniform vec2 uPixel;
void main() {
    vec3 sum = texture(uFrom, vAt).rgb * .227;
    sum += (texture(uFrom, vAt + uPixel * 1.385).rgb + texture(uFrom, vAt - uPixel * 1.385).rgb) * .316;
    sum += (texture(uFrom, vAt + uPixel * 3.23).rgb + texture(uFrom, vAt - uPixel * 3.23).rgb) * .07;
    color = vec4(sum, 1);
}
