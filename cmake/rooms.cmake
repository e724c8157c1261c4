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
