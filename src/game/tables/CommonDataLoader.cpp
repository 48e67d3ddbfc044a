/*
 * Turns the sheets of one JSON table into settings, ticket timing, quick purchase prices and
 * texts. Loading tells the sheets apart by their "refId" and passes over kinds it doesn't know.
 * The getters then answer from these fields without reading JSON again, and have an answer for a
 * key or level that isn't there. Two of the settings are static, so they can be read without the
 * table at hand.
 */
#include "game/tables/CommonDataLoader.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

void CommonDataLoader::LoadGameObjectData(const Json& data) {
    // Prices are added with emplace, which refuses a level that is already there. Without this a
    // second load would throw on its first price.
    QuickPurchasePrice.clear();
    for (const auto& [name, sheet] : data.members()) {
        const std::string kind = readString(sheet, "refId");
        if (kind == "restore") ReadTickets(sheet["configData"]["1"]["ticketData"]);
        for (const auto& [key, row] : sheet["configData"].members()) {
            if (kind == "constData") {
                taskDailyLimits = readInt(row, "taskDailyLimit");
                useMergetProtocol = readInt(row, "useMergetProtocol") != 0;
                minesLevelADSLimitID = readInt(row, "minesLevelADSLimitID");
            } else if (kind == "quickPurchase") {
                const CommonLevel level = MyStringUtil::GetCommonLevelByString(readString(row, "itemLevel"));
                if (!QuickPurchasePrice.emplace(level, ReadRewardItem(row, "cost")).second) throw std::runtime_error("two prices of one level");
            } else if (kind == "language_1") {
                language_1_Dic[readString(row, "refId")] = readString(row, "content");
            }
        }
    }
}

void CommonDataLoader::ReadTickets(const Json& ticket) {
    // An interval below 1 second gives way to the usual one: 0 in "intervalTime" becomes 600,
    // while 450 stays 450.
    const auto seconds = [&](const char* field, int usual) { return readInt(ticket, field) < 1 ? usual : readInt(ticket, field); };
    ticketMaxNum = readInt(ticket, "initMaxTicket");
    ticketPerUnit = readInt(ticket, "perUnit");
    ticketIntervalTime = seconds("intervalTime", 600);
    specialTicketIntervalTime = seconds("monthCardIntervalTime", 300);
}

int CommonDataLoader::GetTicketIntervalTime() const {
    return hasMonthCard() ? specialTicketIntervalTime : ticketIntervalTime;
}

bool CommonDataLoader::CheckOpenMinesLevelADS() {
    const auto* player = FindData<GamePlayerData>();
    // The limit itself is included: with 1000, player 1000 gets adverts and 1001 doesn't. Before
    // there is player data the answer is yes.
    return minesLevelADSLimitID == 0 || !player || player->GetPlayerID_Int() <= minesLevelADSLimitID;
}

std::string CommonDataLoader::ContentOf(const std::string& key) const {
    const auto found = language_1_Dic.find(key);
    return found == language_1_Dic.end() ? "" : found->second;
}
std::string CommonDataLoader::GetLanguageContent(const std::string& key) {
    const auto* common = FindTable<CommonDataLoader>();
    return common ? common->ContentOf(key) : "";
}

RewardItem CommonDataLoader::GetItemPrice(const Item& item) const {
    const auto found = QuickPurchasePrice.find(item.level);
    if (found != QuickPurchasePrice.end()) return found->second;
    // A level without a price is logged, and the caller gets a default RewardItem, not an
    // exception.
    Log::Error("Item level error!!");
    return {};
}
