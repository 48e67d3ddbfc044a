/*
 * Two exchange menus that differ in where their goods come from: one lists the conversions of a
 * vote, the other a barter shop named by a special line. On entering, each finds its row by the id
 * in the first argument, sets the purse and then lets the base menu go on. The answer to a
 * purchase redraws the offers through UpdateConvertMenu.
 */
#include "game/activity/extend/ActivityShops.h"

#include <cstdlib>

#include "core/GameManager.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/store/barter/BarterPlayerData.h"

void ActivityVoteConvertMenu::DoOnEntering(const Args& args) {
    vote_ = Arg<int>(args, 0).value_or(0);
    const auto& votes = Table<ActivityLoader>().allVoteActicityDataDic;
    // Checked before the base menu enters, because Offers looks this id up with at(), which needs
    // the row to exist.
    if (!votes.contains(vote_)) return DoExit();
    ShowPurse(votes.at(vote_).GetConversionItemID());
    ExchangeMenu::DoOnEntering(args);
}
std::vector<ExchangeMenu::Offer> ActivityVoteConvertMenu::Offers() const {
    std::vector<Offer> offers;
    const auto* state = Data<ActivityPlayerData>().GetVoteServerData(vote_);
    for (const auto& [id, row] : Table<ActivityLoader>().allVoteActicityDataDic.at(vote_).allConversionDic) {
        offers.push_back(OfferOf(row, state ? state->GetActivityBuyNum(id) : 0));
        // Buy turns this text back into the conversion's number, so it has to be the table's key.
        offers.back().id = std::to_string(id);
    }
    return offers;
}
void ActivityVoteConvertMenu::Buy(const Offer& offer) {
    Data<ActivityPlayerData>().ReqVoteConversion(vote_, std::atoi(offer.id.c_str()), 1, {Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); }});
}

void ActivitySpecialLineConvertMenu::DoOnEntering(const Args& args) {
    const auto& lines = Table<ActivityLoader>().allSpecialLineActivityDataDic;
    const auto line = lines.find(Arg<int>(args, 0).value_or(0));
    // The shop is checked as well as the line, since Offers dereferences it without a test.
    if (line == lines.end() || !Table<BarterLoader>().GetShop(line->second.converID)) return DoExit();
    converID = line->second.converID;
    ShowPurse(line->second.scoreItemID);
    ExchangeMenu::DoOnEntering(args);
    auto& barter = Data<BarterPlayerData>();
    // The history may arrive after the menu is up, and the offers are then drawn again with their
    // counts.
    if (!barter.IsShopHisRequied(converID)) barter.ReqBarterHis({converID}, Showing(), [this](const Json&) { UpdateConvertMenu(); });
}
std::vector<ExchangeMenu::Offer> ActivitySpecialLineConvertMenu::Offers() const {
    std::vector<Offer> offers;
    for (const BarterNodeRef& node : Table<BarterLoader>().GetShop(converID)->barter)
        offers.push_back(OfferOf(node.refId, node.reward.front(), node.cost.front(), node.limit, Data<BarterPlayerData>().GetBarterHisValue(converID, node.refId), -node.index));
    return offers;
}
void ActivitySpecialLineConvertMenu::Buy(const Offer& offer) {
    Data<BarterPlayerData>().ReqBarter(converID, offer.id, 1, Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); });
}
