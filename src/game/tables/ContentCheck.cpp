/*
 * Runs through the content part by part and counts the errors that are logged on the way. Faults
 * aren't returned by the parts: a listener on the log adds up the error lines, so the loaders' own
 * complaints count as well as those written here. The tables are loaded first, because later
 * lookups of items, cats and texts go to them. Cats that can be obtained are gathered in a shared
 * set, which the last part compares with the table of cats.
 */
#include "game/tables/ContentCheck.h"

#include <functional>
#include <regex>
#include <set>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/GameDataManager.h"
#include "data/ResManager.h"
#include "engine/App.h"
#include "engine/Audio.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/tables/CommonDataLoader.h"
#include "lib/Log.h"

namespace {
// Filled by CatToMeet and read by Reach. It belongs to the file, since the checks work on
// temporary ContentCheck objects that keep nothing.
std::set<int> catsToMeet;

void Missing(const std::string& where, const std::string& what) { Log::Error(where + ": there is no " + what); }

// Every file of a folder of the content: its name without the ending, and its place.
void Each(const std::string& folder, const std::function<void(const std::string& name, const std::string& path)>& call) {
    // The name ends at the last dot: "a.b.json" gives "a.b". A file without a dot keeps its whole
    // name.
    for (const std::string& file : Files::ListContent(folder)) call(file.substr(0, file.rfind('.')), folder + "/" + file);
}

// Rewards stand in every table, as texts such as "1#2_2#60".
void FollowRewards(const std::string& where, const Json& value) {
    // The whole text must match. In "1#2_2#60" the type is 1, the id "2_2" and the count 60. Types
    // 1 and 5 need an id of two numbers, while 4, 6, 8 and 9 take digits and underscores freely; a
    // tail such as "@0.5" may follow. Other texts are passed over without an error.
    static const std::regex reward("([15]#[0-9]+_[0-9]+|[4689]#[0-9_]+)#[0-9]+(@[0-9.]+)?");
    if (value.isString() && std::regex_match(value.str(), reward)) ContentCheck().Reward(where + ", " + value.str(), RewardItem(value.str()));
    for (const Json& item : value.items()) FollowRewards(where, item);
    for (const auto& [key, member] : value.members()) FollowRewards(where, member);
}
}  // namespace

int ContentCheck::Run() {
    // Stands before the Life, so it is destroyed after it: the listener writes to this counter by
    // reference.
    int faults = 0;
    const Life listening;
    Log::Listen(listening, [&faults](Log::Level level, const std::string&) { faults += level == Log::Level::Error; });
    App::Frame(1.0 / 60);  // the first scene makes the managers
    // The order matters: Tables loads what the others look up, and Reach comes last because Tables
    // and LocalWorld both add cats to the set.
    for (const auto part : {Tables, Screens, Figures, Pictures, Sounds, LocalWorld, Reach}) Guard("ContentCheck", part);
    return faults;
}

void ContentCheck::Tables() {
    auto& tables = Manager<GameDataManager>();
    tables.LoadAll();
    Each("tables", [](const std::string& name, const std::string& path) {
        if (!GameDataManager::Has(name)) Log::Error("tables/" + name + ".json: nobody reads it");
        // Goes over the raw file, so rewards are followed even in fields that the table's own
        // Check doesn't look at.
        FollowRewards("tables/" + name + ".json", Json::parse(Files::ReadShipped(path).value_or("")));
    });
    // Here the tables check the ids whose meaning only they know, as NewCommonLoader and
    // MainTaskLoader do in their Check. It needs LoadAll before it, since they look into one
    // another.
    tables.Check(ContentCheck());
}

void ContentCheck::Screens() {
    Each("ui", [](const std::string& name, const std::string&) { Templates::Load(name); });
}

