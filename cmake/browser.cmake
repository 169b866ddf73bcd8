# The browser's side of libraries.cmake. emcmake brings C++, OpenAL and WebGL; SDL2 is compiled once, outside the tree.
execute_process(COMMAND ${CMAKE_SOURCE_DIR}/tools/sdl_for_browser OUTPUT_VARIABLE sdl OUTPUT_STRIP_TRAILING_WHITESPACE
	COMMAND_ERROR_IS_FATAL ANY)

# Header-only libraries are the ones of the system. Its other headers must stay out of sight.
set(headers ${CMAKE_BINARY_DIR}/headers)
file(MAKE_DIRECTORY ${headers})
foreach(name glm nlohmann stb)
	if(NOT EXISTS /usr/include/${name})
		message(FATAL_ERROR "/usr/include/${name} is missing: ./play web installs it.")
	endif()
	file(CREATE_LINK /usr/include/${name} ${headers}/${name} SYMBOLIC)
endforeach()
target_include_directories(lib_core SYSTEM INTERFACE ${headers})

target_include_directories(lib_engine SYSTEM INTERFACE ${sdl}/include/SDL2)
target_link_libraries(lib_engine INTERFACE ${sdl}/lib/libSDL2.a openal)

# emcc finds its own JavaScript modules only where Debian's node-acorn puts them; another Node.js looks elsewhere.
set(CMAKE_CXX_LINKER_LAUNCHER ${CMAKE_COMMAND} -E env NODE_PATH=/usr/share/nodejs)

# The page is written by hand (src/app/page); emcc adds the script, the program and the packed files beside it.
function(browser_page target)
	set(site ${CMAKE_BINARY_DIR}/site)
	file(GLOB page CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/app/page/*)
	foreach(file ${page})
		get_filename_component(name ${file} NAME)
		configure_file(${file} ${site}/${name} COPYONLY)
	endforeach()
	set_target_properties(${target} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${site} SUFFIX .js)
	add_dependencies(${target} package_files)
	add_custom_command(OUTPUT ${site}/letters.woff2 DEPENDS ${page} ${CMAKE_SOURCE_DIR}/tools/page_letters.mjs VERBATIM
		COMMAND node ${CMAKE_SOURCE_DIR}/tools/page_letters.mjs ${site}/letters.woff2 ${page})
	add_custom_target(page_letters DEPENDS ${site}/letters.woff2)
	add_dependencies(${target} page_letters)
	add_custom_command(TARGET ${target} POST_BUILD VERBATIM
		COMMAND ${CMAKE_COMMAND} -E copy ${PACKAGE}/assets/ui/appicon.png ${PACKAGE}/assets/fonts/Galmuri11.bdf ${site}
		COMMAND libdeflate-gzip -12 -k -f morakan.js morakan.wasm morakan.data Galmuri11.bdf WORKING_DIRECTORY ${site})
	file(GLOB data CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/data/*)
	set_target_properties(${target} PROPERTIES LINK_DEPENDS "${painted};${data}")
	target_link_options(${target} PRIVATE
		-sMIN_WEBGL_VERSION=2 -sMAX_WEBGL_VERSION=2
		-sALLOW_MEMORY_GROWTH=1 -sINITIAL_MEMORY=128MB -sTOTAL_STACK=2MB
		-sENVIRONMENT=web -sEXIT_RUNTIME=0 -sFORCE_FILESYSTEM=1 -lwebsocket.js
		"SHELL:--preload-file \"${CMAKE_SOURCE_DIR}/data@/data\"" "SHELL:--preload-file \"${PACKAGE}/assets@/assets\""
		"SHELL:--exclude-file *Galmuri11*")
endfunction()
