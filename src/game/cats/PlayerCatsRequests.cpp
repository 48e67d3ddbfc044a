// What the player's cats ask of the server, and what its replies change.
#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatHouseHooks.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonCatLevelUpMenu.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/deeds/TaskManager.h"
#include "game/messages/MessageManager.h"
#include "game/tables/NewCommonLoader.h"
#include "net/GameKbeManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/UINewsBox.h"

namespace {
// Each number is used twice: Ask sends it as "type", and InitData listens for the reply under
// Client_Start plus the same number. A new request whose reply changes data here needs a reader
// there as well.
enum Request {
    UnlockCat = 402, ClosenessUpdate = 403, MoveCatRoom = 406, GetPieces = 408, CatTouch = 410, CatHair = 411, UpdateCatDes = 412,
    UnLockCatFP = 413, UpCatStar = 414, UseBath = 415, ReqCatSocialInfo = 421, UnlockCatWeb = 422, UpdateCatSecret = 423, QuickStarUpBCD = 431, MaxStarUp = 432
};
// The same state means different things by request: -2 is `alreadyHere` for UnlockCat and
// `nothingLeft` for ClosenessUpdate.
constexpr int tooFewPieces = -3, alreadyHere = -2, nothingLeft = -2;

GameKbeManager& Session() { return GameKbeManager::GetInstance(); }
Json Ask(Request type) { return Json::object({{"type", static_cast<int>(type)}}); }
bool Contains(const std::vector<int>& list, int catID) { return std::find(list.begin(), list.end(), catID) != list.end(); }
// For requests that are turned down before they are sent. The object is empty, so a `fail` must
// not count on a "state" or on any other field.
void Refuse(const ReplyCall& fail) {
    if (fail) fail(Json::object());
}
void Tell(const std::string& text) { SceneManager::ShowCommonLineTip(text); }
}  // namespace

void PlayerCatsData::InitData() {
    const auto on = [this](Request type, auto read) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + type, this, [=](int, const Json& reply) {
            // Only state 1 lets a reader change the data. Other states are logged, except
            // `nothingLeft` for closeness, which passes in silence.
            if (reply["state"].i32() == 1) read(reply);
            else if (type != ClosenessUpdate || reply["state"].i32() != nothingLeft)
                Log::Warning("PlayerCatsData, request " + std::to_string(type) + ", state = " + std::to_string(reply["state"].i32()) + ", fail!");
        });
    };
    // Null for a cat that isn't the player's, so its replies change nothing. The readers below
    // take a copy of this helper, since they live on after InitData has returned.
    const auto known = [this](const Json& catId) {
        const auto cat = AllCatsData.find(catId.i32());
        return cat == AllCatsData.end() ? nullptr : &cat->second;
    };
    Session().WithEach(ClosenessUpdate, this, [this](const Json& request) {
        // Gains from all sources share one request type, so the "src" that CatClosenessUpdate
        // wrote decides here: Console, Hair and Adventure are no meals and stop at this line.
        if (request["src"].i32() != static_cast<int>(CatClosenessSrc::Feed)) return;
        onFed.Raise();
        TaskManager::UpdateWeekTaskProcess(WeekTaskType::Fed);
    });
    on(UnlockCat, [this](const Json& reply) { OnUnlock(reply); });
    on(ClosenessUpdate, [this](const Json& reply) { OnCloseness(reply); });
    on(MoveCatRoom, [=, this](const Json& reply) {
        // The assignment inside the call stores the room in the cat's record and hands the same
        // value on, so that record and room maps both follow the server's answer.
        if (ACatTempData* cat = known(reply["id"])) SetCatToRoom(cat->catId, cat->roomData = reply["position"].str());
    });
    on(GetPieces, [this](const Json& reply) { OnPieces(reply); });
    on(CatTouch, [this](const Json& reply) { OnCare(reply, true); });
    on(CatHair, [this](const Json& reply) { OnCare(reply, false); });
    on(UpdateCatDes, [=](const Json& reply) {
        // The known index never goes back: with 3 known, a reply with 2 leaves 3.
        if (ACatTempData* cat = known(reply["catID"])) cat->catUnlockDesIndex = std::max(cat->catUnlockDesIndex, reply["index"].i32());
    });
    on(UnLockCatFP, [=](const Json& reply) {
        if (ACatTempData* cat = known(reply["catID"])) cat->isUnlockFlavor = true;
    });
    on(UpCatStar, [this](const Json& reply) {
        // The three fields are joined into the "12#3#0" form, so that all three ways of gaining
        // stars end in SetStar.
        SetStar(std::to_string(reply["catID"].i32()) + "#" + std::to_string(reply["catStar"].i32()) + "#" + std::to_string(reply["piece"].i32()));
    });
    on(UnlockCatWeb, [this](const Json& reply) { CommonUtils::TryAddListItem(AllUnlockedRelationship, reply["catWeb"].str()); });
    on(UseBath, [this](const Json& reply) { OnBath(reply); });
    on(QuickStarUpBCD, [this](const Json& reply) {
        for (const Json& cat : reply["catDataList"]) SetStar(cat.str());
    });
    on(MaxStarUp, [this](const Json& reply) { SetStar(reply["catData"].str()); });
}

