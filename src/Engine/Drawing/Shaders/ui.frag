in vec2 at;
in vec4 ink;
uniform sampler2D page;
out vec4 pixel;

void main() {
    pixel = texture(page, at) * ink;
}
