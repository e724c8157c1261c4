# A folder is a library, and every source in it belongs to it: nobody lists files twice.

set(GAME_WARNINGS -Wall -Wextra -Wno-missing-field-initializers)
if(NOT GAME_BENCH AND NOT GAME_SANITIZE)  # those builds warn of faults that cannot happen
  list(APPEND GAME_WARNINGS -Werror)
endif()
if(CMAKE_UNITY_BUILD)  # takes a source of the batch for a header
  list(APPEND GAME_WARNINGS -Wno-subobject-linkage)
endif()

# room(<target> <folder below src> [LINKS ...]): the library of one folder and all folders below.
function(room target folder)
  cmake_parse_arguments(ARG "" "" "LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(sources)
    add_library(${target} ${sources})
    target_compile_options(${target} PRIVATE ${GAME_WARNINGS})
    target_precompile_headers(${target} REUSE_FROM common_headers)
    target_link_libraries(${target} PUBLIC source_root ${ARG_LINKS})
  else()
    add_library(${target} INTERFACE)
    target_link_libraries(${target} INTERFACE source_root ${ARG_LINKS})
  endif()
endfunction()

# Tests are built more often than they run, and what they test is optimised all the same.
set(GAME_TEST_OPTIONS -O0)

# Every folder below tests/ that holds sources is one test program.
function(test_program folder)
  cmake_parse_arguments(ARG "" "" "LINKS" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(NOT sources)
    return()
  endif()
  string(REPLACE "/" "_" name "test_${folder}")
  add_executable(${name} ${sources})
  target_compile_options(${name} PRIVATE ${GAME_WARNINGS} ${GAME_TEST_OPTIONS})
  target_precompile_headers(${name} REUSE_FROM test_headers)
  target_link_libraries(${name} PRIVATE ${ARG_LINKS} GTest::gmock GTest::gtest_main)
  add_test(NAME ${folder} COMMAND ${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
