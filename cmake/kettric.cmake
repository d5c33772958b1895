# The programs, libraries and plug-ins of the suite share one folder, in the build tree as after installation.
set(KETTRIC_SUITE_DIR ${CMAKE_BINARY_DIR}/suite)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${KETTRIC_SUITE_DIR}/bin)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${KETTRIC_SUITE_DIR}/bin)
set(CMAKE_BUILD_RPATH_USE_ORIGIN ON)
set(CMAKE_INSTALL_RPATH $ORIGIN)
# A path that installing replaces ends with a colon until then, which stands for the current directory: a library
# that lies in a project would be loaded.
set(CMAKE_BUILD_WITH_INSTALL_RPATH ON)

# What ./run needs: the program and everything it may load by name.
add_custom_target(suite)

# One place for all compile flags.
add_library(kettric_flags INTERFACE)
target_compile_features(kettric_flags INTERFACE cxx_std_20)
# Objects that the compiler cache shares between clones must not name the folder of the first.
target_compile_options(kettric_flags INTERFACE -Wall -Wextra -fdebug-prefix-map=${CMAKE_SOURCE_DIR}=.)
target_link_libraries(kettric_flags INTERFACE Threads::Threads)
if(KETTRIC_SANITIZE)
    target_compile_options(kettric_flags INTERFACE -fsanitize=${KETTRIC_SANITIZE} -fno-omit-frame-pointer
        -fno-sanitize-recover=all -Wno-maybe-uninitialized) # the checkers' own code makes that warning guess
    target_link_options(kettric_flags INTERFACE -fsanitize=${KETTRIC_SANITIZE})
elseif(KETTRIC_WERROR)
    target_compile_options(kettric_flags INTERFACE -Werror)
endif()

find_program(KETTRIC_LLD ld.lld)
if(KETTRIC_LLD)
    target_link_options(kettric_flags INTERFACE -fuse-ld=lld)
endif()

# Tcl is linked as the distribution ships it.
find_path(KETTRIC_TCL_INCLUDE tcl.h PATH_SUFFIXES tcl8.6 REQUIRED)
find_library(KETTRIC_TCL_LIBRARY NAMES tcl8.6 REQUIRED)
add_library(kettric_tcl INTERFACE)
target_include_directories(kettric_tcl SYSTEM INTERFACE ${KETTRIC_TCL_INCLUDE})
target_link_libraries(kettric_tcl INTERFACE ${KETTRIC_TCL_LIBRARY})

# kettric_add_rooms(pattern...): adds each folder that matches and holds a CMakeLists.txt.
function(kettric_add_rooms)
    foreach(pattern ${ARGN})
        file(GLOB lists CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${pattern}/CMakeLists.txt)
        foreach(list ${lists})
            get_filename_component(folder ${list} DIRECTORY)
            add_subdirectory(${folder})
        endforeach()
    endforeach()
endfunction()