// --- a cat comes ---

void PlayerCatsData::UnlockACat(int id, bool fromCollect, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    const auto refused = [fail = std::move(fail)](const Json& reply) {
        const int state = reply["state"].i32();
        // The player reads the reason before the caller's `fail` runs. Two states have a text of
        // their own, and any other gets the general one.
        PopUp<UINewsBox>().DoShowNews(state == tooFewPieces ? "碎片不足！" : state == alreadyHere ? "该猫咪已解锁！" : "解锁失败！");
        if (fail) fail(reply);
    };
    // The cat is asked for without a room. Where it really lives is taken from the record in the
    // reply, see OnUnlock.
    Session().ReqMsg(Ask(UnlockCat).set("id", id).set("position", NoRoom).set("source", fromCollect ? 0 : 1), isMergetMessage, owner, std::move(success), refused);
}

void PlayerCatsData::OnUnlock(const Json& reply) {
    // Read throws on a text it can't take. As the first step it leaves all data untouched in that
    // case.
    ACatTempData cat = ACatTempData::Read(reply["catData"].str());
    // A level from the server goes through PossibleLevel wherever it is stored, here as in
    // OnCloseness and OnBath, so that old and new levels can be compared.
    cat.closenessLv = CatClosenessManager::PossibleLevel(cat.closenessLv);
    // The record has to be in place before the event below is sent, so that listeners who ask
    // CheckCat or GetCatTempData find the cat.
    AllCatsData[cat.catId] = cat;
    // The count starts again from zero. Pieces that come from now on go towards stars.
    SetPieces(cat.catId, 0);
    SetCatToRoom(cat.catId, cat.roomData);
    SetFlag_NewUnlock(cat.catId, true);
    MessageManager::GetInstance().RemoveMessageKey(CL_3(cat.catId).GetMessageKey());
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_2(std::to_string(cat.catId)));
    QEventSystem::GetInstance().Send(ClientMessageConst::MsgKey_OnUnlockACat, Json::object({{"catId", cat.catId}}));
    StatisticsHelper::SendUnlockCat(std::to_string(cat.catId));
}

MergetMessageData* PlayerCatsData::ReceiveCatPieces(int catId, int pAmount, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    return Session().ReqMsg(Ask(GetPieces).set("id", catId).set("piece", pAmount), isMergetMessage, owner, std::move(success), std::move(fail));
}

// Whoever asked for the last pieces of a cat gets it at once. Those that came as a reward wait for an invitation.
void PlayerCatsData::OnPieces(const Json& reply) {
    const int catId = reply["id"].i32();
    // "piece" in the reply is the new total and replaces the old count, while the field of the
    // same name in the request is the amount to add.
    SetPieces(catId, reply["piece"].i32());
    if (reply["key"].i32() == 0) return CheckCanInviteCat(catId);
    if (CheckCat(catId) || !IsCatPiecesEnough(catId)) return;
    // The callback captures `coming` only to keep the hold alive until the answer. Without that
    // the hold would end with this statement, and the next reply with pieces could ask for the
    // same cat again.
    if (const Lock::Hold coming = arriving[catId].TryTake())  // more pieces may come while it is on its way
        UnlockACat(catId, false, this, [this, catId, coming](const Json&) { PopUp<CommonWelcomeCat>().DoLotteryWelcom(catId, true, this, nullptr); });
}

