layout(location = 0) in vec2 place;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 screen;
out vec2 at;
out vec4 ink;

void main() {
    at = uv;
    ink = color;
    gl_Position = vec4(place / screen * 2.0 - 1.0, 0.0, 1.0);
}
