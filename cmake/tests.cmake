# One test program a floor: it links that floor and those below.
find_package(GTest REQUIRED)
include(GoogleTest)

foreach(name core rules engine models sound net actors screens world app)
	file(GLOB_RECURSE files CONFIGURE_DEPENDS tests/${name}/*_test.cpp)
	if(files)
		add_executable(test_${name} ${files})
		target_link_libraries(test_${name} ${name} GTest::gtest_main)
		target_compile_definitions(test_${name} PRIVATE SOURCE_DIR="${CMAKE_SOURCE_DIR}")
		gtest_discover_tests(test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_TIMEOUT 60)
	endif()
endforeach()
