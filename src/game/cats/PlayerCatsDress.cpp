// What the player's cats wear.
#include <algorithm>
#include <numeric>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatHouseHooks.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/StatisticsHelper.h"
#include "ui/animation/SpineUtils.h"
#include "ui/popups/UINewsBox.h"

namespace {
// Values for the "type" field of the requests below. The number of the set purchase also goes to
// the statistics call.
constexpr int readCatDressData = 5401, saveCatDressData = 5402, buyCatDressSet = 5404, setIdleCat = 5410;

GameKbeManager& Session() { return GameKbeManager::GetInstance(); }
// Both the red dot check and its confirmation must build the key here, or the dot would never go
// out. Each cat has a key of its own: for cat 8 it ends in "_8".
std::string SeenSets(int catId) { return std::string(Const::RD_CatDress) + "_" + std::to_string(catId); }

template <class Test>
bool AnyOf(int catId, Test test) {
    // A cat without an entry in the table gives null, and the answer is then false without a test
    // being run.
    const auto* items = Table<CatDressLoader>().catId2DecoItemDic.Find(catId);
    return items && std::any_of(items->begin(), items->end(), [&](const CatDecoItem* item) { return test(item->itemID); });
}
// Wraps the caller's `fail` so that the player sees the error code first. `what` is kept as a bare
// pointer until the reply comes, so pass a string literal and not the text of a temporary string.
ReplyCall Refusal(const char* what, ReplyCall fail) {
    return [what, fail = std::move(fail)](const Json& reply) {
        PopUp<UINewsBox>().DoShow(std::string(what) + "失败！错误码：" + std::to_string(reply["state"].i32()));
        if (fail) fail(reply);
    };
}
}  // namespace

// The clothes are dropped before the request goes out. Until the answer is read, and after a
// failure too, GetCatSkin gives an empty list for each cat that has not been dressed again since.
void PlayerCatsData::Req_ReadCatSkin() {
    CatSkins.clear();
    const auto read = [this](const Json& reply) {
        for (const Json& entry : reply["skinData"]) {  // "8#80001_80004"
            const std::vector<std::string> parts = MyStringUtil::Split(entry.str(), '#');
            // "8#80001_80004" becomes CatSkins[8] = {80001, 80004}. "8#" has nothing after the
            // sign and makes no entry, which GetCatSkin reports as an empty list all the same.
            if (parts.size() > 1 && !parts[1].empty()) CatSkins[MyJsonUtils::ParseInt(parts[0])] = MyStringUtil::SplitString2Int(parts[1], '_');
        }
    };
    Session().ReqCommonMsgWithKey(Json::object({{"type", readCatDressData}}), this, read,
                                  [](const Json&) { Log::Warning("读取猫咪装扮数据失败！"); }, false);
}

void PlayerCatsData::Req_SaveCatSkin(int catId, const std::vector<int>& decos, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // A guest may be dressed although it is not the player's. For any other cat nothing is sent,
    // and `fail` gets an empty object, without a "state".
    if (!CheckCat(catId) && !catHouseHooks.isGuest(catId)) {
        PopUp<UINewsBox>().DoShow("猫咪装扮保存失败，非试玩时间或未拥有该角色哦~");
        if (fail) fail(Json::object());
        return;
    }
    // The items travel as strings, while the cat's id beside them is a number.
    Json items = Json::array();
    for (const int item : decos) items.push(std::to_string(item));
    const auto saved = [this, catId, decos, success = std::move(success)](const Json& reply) {
        CatSkins[catId] = decos;
        if (success) success(reply);
    };
    Session().ReqCommonMsgWithKey(Json::object({{"type", saveCatDressData}, {"catId", catId}, {"skinData", items}}), owner, saved,
                                  Refusal("猫咪装扮保存", std::move(fail)));
}

void PlayerCatsData::Req_BuyCatSkinSet(int id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // An id that the table does not know still goes to the server; only the statistics are left
    // out then. The callback keeps this pointer into the table, not a copy of the set.
    const auto* set = Table<CatDressLoader>().id2DecoSetDic.Find(id);
    const int price = set ? set->Price() : 0;  // what is missing now costs nothing afterwards
    const auto bought = [set, id, price, success = std::move(success)](const Json& reply) {
        if (set) {
            const CurrencyKind kind = set->GetCurrencyKind();
            // The price goes into the place of its currency and the other stays 0: a set for 300
            // gold is reported as 0, 300.
            StatisticsHelper::SendExchangeCatSkin(buyCatDressSet, set->catId, std::to_string(id), kind == CurrencyKind::Crystal ? price : 0,
                                                  kind == CurrencyKind::Gold ? price : 0);
        }
        if (success) success(reply);
    };
    Session().ReqCommonMsgWithKey(Json::object({{"type", buyCatDressSet}, {"id", id}}), owner, bought, Refusal("猫咪装扮购买", std::move(fail)));
}

// The list goes out in the order given, zeros included, because the position is the place on the
// profile. Nothing of it is checked or kept here.
void PlayerCatsData::Req_SetIdleCat(const std::vector<int>& catList, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Json cats = Json::array();
    for (const int catId : catList) cats.push(catId);
    Session().ReqCommonMsgWithKey(Json::object({{"type", setIdleCat}, {"showingCatList", cats}}), owner, std::move(success), std::move(fail));
}

