/*
 * Builds the names and descriptions that players read for an item. GetFullDescription joins the
 * skills it unlocks, the contents of a box, a summoned boss and the item's own text, in that
 * order; the helpers return an empty string for a part that doesn't apply. Fixed phrases go
 * through Word, and names take their colour from ItemTexts. The static skillLearnStatus hook
 * supplies what this code can't know itself: whether the role has learned a skill.
 */
#include "core/data/item_template.h"

#include <utility>

#include "core/data/boss_templates.h"
#include "core/data/item_texts.h"
#include "core/data/skill_template.h"
#include "core/data/text_markers.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"

namespace game {

namespace {

std::string Text(std::string_view key) {
  return std::string(Word(key));
}

// One thing that a box may hold, in the colour of its rarity.
std::string ContentName(const DropInfoWeightValue& content) {
  if (!content.itemTemplate) return {};
  std::string name = content.itemTemplate->GetName();
  if (content.isBound) name += "[" + Text("绑定") + "]";
  return ItemTexts::GetInstance().ColorizeByRarity(content.itemTemplate->rarity, name);
}

std::string SureContent(const DropInfoWeightValue& content) {
  const std::string name = ContentName(content);
  // Base 2 and extra 3 read "2-5", base 3 alone "x3"; a sum below 2 reads "x1".
  const int most = content.baseNum + content.extraNum;
  if (most < 2) return engine::Format("[{0} x1]", name);
  if (content.extraNum == 0) return engine::Format("[{0} x{1:N0}]", name, content.baseNum);
  return engine::Format("[{0} {1}-{2:N0}]", name, content.baseNum, most);
}

std::string PossibleContent(const DropInfoWeightValue& content, const std::string& rate) {
  const std::string name = ContentName(content);
  const int most = content.baseNum + content.extraNum;
  if (most < 2) return engine::Format(" [{0} x1]{1}", name, rate);
  if (content.extraNum == 0) return engine::Format(" [{0} x{1}]{2}", name, content.baseNum, rate);
  return engine::Format(" [{0} {1}-{2}]{3}", name, content.baseNum, most, rate);
}

// The candidates of a group, one of which the box gives.
std::string PossibleContents(const std::vector<DropInfoWeightValue>& contents, bool show_rate) {
  int total = 0;
  for (const DropInfoWeightValue& content : contents) total += content.weight;
  std::string text;
  for (const DropInfoWeightValue& content : contents) {
    std::string rate;
    // Weights 1, 3 and 4 show as 12.5, 37.5 and 50 percent. The test of the total avoids dividing
    // by zero.
    if (show_rate && total > 0) {
      const float percent = static_cast<float>(content.weight) * 100 / static_cast<float>(total);
      rate = engine::Format(" {0:N}%", engine::RoundEven(percent, 2));
    }
    text += PossibleContent(content, rate) + "\n";
  }
  return text + "\n";
}

std::string BoxContents(const SuppliesDetail& supplies) {
  if (supplies.hideContent) return {};
  std::string text;
  for (const ObtainInfoValue& group : supplies.dropItemValues) {
    const auto& contents = group.dropInfoWeightValues;
    // A rate below 1 comes first, so that even a single candidate is listed as a chance and not as
    // a sure gift.
    if (group.obtainRateValue < 1) {
      text += Text("-随机 获得1种") + "\n" + PossibleContents(contents, supplies.showRate);
    } else if (contents.size() >= 2) {
      text += Text("-获得1种") + "\n" + PossibleContents(contents, supplies.showRate);
    } else if (!contents.empty()) {
      // Just one candidate is left here, so it needs neither a choice nor a rate.
      text += Text("-获得") + " " + SureContent(contents.front()) + "\n";
    }
  }
  return text;
}

// Whole on its line, as the description behind it is: that one has no-break blanks, too.
std::string Mark(std::string_view colour, std::string_view key) {
  return engine::Format("<color={0}>[{1}]</color>", colour,
                        engine::Replace(Word(key), " ", "\u00a0"));
}

// 0 stands for the wrong job, 1 for not learned yet and 2 for learned already; other numbers give
// no mark.
std::string LearnMark(int status) {
  switch (status) {
    case 0:
      return Mark("#f33", "职业不符");
    case 1:
      return Mark("#59C134", "未学习");
    case 2:
      return Mark("#f33", "已学习");
    default:
      return {};
  }
}

// The mark of each skill stands at the start of the next line.
std::string UnlockedSkills(const std::vector<SkillUnlockDetail>& details) {
  std::string text;
  for (const auto& [rate, skill, level] : details) {
    if (!skill) continue;
    text += engine::Format("{0} [{1} Lv.{2}]\n", Text("使用后解锁"), skill->GetName(), level);
    // Calling an empty std::function throws, so without a hook the marks are left out.
    if (ItemTemplate::skillLearnStatus) {
      text += LearnMark(ItemTemplate::skillLearnStatus(skill->index.Value(), level));
    }
  }
  return text;
}

std::string SummonedBoss(const std::vector<BossSummonDetail>& details) {
  // Only the first entry is shown, however many there are.
  const WorldBossTemplate* boss = details.empty() ? nullptr : details.front().worldBossTemplate;
  if (!boss) return {};
  return engine::Format("- {0}[Lv.{1} {2}]\n- {3} {4}%\n", Text("召唤"), boss->level,
                        boss->GetName(), Text("掉率提升"), kSummonedDropBonus);
}

}  // namespace

std::function<int(int skill_index, int level)> ItemTemplate::skillLearnStatus;

std::string ItemTemplate::GetName() const {
  // A skill book is named after its first skill and level, and falls back to its stored name when
  // that skill is missing. GetColoredName and the box contents show this name too.
  if (itemType == ItemType::Supplies && !suppliesDetail.skillUnlockDetails.empty()) {
    const SkillUnlockDetail& first = suppliesDetail.skillUnlockDetails.front();
    if (first.skillTemplate) {
      return engine::Format("{0} Lv.{1}", first.skillTemplate->GetName(), first.skillLevel);
    }
  }
  return IndexTemplate::GetName();
}

std::string ItemTemplate::GetColoredName() const {
  return ItemTexts::GetInstance().ColorizeByRarity(rarity, GetName());
}

std::string ItemTemplate::GetFullDescription() const {
  std::string text;
  // The last learn mark has no line end, so the next part goes on right behind it.
  if (itemType == ItemType::Supplies) text += UnlockedSkills(suppliesDetail.skillUnlockDetails);
  text += BoxContents(suppliesDetail);
  text += SummonedBoss(suppliesDetail.bossSummonDetails);
  if (const std::string own = GetDescription(); !own.empty()) text += own + "\n";
  return TrimOpenEnd(std::move(text));
}

}  // namespace game
