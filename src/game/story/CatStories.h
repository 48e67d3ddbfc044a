// What the cats tell about themselves: a tale in which the player decides, with several endings. Each has its price, and a day has only so
// many hours for tales.
#pragma once
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "data/GameDataManager.h"
#include "game/story/StoryData.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"
#include "ui/menus/UIBase.h"

// Why a tale, or an answer in it, is still closed; empty: it is open. "level#1_5" waits for that level, "story#50_8" for that act of the story,
// "end#5_A" for that ending of a tale.
std::string GetTaleLock(const std::string& unlockReq);

class CatStoryLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatStory;
    int maxEnterCount = 3;                                       // a day
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const Acts& GetAllStory() const { return allStory; }         // by the cat's number
    const NewStory* GetStory(const std::string& cat) const { return allStory.Find(cat); }
    const CatStoryEndData* GetEnd(const std::string& endKey) const;  // "5_A"; null when there is none

private:
    Acts allStory;
};

class CatStoryPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::CatStory;
    int leftEnterCount = 0;
    void InitData() override;
    void InitOver() override;                                    // asks for what the player has found out
    void ResetDayilyData() override;
    bool HasEnd(const std::string& endKey) const;
    void ReqEnter(int cat, const Owner& owner, ReplyCall success, ReplyCall fail);
    void ReqUpNewEnd(const std::string& endKey, const Owner& owner, ReplyCall success);

private:
    std::vector<std::string> serverStoryEndKey;
};

// Plays a cat's tale, and notes how it has ended.
class CatStoryManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::CatStory;
    void InitData() override;
    void InitStory(int cat);                                     // pays, and shows it

private:
    std::string end_;                                            // "5_A": reached in the tale that plays
};

// The cats that have something to tell, and what the player has heard of it.
class CatStorySelectMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void DoOnNewData() override { ShowList(); }

private:
    void ShowList();
    void ShowCard(GameObject& card, const NewStory& story);
};
