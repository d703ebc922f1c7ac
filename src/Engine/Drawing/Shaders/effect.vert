layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aShape;      // place within the shape, kind of shape
layout(location = 2) in vec4 aColor;
out vec3 vShape;
out vec4 vColor;
void main() {
    vShape = aShape;
    vColor = aColor;
    vec3 place = aPosition;
    if (aShape.z == 4.) place += normalize(uCamera - place) * .2; // a shadow's corners are far apart: what the ground rises between them would pierce it
    gl_Position = uViewProjection * vec4(place, 1);
}
