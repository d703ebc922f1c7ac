centroid in vec3 vWorld, vNormal;
in vec4 vGround;
out vec4 color;
uniform sampler2D uPaint;
void main() {
    vec3 albedo = pow(texture(uPaint, vGround.xy, vGround.z).rgb, vec3(2.2));
    vec2 mask = texture(uMask, vGround.xy, vGround.z).rg;
    vec3 lit = haze(shade(albedo, normalize(vNormal), mask.g, mask.r * actorShadow(vWorld), 0., vWorld, 0.), vWorld);
    color = vec4(mix(lit, uHazeColor, vGround.w), 1);
}
