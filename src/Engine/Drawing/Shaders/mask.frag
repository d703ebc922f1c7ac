// Works out once for each map how much sun the ground gets. Shadows are sharp near the thing that throws them, as at
// the foot of a post, and soft far from it, as under a treetop.
in vec2 vAt;
out vec4 color;
uniform sampler2D uHeights, uSunDistance, uOpen;
uniform sampler2DShadow uSunDepth;
uniform int uSoft;
void main() {
    vec2 place = vAt * uGroundSize;
    vec3 world = vec3(place.x, texture(uHeights, (place + .5) / (uGroundSize + 1.)).r + .03, place.y);
    vec3 at = (uSunMap * vec4(world, 1)).xyz * .5 + .5;
    float sum = 0., count = 0.;
    for (int i = 0; i < 24; i++) {
        float r = sqrt((float(i) + .5) / 24.), a = float(i) * 2.399963;
        float blocker = texture(uSunDistance, at.xy + vec2(cos(a), sin(a)) * r * .009).r;
        if (blocker < at.z - .001) { sum += blocker; count++; }
    }
    float width = count > 0. ? clamp((at.z - sum / count) * .055, .0006, .008) : .0006, lit = 0.;
    for (int i = 0; i < uSoft; i++) {
        float r = sqrt((float(i) + .5) / float(uSoft)), a = float(i) * 2.399963;
        lit += texture(uSunDepth, vec3(at.xy + vec2(cos(a), sin(a)) * r * width, at.z - .0007));
    }
    color = vec4(lit / float(uSoft), texture(uOpen, vAt).r, 0, 1);
}
