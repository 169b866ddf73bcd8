// Writing a surface of one's own (ShaderCode in engine/scene/material.h): what its GLSL may use and must write.
//
// The dialect is GLSL ES 3.00 without a #version line; floats, integers and samplers are highp (32 bits).
// Colours are the authored sRGB values everywhere: mix, tint and clamp them as they are. The renderer turns the result
// to linear light once, puts sun, lamps, sky, shadows and fog on it, and grades the picture.
//
// `vertex` (may be empty) declares its uniforms and one function. It moves the vertex, in the shadow pass too when
// `moves_in_shadow` is set:
//
//     void move(inout vec3 point, inout vec3 shift) { … }
//
//     point           the vertex in the mesh's own coordinates (sizes of a Form are already in it)
//     shift           m in the world, added after the mesh has been placed; starts as 0. World directions go here
//
// `fragment` declares its uniforms and one function:
//
//     void surface(inout Surface s) { … }
//
//     struct Surface {
//         vec3  albedo;      // sRGB; starts white
//         float alpha;       // starts as 1; counts only when the material blends
//         float roughness;   // 1
//         float metallic;    // 0
//         float specular;    // 0.5
//         vec3  emission;    // sRGB; 0
//         float emission_energy;  // 1
//         vec3  normal;      // in the world, unit length, turned to the viewer
//     };
//
// With `unshaded` only albedo, alpha and emission count.
//
// Both functions may read:
//
//     vec3  origin          where the single piece or instance stands in the world (not its batch)
//     vec4  colour          the mesh's colour × the instance's; white without. `move` may change it: what is the same
//                           for a whole piece is cheaper there than in each pixel
//     vec2  uv              the mesh's texture coordinates
//     float time            s, scaled with the game
//     vec4  season_tint     × foliage; a: how much colour is left against grey
//     vec3  character_pos   the middle of the player's body; far away when there is none
//     vec3  eye             where the camera stands
//
// `surface` also:
//
//     vec3  world           the pixel's place in the world, m
//     vec3  mesh_point      the same in the mesh's own coordinates
//     vec3  view            unit vector from the pixel to the eye
//     float depth           m from the eye's plane to the pixel
//     float scene_depth()   the same for the finished opaque scene behind it; only with `reads_depth`.
//                           Very far where the machine can't tell
//     float scene_depth_above(float metres)
//                           the same for what one sees so far above the pixel: much the same depth, if something stands there
//     vec3  bumped(vec3 map, vec2 at, float strength)
//                           a normal for s.normal: `map` is the colour read from a normal map at the coordinates `at`
//                           (any that run smoothly over the surface; no tangents needed)
//
// Uniforms are set by Material::set(name, value): double → float, bool → bool, Vec2 → vec2, Vec3 → vec3,
// Colour → vec3 or vec4 as declared, a texture → sampler2D. A number never set is 0, a texture never set reads white.
//
// `small_triangles` says that the surface consists of leaves and the like, and changes little within a triangle. Then `surface`
// and the light are mostly worked out at the corners, and each pixel only looks whether it is in the sun. Such a `surface`
// may use neither textures nor `bumped`.
//
// `per_piece` names numbers that travel with each piece, "float strength" or "vec3 tint"; don't declare those in the
// GLSL, just use them. They are set like uniforms. All materials that differ only in them are drawn together, so put
// everything there that many materials of one shader have different, and what changes from moment to moment: every
// other change makes a new look. Room for 16 floats; a vec3 takes 3, a vec4 4.
#pragma once
