#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <string>

// The scripts that build the game.

namespace {

namespace fs = std::filesystem;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// What a script says in a new folder that holds our tools. In place of CMake stands a program that
// tells when two of it run at once, and leaves another one behind.
std::string Say(const std::string& script) {
  const fs::path folder = fs::temp_directory_path() / ("tools_test_" + std::to_string(getpid()));
  fs::create_directory(folder);
  fs::copy(fs::path(GAME_ROOT) / "tools", folder / "tools");
  const std::string prepared = "exec 2>&1; cd '" + folder.string() + R"('
    : >tools/packages.txt
    mkdir bin
    printf '#!/bin/sh\n%s\n' 'mkdir busy || echo together >&2' \
      'setsid sleep 99 >/dev/null 2>&1 & echo $! >>left' 'sleep 0.1; rmdir busy' >bin/cmake
    chmod +x bin/cmake
    export PATH="$PWD/bin:$PATH" CCACHE_DIR="$PWD/cache"
  )";
  std::string said;
  std::FILE* pipe = popen((prepared + script).c_str(), "r");
  for (int c = std::fgetc(pipe); c != EOF; c = std::fgetc(pipe)) said += static_cast<char>(c);
  pclose(pipe);
  fs::remove_all(folder);
  return said;
}

TEST(Build, TakesTurnsWithAnotherThatOnlyTheBuildHolds) {
  const std::string said = Say(R"(
    tools/build dev & timeout 50 tools/build dev && wait && echo done
    kill $(cat left)
  )");
  EXPECT_THAT(said, AllOf(HasSubstr("done"), Not(HasSubstr("together"))));
}

TEST(Build, NamesTheFolderInWhichNothingCanBeBuilt) {
  const std::string said = Say(R"(
    mkdir -p 'my (games)/one, two/three'
    cp -r tools 'my (games)/one, two/three'
    'my (games)/one, two/three/tools/build' dev || echo failed
  )");
  EXPECT_THAT(said, AllOf(HasSubstr("/my (games)/one, two: "), HasSubstr("failed")));
}

// Two checkouts share what ccache keeps, and both change what is precompiled.
TEST(Compile, PrecompilesWhatStandsThereNow) {
  const std::string said = Say(R"(
    precompile() { "$PWD/tools/compile" c++ -x c++-header -MD -include all.h -o all.h.gch -c none.cpp; }
    for checkout in one two; do
      mkdir $checkout && cp -r tools $checkout && cd $checkout
      echo '#include "name.h"' >all.h
      echo '#define NAME "old"' >name.h
      echo '#include <stdio.h>
        int main() { puts(NAME); }' >main.cpp
      touch none.cpp
      precompile
      cd ..
    done
    for checkout in one two; do
      cd $checkout
      echo "#define NAME \"$checkout\"" >name.h
      precompile && c++ -include all.h main.cpp && ./a.out
      cd ..
    done
  )");
  EXPECT_EQ(said, "one\ntwo\n");
}

}  // namespace
