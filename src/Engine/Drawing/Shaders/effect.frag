// Every effect is a shape drawn by a formula; written so that glowing and covering ones share a draw.
in vec3 vShape;
in vec4 vColor;
out vec4 color;
uniform float uFinished;
void main() {
    int kind = int(vShape.z + .01);
    vec2 p = vShape.xy;
    float r = length(p), a = 0., glow = 1.;
    vec3 c = pow(vColor.rgb, vec3(2.2)) * 3.2;
    if (kind == 0) a = pow(max(1. - r, 0.), 2.);                                        // soft disc
    else if (kind == 1) {                                                               // star with four points
        a = clamp((1. - r) * .02 / (abs(p.x) * abs(p.y) + .012), 0., 1.) * smoothstep(1., .5, r);
        c = mix(c, vec3(4.), smoothstep(.5, 1., a));
    }
    else if (kind == 2) {                                                               // selection ring
        float turn = atan(p.y, p.x);
        float lines = smoothstep(.045, .0, abs(r - .86)) + smoothstep(.02, .0, abs(r - .70)) * .7;
        float dashes = smoothstep(.2, .5, sin(turn * 12. + uTime * 1.5)) * smoothstep(.06, .0, abs(r - .78)) * .6;
        a = clamp(lines + dashes + smoothstep(.45, .85, r) * smoothstep(.88, .85, r) * .16, 0., 1.);
        c *= .55;
        glow = .1;
    }
    else if (kind == 3) {                                                               // column of rays
        float up = clamp(p.y, 0., 1.);
        a = pow(1. - up, 1.6) * (.05 + .42 * pow(.5 + .5 * sin(p.x * 43.98 + uTime * 2. + sin(up * 5.) * .9), 4.));
    }
    else if (kind == 4) { color = vec4(0, 0, 0, vColor.a * smoothstep(1., .25, r)); return; } // shadow under a figure
    else if (kind == 5) {                                                               // trail of a blade
        a = pow(clamp(p.x, 0., 1.), 1.6) * smoothstep(1.02, .9, p.y) * smoothstep(0., .8, p.y) * .75;
        c = mix(c * .8, vec3(2.0, 2.2, 2.4), clamp(p.x * p.y * p.y, 0., 1.));
        glow = .75;
    }
    else if (kind == 6) a = smoothstep(.12, .0, abs(r - .82));                          // thin ring
    else { a = 1.; glow = 0.; c = pow(vColor.rgb, vec3(2.2)); }                         // plain, for lines
    a *= vColor.a;
    if (uFinished > .5) c = sqrt(min(c, vec3(1.6)));
    color = vec4(c * a, a * (1. - glow));
}
