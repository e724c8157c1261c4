/*
 * Lays out small folders and checks how Files finds a file from a top folder, a stem and an
 * extension, whatever lies between. A search without a result gives an empty path, while reading
 * something that is no file throws.
 */
#include "engine/data/files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/data/source.h"
#include "scratch_folder.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Files, FindsByStemInWhateverFolder) {
  const ScratchFolder folder;
  folder.Write("views/shop/ShopDialog.json", "{}");
  folder.Write("views/Button.json", "[1]");
  folder.Write("art/ui/Button.png", "");
  folder.Write("art/ui/Button.json", "");
  folder.Write("other/Button.txt", "");
  const Files files(folder.Path(""));

  EXPECT_EQ(Files::ReadWhole(files.Find("views", "Button", ".json")), "[1]");
  EXPECT_EQ(files.Find("art", "Button", ".png"), folder.Path("art/ui/Button.png"));
  // Button.png exists, but under "art": folder and extension must both fit.
  EXPECT_EQ(files.Find("views", "Button", ".png"), "");
  EXPECT_EQ(files.Find("other", "Button", ".txt"), "");
  EXPECT_THAT(files.Stems("views", ".json"), ElementsAre("Button", "ShopDialog"));
  EXPECT_THROW(Files::ReadWhole(folder.Path("views")), DataError);
}

TEST(Files, RefusesTwoOfOneNameIfAnybodyAsksForTheirKind) {
  const ScratchFolder folder;
  // These names stand twice as well, but nobody looks up their kinds, so they do no harm. Two
  // files icon.png do.
  for (const char* name : {"README.md", ".DS_Store", "icon.png~"}) {
    folder.Write(std::string("art/a/") + name, "");
    folder.Write(std::string("art/b/") + name, "");
  }
  EXPECT_NO_THROW(Files(folder.Path("")));
  folder.Write("art/a/icon.png", "");
  folder.Write("art/b/icon.png", "");
  EXPECT_THROW(Files(folder.Path("")), DataError);
}

}  // namespace
}  // namespace engine
