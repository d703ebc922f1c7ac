// A single triangle that covers the whole picture.
out vec2 vAt;
void main() {
    vec2 corner = vec2((gl_VertexID & 1) * 4 - 1, (gl_VertexID & 2) * 2 - 1);
    vAt = corner * .5 + .5;
    gl_Position = vec4(corner, 0, 1);
}
