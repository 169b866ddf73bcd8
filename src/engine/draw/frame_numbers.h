// The numbers that all shaders of a frame share (a uniform buffer). The block `Frame` in shader_texts.cpp must have the same
// fields in the same order; every vec3 is followed by one number, so that C++ and GLSL lay them out alike. Colours are linear
// here, and already multiplied with their energy.
#pragma once
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

inline constexpr int MOST_CASCADES = 4;
inline constexpr int MOST_LAMPS    = 32;
inline constexpr int LAMP_CELLS    = 64;  // cells on each side of the grid round the camera that tells which lamps light which place

struct FrameNumbers {
	glm::vec3 eye;            float time;             // in the world
	glm::vec3 character_pos;  float brightness;       // in the world
	glm::vec4 foe;                                    // whom the player fights, from the origin; w: m round it that one should see, or 0
	glm::vec4 season_tint;                            // sRGB
	glm::vec4 snow;                                   // its colour; share of the ground that it covers

	glm::vec3 origin;         float exposure;         // the point from which places of pieces are counted. It is near the camera, so that floats are exact enough
	glm::vec3 eye_from;       float white;            // the eye, counted from there
	glm::vec3 forward;        float contrast;
	glm::vec3 right;          float burning;          // how many lamps

	glm::vec3 sun_way;        float sun_gloss;        // towards the sun
	glm::vec3 sun;            float saturation;
	glm::vec3 fill_way;       float shadow_strength;
	glm::vec3 fill;           float shadow_end;       // m
	glm::vec4 ambient[3];                             // by the normal's height y: [0] + [1]y + [2]y²

	glm::vec3 sky_top;        float sky_thin;         // how fast the horizon's colour is lost upwards
	glm::vec3 sky_horizon;    float ground_thin;
	glm::vec3 ground_horizon; float fog_density;
	glm::vec3 ground_bottom;  float fog_aerial;
	glm::vec3 fog;            float fog_scatter;
	glm::vec4 sun_glow;                               // x: cosine where the disc's glow ends, y: its curve, z: fog on the sky, w: shadow blur
	glm::vec4 under_water;                            // sRGB, laid over the picture

	glm::vec4 cascade_end;                            // m from the eye
	glm::vec4 cascade_layer;
	glm::vec4 cascade_texel;                          // m a shadow pixel, for the offset along the normal
	glm::vec4 cascade[MOST_CASCADES * 3];             // rows: from the origin's space to the shadow map, all 0..1

	// X and z of the grid's corner, from the origin; cells for each metre; how many lamps, counted from the first, cast
	// shadows.
	glm::vec4 lamp_grid;
	glm::vec4 lamp_at[MOST_LAMPS];                    // from the origin; w: 1 / range
	glm::vec4 lamp_light[MOST_LAMPS];                 // w: attenuation
};
static_assert(sizeof(FrameNumbers) % 16 == 0);

// Numbers that change from one pass of a frame to the next: the block `View`.
struct PassNumbers {
	glm::mat4 to_clip;    // from the origin's space
	glm::vec4 depth_of;   // how depth is read back to metres, see `depth_at` in the shader texts
	// Half the width and height of what is seen at a distance of one metre; the last is 1 while a shadow map is drawn, for
	// which nothing is too near.
	glm::vec4 view;
};
