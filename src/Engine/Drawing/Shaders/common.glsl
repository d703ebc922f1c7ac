// What every shader of the world knows. Sizes are world units, light is linear.
uniform mat4 uViewProjection;
uniform mat4 uSunMap;       // world to the depth of things that stand still
uniform mat4 uActorMap;     // world to the depth of things that move
uniform vec3 uCamera;
uniform vec2 uScreen;
uniform float uTime;
uniform float uGroundSize;

// beyond its border the map lies there mirrored
vec2 onMap(vec2 place) { return uGroundSize - abs(uGroundSize - abs(place)); }
uniform vec3 uSun;          // towards it
uniform vec3 uSunColor, uSkyColor, uBounceColor, uHazeColor;
uniform vec4 uHaze;         // where it begins, how fast it grows, the most of it, how it thins upwards
uniform float uShadowSamples;
