// Settings that many features share: the table is read before all others.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

struct Item;

class CommonDataLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CommonData;
    static inline bool useMergetProtocol = false;    // requests and what depends on them go in one batch
    static inline int minesLevelADSLimitID = 0;      // adverts in the mines: for players up to this id; 0: for all
    int ticketMaxNum = 0, ticketPerUnit = 0;

    void LoadGameObjectData(const Json& data) override;

    int TaskDailyLimits() const { return taskDailyLimits; }
    static inline std::function<bool()> hasMonthCard = [] { return false; };
    int GetTicketIntervalTime() const;               // seconds until the next ticket; with that card they come sooner
    static bool CheckOpenMinesLevelADS();
    std::string ContentOf(const std::string& key) const;  // a text by its key; empty when there is none
    static std::string GetLanguageContent(const std::string& key);  // of the table that is loaded
    RewardItem GetItemPrice(const Item& item) const; // of a quick purchase

private:
    void ReadTickets(const Json& ticket);
    int taskDailyLimits = 0;
    int ticketIntervalTime = 600, specialTicketIntervalTime = 300;
    std::map<CommonLevel, RewardItem> QuickPurchasePrice;
    std::map<std::string, std::string> language_1_Dic;
};
