centroid in vec3 vWorld, vNormal;
out vec4 color;
uniform sampler2D uPaint;
void main() {
    vec3 albedo = pow(lying(uPaint, vWorld.xz), vec3(2.2));
    vec2 mask = lying(uMask, vWorld.xz).rg;
    vec3 lit = haze(shade(albedo, normalize(vNormal), mask.g, mask.r * actorShadow(vWorld), 0., vWorld, 0.), vWorld);
    color = vec4(mix(lit, uHazeColor, hidden(vWorld.xz)), 1);
}
