# What the game ships with, all in the build folder: data/ (a link), assets/fonts, assets/textures, assets/ui.
# The font comes from npm, textures and icon out of our own painter, tools/pictures. Only the view behind the title is
# committed: the game took it of itself (postcards FOLDER 1 title).
set(PACKAGE ${CMAKE_BINARY_DIR})
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/data ${PACKAGE}/data SYMBOLIC)

set(font ${CMAKE_SOURCE_DIR}/node_modules/galmuri)
if(NOT EXISTS ${font}/dist/Galmuri11.bdf OR NOT EXISTS ${CMAKE_SOURCE_DIR}/node_modules/subset-font)
	execute_process(COMMAND npm install --omit=dev WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_QUIET)
endif()
if(EXISTS ${font}/dist/Galmuri11.bdf)
	configure_file(${font}/dist/Galmuri11.bdf ${PACKAGE}/assets/fonts/Galmuri11.bdf COPYONLY)
	configure_file(${font}/ofl.md ${PACKAGE}/assets/fonts/LICENCE.md COPYONLY)
elseif(EMSCRIPTEN)  # no build.ninja: the next ./play web asks npm again
	message(FATAL_ERROR "npm did not give us the game's font (package galmuri), and browsers have no other. Try again later.")
else()
	message(WARNING "npm did not give us the game's font (package galmuri): a font of this system takes its place. "
		"To ask npm again, type: cmake build")
endif()

set(title ${CMAKE_SOURCE_DIR}/assets/ui/title_bg.png)

file(GLOB painter CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/pictures/*.cpp ${CMAKE_SOURCE_DIR}/tools/pictures/*.h)
set(painted ${CMAKE_BINARY_DIR}/pictures.stamp)

if(EMSCRIPTEN)
	# The painter runs on this machine, so the machine's own compiler builds it.
	find_program(HOST_CXX NAMES c++ g++ clang++ NO_CMAKE_FIND_ROOT_PATH REQUIRED)
	set(paint ${CMAKE_BINARY_DIR}/paint_pictures)
	set(sources ${painter})
	list(FILTER sources INCLUDE REGEX "\\.cpp$")
	add_custom_command(OUTPUT ${paint} DEPENDS ${painter} VERBATIM
		COMMAND ${HOST_CXX} -std=c++20 -O2 -ffp-contract=off ${sources} -o ${paint})
else()
	add_executable(paint_pictures ${painter})
	set(paint paint_pictures)
endif()

add_custom_command(OUTPUT ${painted} DEPENDS ${paint} ${title} VERBATIM  # the folder may be called "game (1)"
	COMMAND ${CMAKE_COMMAND} -E rm -rf ${PACKAGE}/assets/textures ${PACKAGE}/assets/ui  # what an older painter left
	COMMAND ${paint} ${PACKAGE}/assets ${title}
	COMMAND ${CMAKE_COMMAND} -E touch ${painted}
	COMMENT "Painting textures")
add_custom_target(package_files ALL DEPENDS ${painted})
