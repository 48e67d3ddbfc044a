// The acts of the story, and which functions of the game they unlock. Whoever shows a button or opens a feature that players don't have from
// the start asks here whether it is open: CheckIsFuncUnlockWithKey.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/story/StoryData.h"

class NewStoryLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::NewStory;
    void LoadGameObjectData(const Json& data) override;
    void OnClear() override { newUnlocked_.clear(); }
    void Check(const ContentCheck& check) const override;

    const Acts& GetAllStory() const { return allStory; }
    const Acts& GetAllBranchStory() const { return branches_; }
    const NewStory* GetStory(const std::string& id) const { return allStory.Find(id); }           // null: there is none
    std::vector<std::string> GetFuncKeysInStory(const std::string& id) const;                     // what it unlocks, in order
    std::vector<std::string> LeftTutorialList() const;                                            // acts that teach, and are not done
    bool IsPassAllTutorial() const { return LeftTutorialList().empty(); }
    static const char* OtherAnimalName(int number);                                               // "npc_1" is the first; "" for others

    // The functions.
    const NewStoryUnlockFuncData* GetUnlockFuncData(const std::string& id) const { return functions_.Find(id); }  // null: unknown, and never open
    const OrderedMap<std::string, NewStoryUnlockFuncData>& getAllUnlockFuncData() const { return functions_; }
    std::vector<const NewStoryUnlockFuncData*> GetAllButtonInKey(const std::string& page) const;
    static void ShowButtons(const std::string& page);                                             // those of a page that are open, on the screen
    static std::string GetFuncIDWithKey(const std::string& key);       // of the menu or feature; empty for one that is always open
    static bool CheckIsFuncUnlockWithKey(const std::string& key);

    // Unlocked, and the player hasn't looked at it yet.
    void AddNewUnlockedFunc(const std::string& id) { newUnlocked_.insert(id); }
    static bool CheckNewUnlockedFuncWithPanel(const std::string& key);
    static void RemoveNewUnlockedFuncWithPanel(const std::string& key);

private:
    Acts allStory, branches_;
    OrderedMap<std::string, NewStoryUnlockFuncData> functions_;
    std::set<std::string> newUnlocked_;
};
