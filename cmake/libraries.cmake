# What each floor takes from outside. Only the floors named here see these headers.
add_library(lib_core INTERFACE)
add_library(lib_engine INTERFACE)
add_library(lib_net INTERFACE)

if(EMSCRIPTEN)
	include(cmake/browser.cmake)
else()
	find_package(PkgConfig REQUIRED)
	find_package(Threads REQUIRED)
	pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
	pkg_check_modules(OPENAL REQUIRED IMPORTED_TARGET openal)
	pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
	pkg_check_modules(X11 REQUIRED IMPORTED_TARGET x11)
	pkg_check_modules(WEBSOCKETS REQUIRED IMPORTED_TARGET libwebsockets)
	target_link_libraries(lib_engine INTERFACE
		PkgConfig::SDL2 PkgConfig::X11 PkgConfig::OPENAL PkgConfig::GLES Threads::Threads)
	target_link_libraries(lib_net INTERFACE PkgConfig::WEBSOCKETS)
endif()
