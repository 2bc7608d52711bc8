// The evening air between the eye and what stands far away.
const vec3 HazeColor = vec3(0.62, 0.56, 0.66);
const float HazePerMetre = 0.0022;

vec3 Hazy(vec3 color, float away) { return mix(HazeColor, color, exp(-away * HazePerMetre)); }
