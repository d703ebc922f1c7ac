layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aShape;      // the place within the shape, and the number of the shape
layout(location = 2) in vec4 aColor;
out vec3 vShape;
out vec4 vColor;
void main() {
    vShape = aShape;
    vColor = aColor;
    vec3 place = aPosition;
    if (aShape.z == 4.) place += normalize(uCamera - place) * .2; // moves shadows a little towards the camera: their corners are far apart, and the ground between them would show through
    gl_Position = uViewProjection * vec4(place, 1);
}
