// The guilds by what they have offered this week; the player's own below them.
#pragma once
#include "game/guild/GuildRecords.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBase.h"

class GuildRankMenu : public UIBase {
public:
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override { LoadRanking(); }

private:
    void LoadRanking();
    void ShowMine();
};

class GuildBar_Rank : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;
    void SetView(int place, const GuildRankBarDataRef& guild);  // from 0; -1: it has none
};
