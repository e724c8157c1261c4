#include "screens/store/gem_store.h"
#include "support/see.h"
#include "support/test_client.h"

namespace game {
namespace {

TEST(StorePictures, Packages) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  GemStoreDialog& store = GemStoreDialog::GetInstance();
  See("gem_store", store, [&] { store.Show(); });
}

}  // namespace
}  // namespace game
