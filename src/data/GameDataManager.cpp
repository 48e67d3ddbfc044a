/*
 * Brings the tables up to date and builds a loader for each installed one. InitData sends the
 * hashes of the local texts, Download fetches what the service names as changed, Keep writes what
 * passes its tests, and OnLoadComplete builds the loaders and calls the waiting callback. Failed
 * requests and unreadable answers lead to OnLoadComplete as well, so the game goes on with the
 * texts it has. The hash file has to describe the text that would be loaded, so the text is
 * changed first and its hash after it.
 */
#include "data/GameDataManager.h"

#include <algorithm>
#include <stdexcept>

#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "lib/Digest.h"
#include "lib/Log.h"
#include "lib/Trial.h"
#include "net/HttpUtil.h"
#include "net/KbeConfigConst.h"
#include "sdk/ChannelConfig.h"

namespace {
struct Table {
    LoaderType type;
    const char* name;
};
#define TABLE(name) {LoaderType::name, #name}  // one whose number stands in its own class: {LoaderType{78}, "Name"}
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
    TABLE(BannedText), TABLE(LevelSetting), TABLE(AdvPool), TABLE(AdvTreasure), TABLE(AdvEvent), TABLE(SkillDescribe), TABLE(Skill),
};
#undef TABLE

std::string HashFile() { return Files::Persistent() + "hash.json"; }
std::string Downloaded(const std::string& name) { return Files::Persistent() + name + ".json"; }

// The text that would be loaded.
std::optional<std::string> TextOf(const std::string& name) {
    auto text = Files::Read(Downloaded(name));
    return text ? text : Files::ReadContent("tables/" + name + ".json");
}

Web::Request Ask(const std::string& path, const std::string& field, const std::string& value) {
    Web::Request request;
    request.url = GameSDKConstant::GetChannelConfig().Address_Tables() + "/" + path;
    request.form = {{"Server_Name", KbeConfigConst::Server_Current.Server_Name}, {field, value}};
    return request;
}

// The data of a table; throws when the text is none. Kept for the next start screen, which reads the same text.
const Json& Data(const std::string& name, const std::string& text) {
    // A map does not move its entries, so the returned reference stays valid, but a new text under
    // the same name replaces what it shows.
    static std::map<std::string, std::pair<std::string, Json>> known;
    auto& [read, data] = known[name];
    // A new entry holds an empty text, which an empty file would match and so pass without being
    // parsed.
    if (!read.empty() && read == text) return data;
    Json table = Json::parse(text);
    Json* found = table.find("data");
    if (!found || !found->isObject()) throw std::runtime_error("no data");
    // Both halves are changed only after the tests, so a text that throws leaves the former pair
    // as it was.
    data = std::move(*found);
    read = text;
    return data;
}

// Which tables have changed, with their new hashes. Some services send the object as a text.
Json ReadChanged(const std::string& reply) {
    const Json answer = Json::parse(reply);
    const Json& changed = answer["changeFileDic"];
    Json names = changed.isString() ? Json::parse(changed.str()) : changed;
    if (!names.isObject()) throw std::runtime_error("no changeFileDic");
    return names;
}
}  // namespace

void GameDataManager::Put(LoaderType type, Factory factory) { Factories()[type] = std::move(factory); }
void GameDataManager::Uninstall(LoaderType type) { Factories().erase(type); }
// A static inside the function is made on the first call, so Put can be used while other statics
// are still being made.
std::map<LoaderType, GameDataManager::Factory>& GameDataManager::Factories() {
    static std::map<LoaderType, Factory> factories;
    return factories;
}

void GameDataManager::Claim(LoaderType type, const std::string& name) {
    static std::map<LoaderType, std::string> owners;
    const std::string& owner = owners.emplace(type, name).first->second;
    if (owner != name) Log::Error("table " + std::to_string(static_cast<int>(type)) + " is both " + owner + " and " + name);
}

std::string GameDataManager::NameOf(LoaderType type) {
    for (const Table& table : loadOrder)
        if (table.type == type) return table.name;
    return "";
}

// Names from the service pass here before they become part of a file path, so only those in
// loadOrder get that far.
bool GameDataManager::Has(const std::string& name) {
    return std::any_of(std::begin(loadOrder), std::end(loadOrder), [&](const Table& table) { return name == table.name && Factories().contains(table.type); });
}

void GameDataManager::InitData() {
    check_.Renew();
    const auto answered = [this](const std::string& reply) {
        // Stays without members when the answer cannot be read, so Download requests nothing and
        // goes straight on to OnLoadComplete.
        Json changed;
        try {
            changed = ReadChanged(reply);
        } catch (const std::runtime_error& error) {  // a service's fault is no fault of ours: go on with what is here
            Log::Warning("解析服务器响应失败: " + std::string(error.what()));
        }
        Download(changed);
    };
    HttpUtil::StartHttpReq(check_, Ask("checkClientJsonData/", "hashMap", ReadLocalHashData().dump()), answered, [this](const std::string&) { OnLoadComplete(); }, 10, true);
}

