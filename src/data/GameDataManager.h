// The tables of static content, and their loaders.
//
// A table's text is JSON: "data", one object a sheet, its rows under "configData". A downloaded copy in the player's folder counts
// before the one that ships with the game.
//
// At each start the table service is told which texts are here, by their SHA-256 in hash.json, and names those that have changed. A
// downloaded text is kept only when it is what the service has announced.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "core/BaseManager.h"
#include "lib/ClassName.h"
#include "lib/Json.h"

// A new table brings a number of its own, `static constexpr LoaderType kind{78};`, and has its place and its file's name in the .cpp's order.
enum class LoaderType {
    Dynamic = -1, Excel_Cat = 0, AdvBonus = 1, DecoSuit = 2, LevelData = 3, SkillDescribe = 4, StorySetting = 5,
    StoryContent = 6, StoryLines = 7, CommonData = 8, DailyRewards = 9, DailyEvents = 10, BuildingData = 11, Words = 12,
    Store = 13, NewStory = 14, Story_TProgress = 15, Story_TData = 16, Story_Progress = 17, Story_Data = 18, Story_Func = 19,
    BranchStory = 20, Message = 21, Task = 22, CatInteraction = 23, CatsInfo = 24, AutoAdv = 25, CollectGame = 26,
    Disco = 27, MiniGame = 28, Achievement = 29, AdvEvent = 30, AdvTreasure = 31, FameTask = 32, Fame = 33, CollectPool = 34,
    LevelSetting = 35, AdvPool = 36, Skill = 37, FurnLottery = 38, CatStory = 39, CatsLottery = 40, EggCatPool = 41,
    Rank = 42, DiaryPool = 43, Fat = 44, ChestEvent = 45, Farm = 46, Custom = 47, Collection = 48, NewPlayerTask = 49,
    HotelLevel = 50, OfflineBenefits = 51, Activity = 52, AnniversaryActivity = 53, Date = 54, Activity_20 = 55,
    Activity_24 = 56, Activity_33 = 57, BattlePass = 58, NewMiniGame = 59, NewGuide = 60, Garden = 61, HotelEvent = 62,
    Gift = 63, Sticker = 64, CatHouse = 65, CatHouseKizuna = 66, MopUp = 67, NewCommon = 68, Guild = 69, Barter = 70,
    CatSpeak = 71, CatDress = 72, Kitchen = 73, MainTask = 74, SubcribeShop = 75, CommonRewardPool = 76, BannedText = 77,
};

class ContentCheck;

class CommonLoader {
public:
    virtual ~CommonLoader() = default;
    virtual void LoadGameObjectData(const Json& data) = 0;   // builds the records; `data` is empty when the table is missing
    virtual void OnClear() {}                                // what belongs to one login
    virtual void Check(const ContentCheck&) const {}         // names every id of other tables that it holds; rewards are found without

protected:
    static const Json& Rows(const Json& data, const std::string& sheet) { return data[sheet]["configData"]; }
};

class GameDataManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::GameData;
    template <class T>
    static void Install() {
        Claim(T::kind, ClassName(typeid(T)));
        Install<T>(T::kind);
    }
    template <class T>  // in place of the one that is there
    static void Install(LoaderType type) {
        Put(type, []() -> std::unique_ptr<CommonLoader> { return std::make_unique<T>(); });
    }
    static void Uninstall(LoaderType type);

    static inline std::function<void()> onGameDataCallback;  // once for each InitData: all tables are loaded
    void InitData() override;                                // asks what has changed, fetches it, then loads them all
    void OnClear() override;
    void LoadAll();                                          // installed ones, in the fixed order: later tables read earlier ones
    template <class T>
    T* GetLoader(LoaderType type = T::kind) const {
        const auto found = loaders_.find(type);
        return found == loaders_.end() ? nullptr : dynamic_cast<T*>(found->second.get());
    }
    static bool Has(const std::string& name);                // an installed table
    void Check(const ContentCheck& check) const;
    static std::string NameOf(LoaderType type);              // also the name of its file

private:
    static Json ReadLocalHashData();
    static void SaveLocalHash(const std::string& name, const std::string& hash);
    void Download(const Json& changed);
    static bool Keep(const std::string& name, const std::string& hash, const std::string& text);
    void OnLoadComplete();
    using Factory = std::function<std::unique_ptr<CommonLoader>()>;
    static std::map<LoaderType, Factory>& Factories();
    static void Put(LoaderType type, Factory factory);
    static void Claim(LoaderType type, const std::string& name);  // two classes with one number are an error
    std::unique_ptr<CommonLoader> Load(LoaderType type);
    std::map<LoaderType, std::unique_ptr<CommonLoader>> loaders_;
    Life check_;                                             // the one that runs; a later one takes its place
};