std::vector<int> PlayerCatsData::GetCatSkin(int catId) const {
    const auto found = CatSkins.find(catId);
    return found == CatSkins.end() ? std::vector<int>() : found->second;
}
std::vector<const CatDecoItem*> PlayerCatsData::GetCatDressingList(int catId) const {
    std::vector<const CatDecoItem*> items;
    // Ids that are not in the table are passed over, so the result can be shorter than what
    // GetCatSkin gives.
    for (const int id : GetCatSkin(catId))
        if (const auto* item = Table<CatDressLoader>().id2decoItemDic.Find(id)) items.push_back(*item);
    return items;
}
bool PlayerCatsData::IsCatHaveDeco(int catId) const { return Table<CatDressLoader>().catId2DecoItemDic.Contains(catId); }
bool PlayerCatsData::IsHaveDeco(int catId) const {
    return AnyOf(catId, [](const std::string& itemID) { return Data<ItemPlayerData>().IsHaveItem(itemID); });
}
bool PlayerCatsData::IsHaveNewDeco(int catId) const {
    return AnyOf(catId, [](const std::string& itemID) { return Data<ItemPlayerData>().IsItemNewGet(itemID); });
}

// The sets on sale for a cat as one text that can be compared with the stored one. Sorting a copy
// makes the text independent of the table's order, and leaves the table as it is: sets 12 and 7
// give "7_12", no sets give "".
std::string PlayerCatsData::NowCatDressSetPlayerData(int catId) const {
    const auto* known = Table<CatDressLoader>().catId2DecoSetDic.Find(catId);
    std::vector<int> sets = known ? *known : std::vector<int>();
    std::sort(sets.begin(), sets.end());
    return std::accumulate(sets.begin(), sets.end(), std::string(),
                           [](const std::string& text, int id) { return text + (text.empty() ? "" : "_") + std::to_string(id); });
}
bool PlayerCatsData::ShowCatDressBtnRd(int catId) const {
    // Any difference from the stored text counts, so a set that has left the table lights the dot
    // just as a new one does.
    return catId > 0 && (IsHaveNewDeco(catId) || PlayerPrefabsUtil::GetPlayerData(SeenSets(catId)) != NowCatDressSetPlayerData(catId));
}
// Settles only the part of the dot that comes from the sets; clothes that count as newly got keep
// it lit.
void PlayerCatsData::ConfirmedNowCatDressSetPlayerData(int catId) const {
    PlayerPrefabsUtil::SavePlayerData(SeenSets(catId), NowCatDressSetPlayerData(catId));
}

std::string PlayerCatsData::ShowingCatStr(int catId) const {
    std::string items;
    // The same form that Req_ReadCatSkin reads. A cat that wears nothing gives its id and the sign
    // alone, such as "8#".
    for (const int id : GetCatSkin(catId)) items += (items.empty() ? "" : "_") + std::to_string(id);
    return std::to_string(catId) + "#" + items;
}

// --- on a figure ---

void PlayerCatsData::CatDress(Figure& view, int catId) const { CatDress(view, catId, GetCatSkin(catId)); }
// Puts on what the list names and takes nothing else off, so an empty list leaves a cat's figure
// as it was. Ids that are unknown or belong to another cat are skipped.
void PlayerCatsData::CatDress(Figure& view, int catId, const std::vector<int>& dress) const {
    for (const int id : dress)
        if (const auto* item = Table<CatDressLoader>().id2decoItemDic.Find(id); item && (*item)->catId == catId)
            ChangePart(view, catId, (*item)->catSkin, (*item)->decoId);
}

// The two that are no cats have hair, hands and sleeves of their own: what takes their place takes the others off.
bool PlayerCatsData::ChangePart(Figure& view, int catId, CatSkin catSkin, int decoId) {
    constexpr int hat = 0, hair = 101, hand = 103, left = 106, right = 206;
    const auto put = [&](std::initializer_list<int> on, std::initializer_list<int> off) {
        bool found = true;
        // `&=` does not stop at the first failure, so both sleeves are tried even if one is not
        // found. The result is true only if every piece to put on was found; taking off, by piece
        // 0, does not count.
        for (const int part : on) found &= SpineUtils::Change_part(view, decoId, part);
        for (const int part : off) SpineUtils::Change_part(view, 0, part);
        return found;
    };
    // For a real cat the value of `catSkin` is itself the number of the part, and nothing has to
    // come off.
    if (CatsInfoLoader::IsCat(catId)) return put({static_cast<int>(catSkin)}, {});
    switch (catSkin) {
        case CatSkin::头部: return put({hat}, {hair});
        case CatSkin::耳部: return put({hair}, {hat});
        case CatSkin::面部: return put({hand}, {left, right});
        // With decoId 7, parts 106 and 206 get piece 7 and part 103 gets 0. The case above does
        // the reverse, so hand and sleeves never stay on together.
        case CatSkin::尾巴: return put({left, right}, {hand});
        default: return put({static_cast<int>(catSkin)}, {});
    }
}
