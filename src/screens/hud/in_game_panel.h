#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "screens/hud/buff_list.h"
#include "screens/social/private_chats.h"
#include "stores/roles.h"
#include "ui/base_panel.h"
#include "world/mobs/mob_spawner.h"
#include "world/party/combat_stats.h"
#include "world/party/party_members.h"

namespace game {

class UiTeamMemberItem;

// What stands around the map while the player is in the world: how the role fares, who fights
// beside it, the chat, and the ways to other screens. It holds nothing of its own but the chat;
// everything else it hears from the stores and the fights. Each section has a source of its own.
class InGamePanel : public BasePanel {
 public:
  // --- The role, in in_game_panel.cpp.
  engine::Handle<engine::Label> txExp;
  engine::Handle<engine::Slider> slExp;
  engine::Handle<engine::Label> txSoulExp;
  engine::Handle<engine::Label> txGold;  // soul stones
  engine::Handle<engine::Label> txGem;
  engine::Handle<engine::Object> buffListParent;
  engine::Template uiBuffIconPrefab;
  engine::Handle<engine::Button> btBuffCheckArea;
  engine::Handle<engine::Label> txBattleTimes;

  // --- The ways to other screens, in menu.cpp.
  engine::Handle<BasePanel> inventoryPanel;
  engine::Handle<BasePanel> roleSkillPanel;
  engine::Handle<BasePanel> roleStatePanel;
  engine::Handle<BasePanel> exchangePanel;
  engine::Handle<BasePanel> mailPanel;
  engine::Handle<BasePanel> craftPanel;
  engine::Handle<engine::Object> menuPanel;
  engine::Handle<engine::Button> btOpenRoleState;
  engine::Handle<engine::Button> btOpenRoleSkill;
  engine::Handle<engine::Button> btOpenInventory;
  engine::Handle<engine::Button> btOpenMap;
  engine::Handle<engine::Button> btOpenArtifact;
  engine::Handle<engine::Button> btOpenExchange;
  engine::Handle<engine::Button> btOpenMail;
  engine::Handle<engine::Button> btGemStore;
  engine::Handle<engine::Button> btSettings;
  engine::Handle<engine::Button> btOpenCraft;
  engine::Handle<engine::Button> btGemShop;
  engine::Handle<engine::Button> btRelation;
  engine::Handle<engine::Button> btPk;

  // --- Who fights on the player's side, in party_rows.cpp.
  engine::Handle<engine::Object> uiTeamMemberTransform;
  engine::Template uiTeamMemberItemPrefab;
  engine::Handle<engine::Button> btShowDamage;
  engine::Handle<engine::Object> UiTeamMemberDamageTransform;
  engine::Template uiTeamMemberDamagePrefab;

  // --- What the whole server hears, in notice_line.cpp.
  engine::Handle<engine::Label> txNotice;

  // --- The chat, in chat_box.cpp.
  std::vector<engine::Handle<engine::Toggle>> chatToggles;  // one for each list, in order
  engine::Handle<engine::ScrollView> chatScroll;
  engine::Handle<engine::Box> chatParent;
  engine::Template uiChatItemPrefab;
  engine::Handle<engine::TextInput> inputChat;
  engine::Handle<engine::Button> btOpenChatType;
  engine::Handle<engine::Image> imgChatIcon;
  std::vector<engine::Sprite> sprites;  // to everybody, to a group, to one player
  engine::Handle<engine::Label> txChatTypeText;
  engine::Handle<engine::Object> chatTypeTransform;
  engine::Handle<engine::Button> btGlobalChat;
  engine::Handle<engine::Button> btTeamChat;
  engine::Handle<engine::Button> btGuildChat;
  engine::Template uiPrivateMsgItemPrefab;

  FIELDS(txExp, slExp, txSoulExp, txGold, txGem, menuPanel, inventoryPanel, roleSkillPanel,
         roleStatePanel, exchangePanel, mailPanel, craftPanel, btOpenRoleState, btOpenRoleSkill,
         btOpenInventory, btOpenMap, btOpenArtifact, btOpenExchange, btOpenMail, btGemStore,
         btSettings, btOpenCraft, btGemShop, btRelation, btPk, buffListParent, uiBuffIconPrefab,
         btBuffCheckArea, txBattleTimes, uiTeamMemberTransform, uiTeamMemberItemPrefab,
         btShowDamage, UiTeamMemberDamageTransform, uiTeamMemberDamagePrefab, txNotice, chatToggles,
         chatScroll, chatParent, uiChatItemPrefab, inputChat, btOpenChatType, imgChatIcon, sprites,
         txChatTypeText, chatTypeTransform, btGlobalChat, btTeamChat, btGuildChat,
         uiPrivateMsgItemPrefab)

 protected:
  void InitPanel() override;

 private:
  // Each wires one section, once.
  void SetUpRole();
  void SetUpMenu();
  void SetUpParty();
  void SetUpNotices();
  void SetUpChat();

  void ShowRole(const RoleProfile& role);
  void RefreshCurrencies();
  void OnHeroBuffsChanged(BuffChangeKind kind, const UnitBuffComponent::BuffList& buffs);
  void RefreshBuffIcons();
  void OpenBuffList();
  void OnBuffListClosed();
  void OnSpawnEvent(MobSpawnEvent event);
  void OnGameStep();

  void RefreshTeamMembers();
  void CycleDamageView();
  void RefreshDamageView(const CombatStatsManager::Figures& figures);

  void OnNoticeData(const proto::NoticeData& notice);
  void OnForgeNotice(const proto::ForgeNotice& notice);
  void OnObtainItemNotice(const proto::ObtainItemNotice& notice);
  void OnSummonNotice(const proto::SummonNotice& notice);
  // On the notice line and in the chat.
  void ShowNotice(const std::string& text);

  void AddChatMessage(const proto::RoleChatData& message);
  void AddSystemLine(std::string text);
  // About somebody who is named in the only value.
  void AddNewsLine(const proto::StringArrayData& names, std::string_view news);
  void OnChatTabChanged(int tab);
  void RefreshChatList();
  void SelectChat(int channel, const PrivateChatEntry& partner);
  void OnPrivateChatOpened(const PrivateChatEntry& partner);
  void OnPrivateChatClosed(const PrivateChatEntry& partner);
  void ShowChannel();
  void SubmitChat(const std::string& typed);
  void ReturnUnheard();
  void OnChatCooldown(float seconds);

  HeroBuffs buffs_;
  bool battleTimerRunning_ = false;
  std::int64_t battleStartMillis_ = 0;
  int damageViewMode_ = 0;  // 0: closed

  struct ChatList {
    std::deque<proto::RoleChatData> lines;  // the oldest first
    std::int64_t first = 0;                 // the number of that one; they are counted as they come
  };
  std::array<ChatList, 5> chatLists_;
  int selectedChatTab_ = 0;
  std::string unheard_;  // what was sent last, until it comes back as a line
};

}  // namespace game
