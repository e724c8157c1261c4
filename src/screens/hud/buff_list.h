#pragma once

#include <utility>

#include "combat/fighters/unit_buffs.h"
#include "combat/unit_records.h"
#include "core/data/buff_template.h"
#include "engine/data/fields.h"
#include "engine/scene/action.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/ordered_map.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/item_pool.h"

namespace game {

// A buff as a small picture with the number of its stacks.
class UiBuffIcon : public engine::Component {
 public:
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txStack;

  void SetData(const CombatBuffData& buff);

  FIELDS(icon, txStack)
};

// A buff by name, with the time it has left at this moment.
class UiBuffDetailItem : public engine::Component {
 public:
  engine::Handle<engine::Image> buffIcon;
  engine::Handle<engine::Label> txBuffName;
  engine::Handle<engine::Label> txLeftDuring;

  void SetData(const CombatBuffData& buff);

  FIELDS(buffIcon, txBuffName, txLeftDuring)
};

// The buffs that count for the player's hero: its own and, but for battles on the map, those that
// the server gives. Each kind of buff keeps its view from one refresh to the next.
class HeroBuffs {
 public:
  // At every fixed step: true once a second while there are any, and once more after the last.
  bool IsRefreshDue();

  template <class View>
  void Refresh(const engine::Template& view, engine::Object& parent) {
    RowRefresh rows(view, &parent);
    const Kinds kinds = Collect();
    for (const auto& [kind, buff] : kinds) rows.Row<View>(kind).SetData(*buff);
    showsAny_ = !kinds.empty();
  }

 private:
  // The last of each kind, by its number.
  using Kinds = engine::OrderedMap<int, UnitBuffComponent::BuffList::value_type>;

  static Kinds Collect();

  bool showsAny_ = false;
  float timer_ = 0;  // seconds towards the next refresh
};

// The same in words. The screen that opens it is told when it closes.
class BuffListDialog : public BaseDialog<BuffListDialog> {
 public:
  engine::Template uiBuffDetailItemPrefab;
  engine::Handle<engine::Object> content;

  void Show() override;
  void Hide() override;
  // One listener; a new one takes its place.
  void AddHideListener(engine::Action<> listener) { hideListener_ = std::move(listener); }

  FIELDS(btClose, uiBuffDetailItemPrefab, content)

 protected:
  void InitDialog() override;

 private:
  void OnHeroBuffsChanged(BuffChangeKind kind, const UnitBuffComponent::BuffList& buffs);
  void TickBuffRefresh();
  void RefreshBuffRows();

  HeroBuffs buffs_;
  engine::Action<> hideListener_;
};

}  // namespace game
