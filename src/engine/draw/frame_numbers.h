// What all shaders of a frame share. The same fields in the same order stand in the block `Frame` of shader_texts.cpp;
// every vec3 is followed by one number, so that both sides pack alike. Colours are linear here, energies multiplied in.
#pragma once
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

inline constexpr int MOST_CASCADES = 4;
inline constexpr int MOST_LAMPS    = 32;
inline constexpr int LAMP_CELLS    = 64;  // a side of the grid round the eye that tells which lamps reach where

struct FrameNumbers {
	glm::vec3 eye;            float time;             // in the world
	glm::vec3 character_pos;  float brightness;       // in the world
	glm::vec4 veil;                                   // of the character's body: how much is left; how clear its rim is, and how wide in m at a metre's distance
	glm::vec4 season_tint;                            // sRGB
	glm::vec4 snow;                                   // its colour; how much of the ground it covers

	glm::vec3 origin;         float exposure;         // the place in the world that pieces count from: keeps floats exact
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

	glm::vec4 lamp_grid;                              // x, z of its corner from the origin; cells a metre; how many lamps, the first ones, throw shadows
	glm::vec4 lamp_at[MOST_LAMPS];                    // from the origin; w: 1 / range
	glm::vec4 lamp_light[MOST_LAMPS];                 // w: attenuation
};
static_assert(sizeof(FrameNumbers) % 16 == 0);

// What changes from one pass of a frame to the next.
struct PassNumbers {
	glm::mat4 to_clip;    // from the origin's space
	glm::vec4 depth_of;   // how depth is read back to metres, see `depth_at` in the shader texts
	glm::vec4 view;       // half the picture's width and height at a metre's distance; 1: a sun's map, which nothing is too near for
};
