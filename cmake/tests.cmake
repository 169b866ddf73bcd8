# One test program a floor: it links that floor and those below.
find_package(GTest REQUIRED)
include(GoogleTest)

foreach(name core rules engine models sound net actors screens world app)
	file(GLOB_RECURSE files CONFIGURE_DEPENDS tests/${name}/*_test.cpp)
	if(files)
		add_executable(test_${name} ${files})
		target_link_libraries(test_${name} ${name} GTest::gtest_main)
		# Most of a test's building goes into the same headers: six files share them. More would make a changed one slow.
		set_target_properties(test_${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 6)
		target_compile_options(test_${name} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)  # taken for headers, their own types look shared
		target_compile_definitions(test_${name} PRIVATE SOURCE_DIR="${CMAKE_SOURCE_DIR}" PACKAGE_DIR="${PACKAGE}")
		add_dependencies(test_${name} package_files)
		if(name STREQUAL net)
			add_dependencies(test_net relay)
		endif()
		# Tests that draw load the graphics driver, and that leaks: with sanitizers no leak is looked for there.
		set(leaks 1)
		if(name MATCHES "engine|models|app")
			set(leaks 0)
		endif()
		if(name STREQUAL world)  # a suite shares one world, which takes a while to build: so it is one entry
			set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${files})
			set(suites)
			foreach(file ${files})
				file(STRINGS ${file} tests REGEX "^TEST\\(")
				list(TRANSFORM tests REPLACE "^TEST\\(([A-Za-z0-9_]+).*" "\\1")
				list(APPEND suites ${tests})
			endforeach()
			list(REMOVE_DUPLICATES suites)
			foreach(suite ${suites})
				if(suite STREQUAL EveryJob)  # plays in a window
					set(leaks 0)
				else()
					set(leaks 1)
				endif()
				add_test(NAME ${suite} COMMAND test_world --gtest_filter=${suite}.* WORKING_DIRECTORY ${PACKAGE})
				set_tests_properties(${suite} PROPERTIES ENVIRONMENT ASAN_OPTIONS=detect_leaks=${leaks})
			endforeach()
		else()
			gtest_discover_tests(test_${name} WORKING_DIRECTORY ${PACKAGE} DISCOVERY_TIMEOUT 600
				PROPERTIES ENVIRONMENT ASAN_OPTIONS=detect_leaks=${leaks})
		endif()
	endif()
endforeach()

# Benchmarks, each alone: ctest -R bench. They say how long things take and fail when that is far too long.
find_package(benchmark QUIET)
if(benchmark_FOUND AND NOT SANITIZE)
	file(GLOB_RECURSE files CONFIGURE_DEPENDS tests/*_bench.cpp)
	foreach(file ${files})
		get_filename_component(name ${file} NAME_WE)
		string(REGEX REPLACE "_bench$" "" name ${name})
		file(RELATIVE_PATH floor ${CMAKE_SOURCE_DIR}/tests ${file})
		string(REGEX REPLACE "/.*" "" floor ${floor})
		add_executable(bench_${name} ${file})
		target_link_libraries(bench_${name} ${floor} proving benchmark::benchmark)
		add_test(NAME bench_${name} COMMAND bench_${name} WORKING_DIRECTORY ${PACKAGE})
		# Nothing is rasterised. The driver that does nothing crashes with a thread of its own, or without EGL.
		set_tests_properties(bench_${name} PROPERTIES RUN_SERIAL ON ENVIRONMENT "GALLIUM_NOOP=1;GALLIUM_THREAD=0;SDL_VIDEO_X11_FORCE_EGL=1")
	endforeach()
	# The same frames once more with all their pixels: what the software rasteriser has to do for them.
	add_test(NAME bench_pixels COMMAND bench_draw --benchmark_repetitions=2 WORKING_DIRECTORY ${PACKAGE})
	set_tests_properties(bench_pixels PROPERTIES RUN_SERIAL ON)
endif()

# The proving ground: a village's worth of things to walk on, to look at and to measure with.
add_library(proving STATIC tests/proving/stage.cpp tests/proving/screen.cpp)
target_include_directories(proving PUBLIC tests/proving)
target_link_libraries(proving PUBLIC models)
target_compile_definitions(proving PUBLIC PACKAGE_DIR="${PACKAGE}")
add_executable(proving_pictures tests/proving/pictures.cpp)
target_link_libraries(proving_pictures proving)
set_target_properties(proving_pictures PROPERTIES EXCLUDE_FROM_ALL ${SANITIZE})

# Programs for people: tests/FLOOR/…/NAME_main.cpp shows what that floor made. With sanitizers `ninja` builds them only when
# they are asked for by name: no test needs them.
file(GLOB_RECURSE files CONFIGURE_DEPENDS tests/*_main.cpp)
foreach(file ${files})
	get_filename_component(name ${file} NAME_WE)
	string(REGEX REPLACE "_main$" "" name ${name})
	file(RELATIVE_PATH floor ${CMAKE_SOURCE_DIR}/tests ${file})
	string(REGEX REPLACE "/.*" "" floor ${floor})
	add_executable(${name} ${file})
	target_link_libraries(${name} ${floor} proving)
	add_dependencies(${name} package_files)
	set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ${SANITIZE})
	target_compile_definitions(${name} PRIVATE PACKAGE_DIR="${CMAKE_BINARY_DIR}" SOURCE_DIR="${CMAKE_SOURCE_DIR}")
endforeach()

# The gallery: every model from several sides, in any light. Its room also serves the picture test.
add_library(gallery_room STATIC tests/models/gallery/gallery.cpp)
target_include_directories(gallery_room PUBLIC tests/models/gallery)
target_link_libraries(gallery_room PUBLIC models proving)
target_compile_definitions(gallery_room PUBLIC PACKAGE_DIR="${PACKAGE}")
target_link_libraries(gallery gallery_room)
target_link_libraries(test_models gallery_room)