// --- stars ---

bool PlayerCatsData::CanCatStarUp(int catId) const {
    if (IsCatCanStarUp(catId)) return true;
    Log::Warning("升星失败 猫ID:" + std::to_string(catId));
    // The text follows the pieces: with 2 the player hears that they are too few, with 3 or more
    // the only reason left is that the stars are full.
    if (CheckCat(catId)) Tell(GetPiecesCount(catId) < Pieces_StarUpReq ? "升星失败, 所需碎片数不足 !" : "升星失败, 猫猫已经满星 !");
    return false;
}
void PlayerCatsData::ReqUpCatStar(int catID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (CanCatStarUp(catID)) Session().ReqCommonMsgWithKey(Ask(UpCatStar).set("catID", catID), owner, std::move(success), std::move(fail));
    else Refuse(fail);
}
void PlayerCatsData::ReqMaxStarUp(int catId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (CanCatStarUp(catId)) Session().ReqCommonMsgWithKey(Ask(MaxStarUp).set("catId", catId), owner, std::move(success), std::move(fail));
    else Refuse(fail);
}
void PlayerCatsData::ReqQuickStarUp(const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto& table = Table<CatsInfoLoader>();
    // The request names no cats, so it is worth sending as soon as one of them can gain a star.
    // `<=` relies on the order of CommonLevel, in which D and C come before B.
    if (std::any_of(AllCatsData.begin(), AllCatsData.end(),
                    [&](const auto& cat) { return table.IsCatSR(cat.first) <= CommonLevel::B && IsCatCanStarUp(cat.first); }))
        return static_cast<void>(Session().ReqCommonMsgWithKey(Ask(QuickStarUpBCD), owner, std::move(success), std::move(fail)));
    Tell("没有符合条件的猫咪!");
    Refuse(fail);
}
// Star and remaining pieces come in one text and are set together. A cat that isn't the player's
// is passed over, and a text with too few fields throws.
void PlayerCatsData::SetStar(const std::string& data) {
    const std::vector<int> fields = MyStringUtil::SplitString2Int(data, '#');
    const auto cat = AllCatsData.find(fields.at(0));
    if (cat == AllCatsData.end()) return;
    cat->second.catStar = fields.at(1);
    SetPieces(cat->first, fields.at(2));
}

// --- closeness and care ---

MergetMessageData* PlayerCatsData::CatClosenessUpdate(int catid, int gain, CatClosenessSrc src, const Owner& owner, ReplyCall success, ReplyCall fail,
                                                      bool isMergetMessage) {
    // The request belongs to this object, and only the callbacks are tied to the caller's owner.
    // The returned message lets a caller bind others to it.
    return Session().ReqMsg(Ask(ClosenessUpdate).set("id", catid).set("src", static_cast<int>(src)).set("number", gain), isMergetMessage, this,
                            OwnedCall<const Json&>(owner, std::move(success)), OwnedCall<const Json&>(owner, std::move(fail)));
}
void PlayerCatsData::OnCloseness(const Json& reply) {
    const auto cat = AllCatsData.find(reply["id"].i32());
    if (cat == AllCatsData.end()) return Log::Warning("好感度更新失败 未在已解锁猫字典中找到指定猫 id:" + std::to_string(reply["id"].i32()));
    // `exchange` stores the new level and hands back the old one. From 3 to 4 the menu shows both;
    // if the level stays at 3, only the points change.
    const int former = std::exchange(cat->second.closenessLv, CatClosenessManager::PossibleLevel(reply["closenessLevel"].i32()));
    cat->second.closeness = MyJsonUtils::readFloat(reply, "closeness");
    if (cat->second.closenessLv != former) PopUp<CommonCatLevelUpMenu>().DoShow(cat->first, former, cat->second.closenessLv);
}

