// How much of all that can be collected the player has: ten kinds on two boards. The stories that are over can be seen once more.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/activity/centre/BaseActivityPageType.h"

class Activity_24Loader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Activity_24;
    // "0": acts of the story, "1": items, "2" houses, "3" skies, "4" secrets of cats, "5" their photos
    using Keys = std::map<std::string, std::vector<std::string>>;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    std::map<int, Keys> keyList_process;         // by title, from 0
};

class ActivityPageType_24 : public BaseActivityPageType {
public:
    static bool IsOwned(const std::string& kind, const std::string& key);
    void DoOnResume() override {}

private:
    static constexpr int titles = 10, firstOfSecondBoard = 6;
    void _InitData() override;
    void _UpdateInfo() override;
    void ShowStories() const;
    void PlayStory(const std::string& act) const;
    void ShowResourceMenu(int title) const;
    GameObject& Title(int title) const;
};