# Source files of a folder and its sub-folders; a new file is picked up by the next build.
function(kettric_sources folder result)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h ${folder}/*.qrc)
    set(${result} ${files} PARENT_SCOPE)
endfunction()

# Runs Qt's code generators over a target. They look for new files only when they run, and nothing else calls
# for that when files were added.
function(kettric_qt_sources name)
    set_target_properties(${name} PROPERTIES AUTOMOC ON AUTORCC ON)
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
endfunction()

# kettric_library(name [QT] [INCLUDES folder...] [LINKS library...] [TEST_LINKS library...])
#
# Makes this folder one shared library. INCLUDES are the folders whose headers users of the library include
# (default: this folder). QT runs Qt's code generators over it. The folder of the same path below tests/, when
# there is one, becomes its test program `<name>_test`.
function(kettric_library name)
    cmake_parse_arguments(ARG "QT" "" "INCLUDES;LINKS;TEST_LINKS" ${ARGN})
    if(NOT ARG_INCLUDES)
        set(ARG_INCLUDES ${CMAKE_CURRENT_SOURCE_DIR})
    endif()
    kettric_sources(${CMAKE_CURRENT_SOURCE_DIR} sources)
    if(NOT sources MATCHES "\\.cpp")
        # Headers only.
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${ARG_INCLUDES})
        target_link_libraries(${name} INTERFACE kettric_flags ${ARG_LINKS})
        kettric_library_test(${name})
        return()
    endif()
    add_library(${name} SHARED ${sources})
    target_include_directories(${name} PUBLIC ${ARG_INCLUDES} PRIVATE ${CMAKE_CURRENT_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC kettric_flags ${ARG_LINKS})
    set_target_properties(${name} PROPERTIES LINKER_LANGUAGE CXX)
    if(ARG_QT)
        kettric_qt_sources(${name})
    endif()
    install(TARGETS ${name} LIBRARY DESTINATION bin)
    add_dependencies(suite ${name})
    kettric_library_test(${name})
endfunction()

# Part of kettric_library(): the test program from the mirrored folder.
macro(kettric_library_test name)
    file(RELATIVE_PATH room ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
    if(EXISTS ${CMAKE_SOURCE_DIR}/tests/${room})
        set(qt "")
        if(ARG_QT)
            set(qt QT)
        endif()
        kettric_test(${name}_test ${qt} FOLDER tests/${room} LINKS ${name} ${ARG_TEST_LINKS})
    endif()
endmacro()

# What all test programs with Qt share: one precompiled header, and readable texts where a comparison fails.
add_library(kettric_qt_test OBJECT ${CMAKE_SOURCE_DIR}/tests/qt_test.cpp)
target_link_libraries(kettric_qt_test PRIVATE kettric_flags Qt6::Widgets Qt6::Test GTest::gmock GTest::gtest)
target_include_directories(kettric_qt_test PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_precompile_headers(kettric_qt_test PRIVATE <qt_test.h>)
target_compile_options(kettric_qt_test PRIVATE -O0) # as the programs that use the header

# kettric_test(name [QT] FOLDER folder LINKS library...): a test program from all sources below the folder,
# run by ctest on Qt's offscreen platform. A main() of the folder's own replaces the ready-made one.
function(kettric_test name)
    cmake_parse_arguments(ARG "QT" "FOLDER" "LINKS" ${ARGN})
    set(folder ${CMAKE_SOURCE_DIR}/${ARG_FOLDER})
    kettric_sources(${folder} sources)
    add_executable(${name} ${sources})
    set_target_properties(${name} PROPERTIES
        RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/tests BUILD_WITH_INSTALL_RPATH OFF)
    if(ARG_QT)
        kettric_qt_sources(${name})
        target_link_libraries(${name} PRIVATE kettric_qt_test Qt6::Test)
        target_precompile_headers(${name} REUSE_FROM kettric_qt_test)
    endif()
    target_include_directories(${name} PRIVATE ${folder})
    # Tests are compiled more often than they run.
    target_compile_options(${name} PRIVATE -O0)
    if(EXISTS ${folder}/data)
        # Only where it is needed: an absolute path keeps the compiler cache from sharing between clones.
        target_compile_definitions(${name} PRIVATE KETTRIC_TEST_DATA="${folder}/data")
    endif()
    set(main GTest::gtest_main)
    if(EXISTS ${folder}/main.cpp)
        set(main "")
    endif()
    target_link_libraries(${name} PRIVATE kettric_flags ${ARG_LINKS} GTest::gmock GTest::gtest ${main})
    add_test(NAME ${name} COMMAND ${name} WORKING_DIRECTORY ${CMAKE_BINARY_DIR}/tests)
    set(environment
        QT_QPA_PLATFORM=offscreen
        XDG_CONFIG_HOME=${KETTRIC_TEST_SETTINGS}/${name}
        LC_ALL=C.UTF-8
        # The last option keeps the leak checker of GCC 12 from misreading the memory blocks of threads.
        "LSAN_OPTIONS=suppressions='${CMAKE_SOURCE_DIR}/tests/leaks.supp':print_suppressions=0:intercept_tls_get_addr=0"
        "TSAN_OPTIONS=suppressions='${CMAKE_SOURCE_DIR}/tests/races.supp'")
    set_tests_properties(${name} PROPERTIES TIMEOUT 600 FIXTURES_REQUIRED no_settings ENVIRONMENT "${environment}"
        ENVIRONMENT_MODIFICATION "KETTRIC_PATH=unset:;KETTRIC_INI=unset:;KETTRIC_DEBUG=unset:;ZYL_REGTEST=unset:;QT_SCALE_FACTOR=unset:")
endfunction()

# kettric_test_path(target NAME path): a constant of the test program with that path, declared where it is used as
# `extern const char NAME[];`. A definition on the command line would keep the compiler cache from sharing all
# sources of the program between clones.
function(kettric_test_path target name path)
    set(file ${CMAKE_CURRENT_BINARY_DIR}/${target}_${name}.cpp)
    file(GENERATE OUTPUT ${file} CONTENT "extern const char ${name}[];\nconst char ${name}[] = \"${path}\";\n")
    set_source_files_properties(${file} PROPERTIES SKIP_AUTOMOC ON SKIP_PRECOMPILE_HEADERS ON)
    target_sources(${target} PRIVATE ${file})
endfunction()

# Tests start without user settings, and leave the developer's own alone.
set(KETTRIC_TEST_SETTINGS ${CMAKE_BINARY_DIR}/tests/settings)
add_test(NAME no_settings COMMAND ${CMAKE_COMMAND} -E rm -rf ${KETTRIC_TEST_SETTINGS})
set_tests_properties(no_settings PROPERTIES FIXTURES_SETUP no_settings)

# kettric_bench(name LINKS library...): a measuring program from this folder's sources.
function(kettric_bench name)
    cmake_parse_arguments(ARG "" "" "SOURCES;LINKS" ${ARGN})
    add_executable(${name} ${ARG_SOURCES})
    set_target_properties(${name} PROPERTIES
        RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bench BUILD_WITH_INSTALL_RPATH OFF)
    target_link_libraries(${name} PRIVATE kettric_flags ${ARG_LINKS})
endfunction()