// There are two reasons for true: this cat has had its turn, or the day's number of cats is used
// up. With a limit of 5 and five cats in the list, a sixth is turned away although nobody has
// touched it.
bool PlayerCatsData::CheckCatTouch(int catID) const { return Contains(catTouchDic, catID) || GetTouchCatCount() >= Table<CatInteractionLoader>().touchLimit; }
bool PlayerCatsData::CheckCatHair(int catID) const { return Contains(catHairDic, catID) || GetHairCatCount() >= Table<CatInteractionLoader>().hairLimit; }
void PlayerCatsData::ReqCatTouch(int catID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    ReqCare(catID, true, owner, std::move(success), std::move(fail));
}
void PlayerCatsData::ReqCatHair(int catID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    ReqCare(catID, false, owner, std::move(success), std::move(fail));
}

// The cat's turn is over at once, so that a second tap asks nothing; a refusal gives it back, also when whoever asked has gone.
void PlayerCatsData::ReqCare(int catID, bool isTouch, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (isTouch ? CheckCatTouch(catID) : CheckCatHair(catID)) return Refuse(fail);
    // A reference to the member, not a copy. The refusal below holds on to it until the reply,
    // which works because the member lives as long as this object, and the request is owned by the
    // same object.
    std::vector<int>& today = isTouch ? catTouchDic : catHairDic;
    today.push_back(catID);
    // The second argument is true for the brush. The refusal must call this with the same cat and
    // kind and with -1, or the count would stay one too high.
    catHouseHooks.countLove(catID, !isTouch, 1);
    const auto refused = [&today, catID, isTouch, fail = OwnedCall<const Json&>(owner, std::move(fail))](const Json& reply) {
        std::erase(today, catID);
        catHouseHooks.countLove(catID, !isTouch, -1);
        fail(reply);
    };
    constexpr int touchLove = 10;
    // What the touch brings is fixed when it is asked for, before any reply can raise the cat's
    // closeness: 0 for a cat that is as close as can be, otherwise 10.
    const auto loved = [isTouch, love = IsClosest(catID) ? 0 : touchLove, success = OwnedCall<const Json&>(owner, std::move(success))](const Json& reply) {
        // The reply is const, so "addLove" goes into a copy of it. For the brush the reply is
        // passed on as it came.
        success(isTouch ? Json(reply).set("addLove", love) : reply);  // only of the brush the server says it
    };
    auto* care = Session().ReqMergetMessage(Ask(isTouch ? CatTouch : CatHair).set("catID", catID), this, loved, refused);
    // Without a message there is nothing to bind the saved love to.
    if (!care) return;
    // What saveLove returns is tied to the care request under SuccessCall, so that it goes with a
    // care that is granted and not with a refused one.
    for (const auto* entry : catHouseHooks.saveLove(catID)) GameKbeManager::BindMessageData(care, entry, PreMessageTypeEnum::SuccessCall);
}
void PlayerCatsData::OnCare(const Json& reply, bool isTouch) {
    // ReqCare lists the cat before it asks, so a second entry here would use up two of the day's
    // turns: the length of the list is what is held against the limit.
    CommonUtils::TryAddListItem(isTouch ? catTouchDic : catHairDic, reply["catID"].i32());
    Table<NewCommonLoader>().CheckAndReqGetDropOutItem(isTouch ? "1_2" : "1_3", 1, this);
}