void ContentCheck::Figures() {
    // Takes HotelDorm as the last kind: one added behind it is not tried until this bound moves.
    // Each kind is tried with the figure of id 1.
    for (int kind = 0; kind <= static_cast<int>(SpineResType::HotelDorm); ++kind) {
        Figure figure;
        figure.skeleton = ResManager::GetSpines(static_cast<SpineResType>(kind), 1);
        figure.Rebuild();
        figure.Mesh();
    }
}

void ContentCheck::Pictures() {
    Each("art", [](const std::string& name, const std::string&) {
        Guard("Picture " + name, [&] { ::Pictures::Pixels(name); });  // drawn and dropped: all of them at once would take gigabytes
    });
}

void ContentCheck::Sounds() {
    Each("sound", [](const std::string& name, const std::string& path) { Audio::Read(Files::ReadShipped(path).value_or(""), name); });
}

// What the server of this machine hands out.
void ContentCheck::LocalWorld() {
    Each("local", [](const std::string& name, const std::string& path) {
        const std::string where = "local/" + name + ".json";
        const Json content = Json::parse(Files::ReadShipped(path).value_or(""));
        FollowRewards(where, content);
        // A file may be an object of item pages or a list of players, so both shapes are tried. Of
        // an entry such as "2_2#60" the part before the "#" is the item's id.
        for (const auto& [kind, pages] : content.members())
            for (const Json& item : pages["1"]["itemPlayerData"]) ContentCheck().Item(where, item.str().substr(0, item.str().find('#')));
        for (const Json& player : content) {
            for (const Json& cat : player["cats"]) ContentCheck().Cat(where, cat.i32());
            if (!player.has("avatar")) continue;   // a letter, a guild
            for (const char* look : {"avatar", "frame", "title"}) ContentCheck().Item(where, player[look].str());
        }
    });
}

void ContentCheck::Reach() {
    // Closeness rewards don't make a cat count as met, because they go through Cat and not through
    // CatToMeet.
    for (const auto& [cat, info] : Table<CatsInfoLoader>().GetGetBaseInfoDic())
        if (!catsToMeet.contains(cat)) Log::Error("CatsInfo: cat " + std::to_string(cat) + " is met nowhere");
}

void ContentCheck::Item(const std::string& where, const std::string& itemID) const {
    const auto* items = FindTable<AdvBonusLoader>();
    // A table that isn't loaded counts like an unknown id, so the check reports it and doesn't
    // pass silently.
    if (!items || !items->Find(itemID)) Missing(where, "item " + itemID);
}
void ContentCheck::Cat(const std::string& where, int catID) const {
    const auto* cats = FindTable<CatsInfoLoader>();
    if (!cats || !cats->CheckCatBaseInfo(catID)) Missing(where, "cat " + std::to_string(catID));
}
void ContentCheck::CatToMeet(const std::string& where, int catID) const {
    Cat(where, catID);
    // An unknown id may enter the set too; Reach walks the cats of the table, so it makes no
    // difference there.
    catsToMeet.insert(catID);
}
void ContentCheck::Reward(const std::string& where, const RewardItem& reward) const {
    // Ids are looked up for these four types; a reward of another type passes unchecked.
    if (reward.rewardType == RewardType::Item || reward.rewardType == RewardType::CookBook) Item(where, reward.rewardItemID);
    if (reward.rewardType == RewardType::CatPiece) CatToMeet(where, MyJsonUtils::ParseInt(reward.rewardItemID));
    if (reward.rewardType == RewardType::CatCloness) Cat(where, MyJsonUtils::ParseInt(reward.rewardItemID));
}
void ContentCheck::Text(const std::string& where, const std::string& key) const {
    // A key whose text is empty is reported as well, since the lookup gives the same answer for
    // both.
    if (CommonDataLoader::GetLanguageContent(key).empty()) Missing(where, "text " + key);
}
void ContentCheck::Picture(const std::string& where, const std::string& name) const {
    if (!Files::ReadContent("art/" + name + ".svg")) Missing(where, "picture " + name);
}
