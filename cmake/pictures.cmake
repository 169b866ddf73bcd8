# The textures and the window's icon come out of our own painter, tools/pictures. They are never committed.
file(GLOB painter CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/pictures/*.cpp ${CMAKE_SOURCE_DIR}/tools/pictures/*.h)
set(picture_stamp ${CMAKE_BINARY_DIR}/pictures.stamp)

if(EMSCRIPTEN)
	# The painter runs on this machine, so the machine's own compiler builds it.
	find_program(HOST_CXX NAMES c++ g++ clang++ NO_CMAKE_FIND_ROOT_PATH REQUIRED)
	set(paint ${CMAKE_BINARY_DIR}/paint_pictures)
	set(sources ${painter})
	list(FILTER sources INCLUDE REGEX "\\.cpp$")
	add_custom_command(OUTPUT ${paint} DEPENDS ${painter}
		COMMAND ${HOST_CXX} -std=c++20 -O2 -ffp-contract=off ${sources} -o ${paint})
else()
	add_executable(paint_pictures ${painter})
	set(paint paint_pictures)
endif()

add_custom_command(OUTPUT ${picture_stamp} DEPENDS ${paint}
	COMMAND ${paint} ${CMAKE_SOURCE_DIR}/assets
	COMMAND ${CMAKE_COMMAND} -E touch ${picture_stamp}
	COMMENT "Painting textures")
add_custom_target(pictures ALL DEPENDS ${picture_stamp})
