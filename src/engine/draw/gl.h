// OpenGL ES 3.0, which is WebGL 2 in browsers: the renderer must need nothing beyond it.
#pragma once
#include <GLES3/gl3.h>

#include <string_view>
#include <utility>

// Owns one GL object and deletes it at the end of its life. The GL context must still be current then.
template <void (*MAKE)(GLsizei, GLuint*), void (*DROP)(GLsizei, const GLuint*)>
class GlName {
public:
	GlName() = default;
	GlName(GlName&& other) noexcept : _name(std::exchange(other._name, 0)) {}
	GlName& operator=(GlName&& other) noexcept {
		std::swap(_name, other._name);
		return *this;
	}
	~GlName() { drop(); }

	GLuint get() {  // made when first asked for
		if (!_name) MAKE(1, &_name);
		return _name;
	}
	void drop() {
		if (_name) DROP(1, &_name);
		_name = 0;
	}
	explicit operator bool() const { return _name != 0; }

private:
	GLuint _name = 0;
};

// Depending on the library, GL functions are macros or function pointers, which can't be template arguments: so they are
// wrapped.
inline void gl_make_buffers(GLsizei n, GLuint* out) { glGenBuffers(n, out); }
inline void gl_drop_buffers(GLsizei n, const GLuint* in) { glDeleteBuffers(n, in); }
inline void gl_make_textures(GLsizei n, GLuint* out) { glGenTextures(n, out); }
inline void gl_drop_textures(GLsizei n, const GLuint* in) { glDeleteTextures(n, in); }
inline void gl_make_vertex_arrays(GLsizei n, GLuint* out) { glGenVertexArrays(n, out); }
inline void gl_drop_vertex_arrays(GLsizei n, const GLuint* in) { glDeleteVertexArrays(n, in); }
inline void gl_make_framebuffers(GLsizei n, GLuint* out) { glGenFramebuffers(n, out); }
inline void gl_drop_framebuffers(GLsizei n, const GLuint* in) { glDeleteFramebuffers(n, in); }
inline void gl_make_renderbuffers(GLsizei n, GLuint* out) { glGenRenderbuffers(n, out); }
inline void gl_drop_renderbuffers(GLsizei n, const GLuint* in) { glDeleteRenderbuffers(n, in); }
inline void gl_make_queries(GLsizei n, GLuint* out) { glGenQueries(n, out); }
inline void gl_drop_queries(GLsizei n, const GLuint* in) { glDeleteQueries(n, in); }

using GlBuffer       = GlName<gl_make_buffers, gl_drop_buffers>;
using GlTexture      = GlName<gl_make_textures, gl_drop_textures>;
using GlVertexArray  = GlName<gl_make_vertex_arrays, gl_drop_vertex_arrays>;
using GlFramebuffer  = GlName<gl_make_framebuffers, gl_drop_framebuffers>;
using GlRenderbuffer = GlName<gl_make_renderbuffers, gl_drop_renderbuffers>;
using GlQuery        = GlName<gl_make_queries, gl_drop_queries>;

// Makes a stack of depth pictures for shaders that compare depths, in the active texture unit.
void gl_make_shadow_maps(GlTexture& maps, int side, int layers, bool floats = false);

bool gl_has(std::string_view extension);
