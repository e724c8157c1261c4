# How everything here is compiled. Single-precision results must be the same everywhere, so no
# multiply-add is fused and nothing is reordered.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

option(GAME_SANITIZE "Address and undefined-behaviour sanitizers" OFF)
option(GAME_BENCH "Build the benchmarks" OFF)

add_compile_options(-ffp-contract=off -fno-fast-math)
# A server or a data file may say any number; whole-number sums wrap around.
add_compile_options(-fwrapv)
if(BUILD_SHARED_LIBS)
  # Programs are compiled like the libraries, whose precompiled headers they use, and export their
  # symbols: a variable of an inline header is one for all only then.
  add_compile_options(-fPIC -fno-semantic-interposition)
  set(CMAKE_ENABLE_EXPORTS ON)
  # A changed library links anew, and not the programs that stand on it.
  set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
endif()
if(GAME_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
  # The sanitizers miss a read past the end of a vector that has room for more.
  add_compile_definitions(_GLIBCXX_ASSERTIONS)
  add_link_options(-fsanitize=address,undefined)
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()
