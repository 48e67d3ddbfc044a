// The rows of the guild's lists: guilds to join, members, and those who would like to be.
#pragma once
#include "game/guild/GuildRecords.h"
#include "lib/Lock.h"
#include "ui/lists/LoopScroll.h"

namespace GuildBars {
void ShowGuild(GameObject& row, const GuildInfoBarDataRef& guild, const Owner& owner);
void ShowPlayer(const GameObject& row, const GuildMemberData& player);         // head, title and name
void ShowMember(const GameObject& row, const GuildMemberData& member);         // and what they are to the guild
void OpenCard(int userId);
}  // namespace GuildBars

// Officers open a panel on it, with what they may do.
class GuildBar_Member : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;

private:
    void Reset();
    void OnClickBar();
    void OnClickRise();
    void OnClickDown();
    void OnClickRemove();
    void Confirm(const std::string& title, const std::string& question, std::function<void()> yes);
    void SetPosition(const std::string& title, const std::string& question, int position);
    GuildMemberData shown_;
    bool showOp_ = false;
    Lock sliding_;
};

class GuildBar_OtherMember : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;
};

class GuildBar_Application : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;

private:
    void Answer(int userId, bool accept);
    Lock answering_;
};
