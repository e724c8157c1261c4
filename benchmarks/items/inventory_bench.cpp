/*
 * Times single frames while a bag with 1000 entries in each of two pockets is opened, scrolled and
 * switched to its other tab. BagOwner sets up the client, puts the data straight into the
 * inventory store and finds the panel in the scene. Inventory then times each act together with
 * the frame after it. The result is the slowest step of the whole run, not an average.
 */
#include <benchmark/benchmark.h>

#include <cstdint>
#include <memory>
#include <string>

#include "app/client.h"
#include "core/enums.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scene.h"
#include "engine/ui/scroll_view.h"
#include "goal.h"
#include "proto/game_data.pb.h"
#include "screens/items/inventory_panel.h"
#include "stores/inventory.h"

namespace game {
namespace {

constexpr int kFramesPerSecond = 144;
constexpr int kItems = 1000;

// A client with a large bag, and no server.
class BagOwner {
 public:
  BagOwner() {
    SetUpClient();
    // Makes 288 frames, two seconds at 144 a second.
    for (int i = 0; i < 2 * kFramesPerSecond; ++i) Frame();  // past the opening picture
    proto::RoleInventoryData room;
    room.set_equipmentslot(kItems);
    room.set_itemslot(kItems);
    InventoryManager::GetInstance().OnRoleInventoryData(room);
    for (const ItemType type : {ItemType::Equipment, ItemType::Item}) Fill(type);
    for (const auto& top : client_.runtime.scene.tops()) {
      engine::Object* const panel = top->FindChild("inventory");
      // The other methods use the panel unchecked, so one of the tops must have it.
      if (panel) panel_ = panel->Find<InventoryPanel>();
    }
  }

  void Open() {
    panel_->Show();
    // Delivered again with the panel already shown, so the time of opening includes taking in 1000
    // pieces.
    Fill(ItemType::Equipment);
  }
  void Close() { panel_->Hide(); }
  void Scroll(float distance) {
    panel_->inventoryAdapter->object().FindBelow<engine::ScrollView>()->ScrollBy(distance);
  }
  void ShowItems() { panel_->tabButtons[1]->SetOn(true); }

  void Frame() {
    now_ += 1000 / kFramesPerSecond;
    client_.runtime.Frame(1.0 / kFramesPerSecond, now_);
  }

 private:
  // The values repeat in cycles of different length: entry 20 gets id 21, index 1 + 20 % 16 = 5
  // and extra value 20 % 15 = 5, and is not locked, as 20 % 7 is 6.
  static void Fill(ItemType type) {
    proto::RoleInventoryItemData all;
    for (int i = 0; i < kItems; ++i) {
      proto::ItemData& item = *all.add_itemdata();
      item.set_id(i + 1);
      item.set_itemtype(static_cast<int>(type));
      item.set_itemindex(1 + i % 16);
      item.set_itemparam(i);
      item.set_itemextravalue(i % 15);
      item.set_itemextravalue2(i % 15);
      item.set_islocked(i % 7 == 0);
    }
    InventoryManager& inventory = InventoryManager::GetInstance();
    if (type == ItemType::Equipment) {
      inventory.OnRoleInventoryItemData60003(all);
    } else {
      inventory.OnRoleInventoryItemData60002(all);
    }
  }

  // Declared before the client, so it is made first and destroyed last.
  std::unique_ptr<engine::Canvas> canvas_ = engine::Canvas::InMemory(1080, 1920);
  ClientServices client_{GAME_ROOT, {}};
  std::int64_t now_ = 1'700'000'000'000;
  InventoryPanel* panel_ = nullptr;
};

// The bag opens, is scrolled to its end, and another pocket is looked into. The label tells what
// was slowest.
void Inventory(benchmark::State& state) {
  double slowest = 0;
  BagOwner owner;
  const auto measure = [&](const char* what, const auto& act) {
    const double begin = Milliseconds();
    act();
    owner.Frame();
    const double time = Milliseconds() - begin;
    // Only a new maximum passes, which keeps the label and the counter on the same step.
    if (time <= slowest) return;
    slowest = time;
    state.SetLabel(what);
  };
  // One round outside the timing takes the cost of first use. It ends closed, as each measured
  // round does.
  owner.Open();  // makes the textures
  owner.Frame();
  owner.ShowItems();
  owner.Frame();
  owner.Close();
  for (auto _ : state) {
    measure("open", [&] { owner.Open(); });
    for (int i = 0; i < 300; ++i) measure("scroll", [&] { owner.Scroll(70); });
    measure("tab", [&] { owner.ShowItems(); });
    owner.Close();
  }
  state.counters["slowest"] = slowest;
}
BENCHMARK(Inventory)->Name("inventory")->Iterations(3)->Unit(benchmark::kMillisecond);
// A frame at 144 a second lasts 1000 / 144, about 6.94 milliseconds, so even the slowest step
// should fit into one.
const Goal kInventory = Goal::Counter("inventory", "inventory", "slowest", 6.9);

}  // namespace
}  // namespace game
