#include "data/GameDataManager.h"

#include "engine/Files.h"
#include "lib/Log.h"

namespace {
struct Table {
    LoaderType type;
    const char* name;
};
#define TABLE(name) {LoaderType::name, #name}
constexpr Table loadOrder[] = {
    TABLE(CommonData), TABLE(Excel_Cat), TABLE(DailyEvents), TABLE(BuildingData), TABLE(AdvBonus), TABLE(Garden),
    TABLE(DecoSuit), TABLE(CatHouse), TABLE(CatHouseKizuna), TABLE(CatDress), TABLE(LevelData), TABLE(Words),
    TABLE(StorySetting), TABLE(Fame), TABLE(CollectGame), TABLE(Store), TABLE(NewStory), TABLE(Story_Data),
    TABLE(Story_TData), TABLE(Story_Progress), TABLE(Story_TProgress), TABLE(Story_Func), TABLE(StoryLines),
    TABLE(BranchStory), TABLE(Message), TABLE(Task), TABLE(CatInteraction), TABLE(CatsInfo), TABLE(AutoAdv), TABLE(Disco),
    TABLE(MiniGame), TABLE(FurnLottery), TABLE(CatsLottery), TABLE(Achievement), TABLE(EggCatPool), TABLE(Rank),
    TABLE(DiaryPool), TABLE(Fat), TABLE(ChestEvent), TABLE(CatStory), TABLE(Farm), TABLE(Custom), TABLE(Collection),
    TABLE(NewPlayerTask), TABLE(HotelLevel), TABLE(OfflineBenefits), TABLE(Activity), TABLE(AnniversaryActivity),
    TABLE(Date), TABLE(Activity_20), TABLE(Activity_24), TABLE(Activity_33), TABLE(BattlePass), TABLE(NewMiniGame),
    TABLE(NewGuide), TABLE(HotelEvent), TABLE(Gift), TABLE(Sticker), TABLE(MopUp), TABLE(Guild), TABLE(CatSpeak),
    TABLE(Kitchen), TABLE(NewCommon), TABLE(MainTask), TABLE(SubcribeShop), TABLE(Barter), TABLE(CommonRewardPool),
    TABLE(BannedText),
};
#undef TABLE
}  // namespace

std::map<LoaderType, GameDataManager::Factory>& GameDataManager::Factories() {
    static std::map<LoaderType, Factory> factories;
    return factories;
}

std::string GameDataManager::NameOf(LoaderType type) {
    for (const Table& table : loadOrder)
        if (table.type == type) return table.name;
    return "";
}

void GameDataManager::LoadAll() {
    loaders_.clear();
    for (const Table& table : loadOrder) {
        const auto factory = Factories().find(table.type);
        if (factory == Factories().end()) continue;
        const std::string file = std::string(table.name) + ".json", shipped = Files::Content() + "tables/" + file;
        auto& loader = loaders_[table.type];
        const auto load = [&](const std::string& path) {  // each try has a loader of its own
            loader = factory->second();
            return Files::Exists(path) && Load(*loader, path);
        };
        // A broken download must not hide the good copy, nor stop the later tables.
        if (load(Files::Persistent() + file) || load(shipped)) continue;
        if (!Files::Exists(shipped)) Log::Error("json 文件不存在 ，错误的 fileName = " + file);
        loader = factory->second();
        Guard(file, [&] { loader->LoadGameObjectData(Json::object()); });
    }
}

bool GameDataManager::Load(CommonLoader& loader, const std::string& path) {
    return Guard("table " + path, [&] {
        const Json table = Json::parse(Files::Read(path).value_or(""));
        if (!table["data"].isObject()) throw std::runtime_error("no data");
        loader.LoadGameObjectData(table["data"]);
    });
}

void GameDataManager::OnClear() {
    for (const auto& [type, loader] : loaders_) Guard("OnClear of " + NameOf(type), [&] { loader->OnClear(); });
}
