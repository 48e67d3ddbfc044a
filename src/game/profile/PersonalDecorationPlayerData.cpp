/*
 * Keeps which decoration of each type is in use, and puts the chosen burst under the finger.
 * ToRead fills the map from the server's snapshot, ReqSetDecoration changes it only after the
 * server has agreed, and onChanged then tells the menus. Ownership is passed on to ItemPlayerData
 * and not kept here.
 */
#include "game/profile/PersonalDecorationPlayerData.h"

#include <cstdlib>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "data/ResManager.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "ui/effects/TapEffectManager.h"

namespace {
constexpr int Key_AddDecoration = 6501, Req_SetDecoration = 4502;
constexpr const char* firstTapEffect = "3";

// "22_3" becomes {22, "3"}: atoi stops at the underscore. Without an underscore find gives npos,
// npos + 1 wraps to 0, and the whole text is the second part.
std::pair<ItemType, std::string> Parts(const std::string& itemId) { return {static_cast<ItemType>(std::atoi(itemId.c_str())), itemId.substr(itemId.find('_') + 1)}; }
}  // namespace

void PersonalDecorationPlayerData::InitData() {
    QEventSystem::GetInstance().Register(Key_AddDecoration, this, [](int, const Json& news) {
        // A new decoration only goes into the bag; what is in use stays as it is.
        if (news["state"].i32() == 1) Data<ItemPlayerData>().AddDecoration(news["itemId"].str());
        else Log::Warning("PDPD::Decoration had unlocked");
    });
}

void PersonalDecorationPlayerData::ToRead(const Json& snapshot) {
    const Json& part = snapshot["perDecoPD"];
    // The default goes in first and a saved burst overwrites it. EnableTapEffect reads this entry
    // with at(), which would throw if it were missing.
    _currPrefDeco = {{ItemType::TapEffect, firstTapEffect}};
    for (const std::string& inUse : MyStringUtil::Split(part["currDecoration"].str(), '#'))  // "22_3#18_2"
        if (inUse.find('_') != std::string::npos) _currPrefDeco.insert_or_assign(Parts(inUse).first, Parts(inUse).second);
    Data<ItemPlayerData>().ReplacePerDecoItemList(part["unlocked"]);
    EnableTapEffect();
}

void PersonalDecorationPlayerData::ReqSetDecoration(const std::string& itemId, OwnedCall<> success, OwnedCall<> fail) {
    const auto [type, refId] = Parts(itemId);
    if (IsDecoOnUsed(type, refId)) return success();
    // Type, number and callbacks are captured by value, as the answer comes after this call has
    // returned.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", Req_SetDecoration}, {"itemId", itemId}}), this, [this, type, refId, success](const Json&) {
        // The map changes before the other steps, because EnableTapEffect and the listeners of
        // onChanged read the new choice from it.
        _currPrefDeco[type] = refId;
        if (type == ItemType::TapEffect) EnableTapEffect();
        onChanged.Raise();
        success();
    }, [fail](const Json& reply) {
        Log::Warning("PreDecoPD::ReqSetDecoration Fail. state:" + std::to_string(reply["state"].i32()));
        fail();
    });
}

void PersonalDecorationPlayerData::EnableTapEffect(const std::string& refId) const {
    TapEffectManager::GetInstance().SetTouchSpine(GetSpineOfTapEffect(refId.empty() ? _currPrefDeco.at(ItemType::TapEffect) : refId));
}

std::string PersonalDecorationPlayerData::GetPrefDecoId(ItemType type) const {
    const auto inUse = _currPrefDeco.find(type);
    // Puts together again what Parts took apart: type 22 with "3" gives "22_3".
    return inUse == _currPrefDeco.end() ? "" : std::to_string(static_cast<int>(type)) + "_" + inUse->second;
}
bool PersonalDecorationPlayerData::IsDecoOnUsed(ItemType type, const std::string& refId) const {
    const auto inUse = _currPrefDeco.find(type);
    return inUse != _currPrefDeco.end() && inUse->second == refId;
}
FigurePtr PersonalDecorationPlayerData::GetSpineOfTapEffect(const std::string& refId) { return ResManager::GetSpines(SpineResType::TapEffect, refId); }
