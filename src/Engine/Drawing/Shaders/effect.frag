// Draws each shape of an effect by a formula. Glowing and covering shapes can be drawn together.
in vec3 vShape;
in vec4 vColor;
out vec4 color;
uniform float uFinished;

// How far p lies outside a star. "points" is their number, "notch" the distance from the middle to the notches between them.
float star(vec2 p, float points, float notch) {
    float half_ = 3.14159 / points;
    float turn = abs(mod(atan(p.x, p.y) + half_, half_ * 2.) - half_);
    vec2 q = length(p) * vec2(cos(turn), sin(turn)), tip = vec2(.95, 0), side = notch * vec2(cos(half_), sin(half_)) - tip;
    return dot(q - tip, normalize(vec2(side.y, -side.x)));
}

// How far p lies outside a shape with a sharp edge; negative inside.
float cut(int kind, vec2 p, float r) {
    if (kind == 8) return max(min(abs(p.x), abs(p.y)) - .3, max(abs(p.x), abs(p.y)) - .9);
    if (kind == 9) return max(abs(p.y + abs(p.x) * .8 - .3) - .3, abs(p.x) - .85);
    if (kind == 10) return star(p, 5., .46);
    if (kind == 11) return star(p, 6., .26);
    if (kind == 12) { float up = clamp(p.y * .5 + .5, 0., 1.); return abs(p.x) - 1.5 * sqrt(up) * (1. - up); }
    if (kind == 13) return max(r - .95, .86 - length(p + vec2(0, .42)));
    if (kind == 14) return max(max(abs(p.x) - .62, abs(p.y) - .85), .06 - abs(mod(p.y * 2.5, 1.) - .5) * step(abs(p.x), .42) - step(.42, abs(p.x)));
    if (kind == 18) return min(max(abs(p.x) - .22, abs(p.y + .15) - .75), max(abs(p.x) - (1. - p.y) * 1.7, .45 - p.y)) * .3;
    if (kind == 20) return abs(p.x - .62 * (abs(mod(p.y * 2.3 + floor(uTime * 18.) * .37, 2.) - 1.) * 2. - 1.)) - .16 * (1.2 - abs(p.y));
    if (kind == 17) return r * (1. + .10 * sin(atan(p.y, p.x) * 5. + vColor.r * 9.)) - .88;
    if (kind == 25) return max(abs(p.x * 1.3 + p.y * .4) - .62, abs(p.y - p.x * .35) - .82 + max(p.x, 0.) * .5);
    return r - .95;
}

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
        float lines = smoothstep(min(.045, 4. * fwidth(r)), .0, abs(r - .86)) + smoothstep(.02, .0, abs(r - .70)) * .7;
        float dashes = smoothstep(.2, .5, sin(turn * 12. + uTime * 1.5)) * smoothstep(.06, .0, abs(r - .78)) * .6;
        a = clamp(lines + dashes + smoothstep(.45, .85, r) * smoothstep(.88, .85, r) * .16, 0., 1.);
        c *= .55;
        glow = .1;
    }
    else if (kind == 3) {                                                               // column of rays
        float up = clamp(p.y, 0., 1.);
        a = pow(1. - up, 1.6) * (.05 + .42 * pow(.5 + .5 * sin(p.x * 43.98 + uTime * 2. + sin(up * 5.) * .9), 4.));
    }
    else if (kind == 4) {                                                               // shadow of a figure: wide at the feet, and longer on the far side
        float ahead = p.y + .45;
        vec2 q = vec2(p.x * mix(1., 1.4, clamp(ahead, 0., 1.)), ahead / (ahead < 0. ? .55 : 1.45));
        a = smoothstep(1., .35, length(q));
        c = uSkyColor * .04;                                                            // light from the sky still reaches the shadow, as in the shadows of things
        glow = 0.;
    }
    else if (kind == 5) {                                                               // trail of a blade
        a = pow(clamp(p.x, 0., 1.), 1.6) * smoothstep(1.02, .9, p.y) * smoothstep(0., .8, p.y) * .75;
        c = mix(c * .8, vec3(2.0, 2.2, 2.4), clamp(p.x * p.y * p.y, 0., 1.));
        glow = .75;
    }
    else if (kind == 6) a = smoothstep(.12, .0, abs(r - .82));                          // thin ring
    else if (kind == 7) { a = 1.; glow = 0.; c = pow(vColor.rgb, vec3(2.2)); }          // plain, for lines
    else if (kind == 15) {                                                              // bubble: clear with a bright skin
        a = smoothstep(1., .94, r) * (.10 + .8 * pow(r, 5.)) + smoothstep(.22, .1, length(p - vec2(-.4, .45))) * .8;
        glow = .6;
    }
    else if (kind == 19) {                                                              // trail that something leaves in the air
        a = pow(max(p.y * .5 + .5, 0.), 1.5) * smoothstep(1., .2, abs(p.x));
        glow = .7;
    }
    else if (kind == 21) {                                                              // area that the player should leave, with a clear border
        a = smoothstep(1., .985, r) * mix(.3, .95, smoothstep(.92, .95, r));
        c *= .4;
        glow = .1;
    }
    else if (kind == 22) {                                                              // rings on the water around a character
        float body = .46 + .03 * sin(atan(p.y, p.x) * 5. + uTime * 2.), out_ = fract(uTime * .5);
        a = smoothstep(.07, .0, abs(r - body)) * .8 + smoothstep(.06, .0, abs(r - mix(.5, .95, out_))) * (1. - out_) * .6;
        c = uSunColor * .35 + uSkyColor * .6;
        glow = 0.;
    }
    else if (kind == 23) {                                                              // steam and smoke, lit from above
        a = smoothstep(1., .0, r * (1. + .14 * sin(atan(p.y, p.x) * 3. + vColor.r * 9.)));
        c *= mix(.2, .32, clamp(p.y * .6 + .5, 0., 1.));
        glow = 0.;
    }
    else if (kind == 24) {                                                              // sweep of a blade
        float ahead = clamp((length(p + vec2(0, .42)) - .86) / .51, 0., 1.);
        a = smoothstep(.98, .9, r) * pow(ahead, 1.3);
        c = mix(c * .7, vec3(3.), pow(ahead, 4.));
        glow = .6;
    }
    else {
        float d = cut(kind, p, r), soft = kind == 17 ? .16 : fwidth(d) + .001;
        a = smoothstep(soft, -soft, d);
        glow = .15;
        c *= kind == 17 ? mix(.13, .36, smoothstep(-.7, .7, p.y + p.x * .35 - r * r * .25))  // a ball, lit from above
            : kind == 25 ? mix(.15, .34, smoothstep(-soft, soft, p.y * .5 - p.x))             // two sides, one of them lit
            : mix(.36, .75, smoothstep(0., -.3, d));                                          // all other shapes shine from within
        if (kind == 16) c = mix(c * .12, c * 1.5, smoothstep(.55, .95, r));
        if (kind == 20) c = vec3(2.2) + c;
    }
    a *= vColor.a;
    if (uFinished > .5) c = sqrt(c / max(1., max(c.r, max(c.g, c.b)))); // as bright as the screen can show it without changing its colour
    color = vec4(c * a, a * (1. - glow));
}