void PlayerCatsData::ReqUseBath(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Nothing is counted here. The number of uses changes only in OnBath, which takes it from the
    // server.
    if (bathUseCount < Table<CatInteractionLoader>().GetBathLimit())
        return static_cast<void>(Session().ReqCommonMsgWithKey(Ask(UseBath), owner, std::move(success), std::move(fail)));
    Log::Warning("澡堂使用次数不足！");
    Refuse(fail);
}
void PlayerCatsData::OnBath(const Json& reply) {
    bathUseCount = reply["bathUseCount"].i32();
    std::vector<std::string> closer;
    MyJsonUtils::ItemCounts gifts;
    for (const Json& entry : reply["catDataList"]) {
        // The fields are cat, points, level, so "8#35.5#4" is cat 8 with 35.5 points at level 4.
        // Unlike in SetStar, the level comes last. Cats that aren't the player's are skipped.
        const std::vector<std::string> fields = MyStringUtil::Split(entry.str(), '#');
        const auto cat = AllCatsData.find(MyJsonUtils::ParseInt(fields.at(0)));
        if (cat == AllCatsData.end()) continue;
        cat->second.closeness = MyJsonUtils::ParseFloat(fields.at(1));
        const int former = std::exchange(cat->second.closenessLv, CatClosenessManager::PossibleLevel(MyJsonUtils::ParseInt(fields.at(2))));
        if (cat->second.closenessLv != former) closer.push_back(fields[0] + "#" + fields[2]);
        // Collects the items of each level that was passed: from 3 to 5 those of 4 and 5, and none
        // if the level did not rise. They are added up by item over all cats. This is only for the
        // panel; nothing is given to the player here.
        for (int level = former + 1; level <= cat->second.closenessLv; ++level)
            if (const CatInfo_DevelopInfo* gains = Table<CatsInfoLoader>().GetDevelopInfo(cat->first, level))
                for (const CatInfo_RwdItem& gain : gains->rwdItemList)
                    if (gain.rwdItemType == CatInfo_RwdItemType::Item) gifts[gain.itemID] += gain.itemNum;
    }
    // If only points have changed, no panel opens.
    if (!closer.empty()) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_QuickStarUpResult, {closer, 1, gifts});
}

// The key enters AllUnlockedRelationship only when the reader in InitData gets the server's
// consent; this call alone changes nothing.
void PlayerCatsData::UnlockRelationship(const std::string& relationshipKey) {
    Session().ReqCommonMsgWithKey(Ask(UnlockCatWeb).set("catWeb", relationshipKey), this, nullptr, nullptr, false);
}

// --- what is known of a cat ---

void PlayerCatsData::ReqUpdateCatDes(int catID, int index, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Only progress is sent: with 2 known, index 3 is asked for and index 2 is refused on the
    // spot, as is any index for a cat that isn't the player's.
    if (CheckUpdateCatDes(catID, index))
        Session().ReqCommonMsgWithKey(Ask(UpdateCatDes).set("catID", catID).set("index", index), owner, std::move(success), std::move(fail));
    else Refuse(fail);
}
void PlayerCatsData::ReqUnLockCatFP(int catID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (CheckUnLockCatFP(catID)) Session().ReqCommonMsgWithKey(Ask(UnLockCatFP).set("catID", catID), owner, std::move(success), std::move(fail));
    else Refuse(fail);
}
// InitData has no reader for this reply, so nothing of it is kept. The caller has to take what it
// needs in `success`, and each call asks the server anew.
void PlayerCatsData::ReqCatSocial(int catId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Session().ReqCommonMsgWithKey(Ask(ReqCatSocialInfo).set("catID", catId), owner, std::move(success), std::move(fail));
}
void PlayerCatsData::ReqUpdateCatSecret(int catId, CatInfo_SecretDataType secretDataType) {
    // For cat 8 and Adv this gives "8#2". The server takes a list of such texts, here with a
    // single one, and the reply is not read.
    const std::string event = std::to_string(catId) + "#" + std::to_string(static_cast<int>(secretDataType));
    Session().ReqCommonMsgWithKey(Ask(UpdateCatSecret).set("info", Json::array({event})), this, nullptr, nullptr, false);
}

// The cat stays where it is until the reader in InitData gets the server's room. Whether the room
// has a free place is not checked here; GetARoomToLiveIn finds one that has.
void PlayerCatsData::CatMove(int catid, const std::string& roomId) {
    if (catid == 0) return Log::Warning("Cat0");
    Session().ReqCommonMsgWithKey(Ask(MoveCatRoom).set("id", catid).set("position", roomId), this);
}