// Those that are downloaded side by side; the last one to end, well or not, goes on.
void GameDataManager::Download(const Json& changed) {
    // The 1 stands for the loop itself and is given back after it, so OnLoadComplete cannot run
    // while requests are still being started. Two changed tables bring it to 3; their two ends and
    // the last call take it to 0. With no changed table the last call alone does it.
    const auto left = std::make_shared<int>(1);
    const auto handled = [this, left] {
        if (--*left == 0) OnLoadComplete();
    };
    for (const auto& [name, value] : changed.members()) {
        if (!Has(name)) {
            Log::Warning("未找到对应的LoaderType: " + name);
            continue;
        }
        ++*left;
        // name and hash are copied, since changed may be gone when the reply arrives.
        const auto arrived = [=, name = name, hash = value.str()](const std::string& text) {
            // The hash is saved only once the text is written; otherwise the next check would
            // claim a text that is not here.
            if (Keep(name, hash, text)) SaveLocalHash(name, hash);
            handled();
        };
        HttpUtil::StartHttpReq(check_, Ask("getClientJsonData/", "fileKey", name), arrived, [handled](const std::string&) { handled(); });
    }
    handled();
}

// Written only when it is whole and a table: else the old text and its hash stay.
bool GameDataManager::Keep(const std::string& name, const std::string& hash, const std::string& text) {
    try {
        if (Digest::Sha256(text) != hash) throw std::runtime_error("it is not what was announced");
        // Parsed here as a test and kept by Data, so Load need not parse the same text again.
        Data(name, text);
    } catch (const std::runtime_error& error) {
        Log::Warning("GameDataManager: the new " + name + " is damaged, the old one stays: " + error.what());
        return false;
    }
    return Files::Write(Downloaded(name), text);
}

// Of every installed table; one that has come with a newer game is added.
Json GameDataManager::ReadLocalHashData() {
    Json hashes;
    if (const auto text = Files::Read(HashFile())) hashes = MyJsonUtils::stringToJson(*text);  // made anew when it is damaged
    if (!hashes.isObject()) hashes = Json::object();
    // Entries are only added below, never replaced, so a larger size shows that there is something
    // to write.
    const std::size_t known = hashes.size();
    for (const Table& table : loadOrder)
        if (Factories().contains(table.type) && !hashes.has(table.name)) hashes.set(table.name, Digest::Sha256(TextOf(table.name).value_or("")));
    if (hashes.size() > known) Files::Write(HashFile(), hashes.dump());
    return hashes;
}

void GameDataManager::SaveLocalHash(const std::string& name, const std::string& hash) {
    // Read anew each time, so that downloads ending one after another keep each other's entries.
    Json hashes = ReadLocalHashData();
    hashes.set(name, hash);
    Files::Write(HashFile(), hashes.dump());
}

void GameDataManager::OnLoadComplete() {
    LoadAll();
    // The callback is taken out before it is called: it runs once, and it may set another for the
    // next load without losing it.
    if (const auto done = std::exchange(onGameDataCallback, nullptr)) done();
}

void GameDataManager::LoadAll() {
    // Pointers to the old loaders end here. While a table is built, loaders_ holds only those
    // before it in loadOrder.
    loaders_.clear();
    for (const auto& entry : Factories())
        if (NameOf(entry.first).empty()) Log::Error("table " + std::to_string(static_cast<int>(entry.first)) + " is installed, but has no place in the order of the tables");
    for (const Table& table : loadOrder)
        if (Factories().contains(table.type)) loaders_[table.type] = Load(table.type);
}

// Tries the downloaded text, then the shipped one, then an empty object, so an installed table
// ends with a loader, though perhaps one without data. For a type that is not installed, at
// throws.
std::unique_ptr<CommonLoader> GameDataManager::Load(LoaderType type) {
    const std::string name = NameOf(type);
    std::unique_ptr<CommonLoader> loader;
    const auto load = [&](const std::optional<std::string>& text) {  // each try has a loader of its own
        loader = Factories().at(type)();
        return text && Guard("table " + name, [&] { loader->LoadGameObjectData(Data(name, *text)); });
    };
    if (const auto downloaded = Files::Read(Downloaded(name))) {
        const Trial trial;
        if (load(downloaded) && !trial.Failed()) return loader;
        Files::Delete(Downloaded(name));  // a broken one must not hide the good one, and is fetched again next time
        // Must follow the deletion: TextOf now finds the shipped text, while before it the hash of
        // the broken one would be saved.
        SaveLocalHash(name, Digest::Sha256(TextOf(name).value_or("")));
    }
    const auto shipped = Files::ReadContent("tables/" + name + ".json");
    if (load(shipped)) return loader;
    if (!shipped) Log::Error("json 文件不存在 ，错误的 fileName = " + name + ".json");
    // The loader that failed may be half filled, so the empty object goes to a new one.
    loader = Factories().at(type)();
    Guard("table " + name, [&] { loader->LoadGameObjectData(Json::object()); });
    return loader;
}

// The loaders themselves stay in loaders_ until the next LoadAll.
void GameDataManager::OnClear() {
    for (const auto& [type, loader] : loaders_) Guard("OnClear of " + NameOf(type), [&] { loader->OnClear(); });
}

void GameDataManager::Check(const ContentCheck& check) const {
    for (const auto& [type, loader] : loaders_) Guard("Check of " + NameOf(type), [&] { loader->Check(check); });
}
