/*
 * Translates between the byte stream and Json values with small codec objects that are put
 * together from tables. The constructor fills three layers, each needing the one before: plain
 * codecs by kind name, then numbered kinds and the records parsed from short field descriptions,
 * and last the Account module with its properties and methods. The result is handed out as one
 * const instance, and a module's entries are found by number or by name. The codecs put no field
 * names or kinds into the stream, so both ends must agree on the layout beforehand.
 */
#include "protocol/EntityDef.h"

#include <algorithm>

namespace {
// One class serves all the numeric kinds; T alone fixes width and sign in the stream. Writing
// casts to T, which for unsigned kinds keeps the low bits of a number that is too large: 300 as
// UINT8 goes out as 44.
template <class T>
class NumberType : public EntityDataType {
public:
    Json createFromStreamEx(ByteReader& stream) const override { return Json(stream.Number<T>()); }
    void addToStreamEx(ByteWriter& message, const Json& value) const override {
        // Floating kinds are fetched as f64 so that 0.5 keeps its fraction. Whole numbers go
        // through i64, which holds every value of the 32-bit kinds, signed or not.
        if constexpr (std::is_floating_point_v<T>) message.Number(static_cast<T>(value.f64()));
        else message.Number(static_cast<T>(value.i64()));
    }
};

class TextType : public EntityDataType {  // bytes too
public:
    Json createFromStreamEx(ByteReader& stream) const override { return stream.Text(); }
    void addToStreamEx(ByteWriter& message, const Json& value) const override { message.Text(value.str()); }
};

// A fixed run of floats with no count in front, since the kind itself tells the size: VECTOR3 is
// three floats and nothing else. Its Json form is an array in the same order, and entries beyond
// size_ are not sent.
class VectorType : public EntityDataType {
public:
    explicit VectorType(int size) : size_(size) {}
    Json createFromStreamEx(ByteReader& stream) const override {
        Json vector = Json::array();
        for (int i = 0; i < size_; ++i) vector.push(stream.Number<float>());
        return vector;
    }
    void addToStreamEx(ByteWriter& message, const Json& value) const override {
        for (int i = 0; i < size_; ++i) message.Number(static_cast<float>(value[i].f64()));
    }

private:
    int size_;
};

// A u32 count, then the items one behind the other, all through the same item codec. A [u32] list
// of 7 and 9 goes out as 2, 7, 9, and an empty list is just the count 0. The item codec is shared,
// so one record type can serve several lists and single fields.
class ListType : public EntityDataType {
public:
    explicit ListType(EntityDef::Type item) : itemType(std::move(item)) {}
    Json createFromStreamEx(ByteReader& stream) const override {
        Json list = Json::array();
        // The count is read once, before the first item. With 0 nothing more is read, and the next
        // field begins right behind the count.
        for (auto left = stream.Number<std::uint32_t>(); left > 0; --left) list.push(itemType->createFromStreamEx(stream));
        return list;
    }
    void addToStreamEx(ByteWriter& message, const Json& value) const override {
        message.Number(static_cast<std::uint32_t>(value.items().size()));
        // These must be the same entries that were counted above, or the reader would take bytes
        // of the next field for an item.
        for (const Json& item : value) itemType->addToStreamEx(message, item);
    }

private:
    EntityDef::Type itemType;
};

// Only the values go into the stream, in the order of fields; the names exist in the Json alone. A
// field that is moved, dropped or given another width therefore shifts everything behind it.
// Fields can be lists or records themselves, so reading goes down into each before the next one:
// Fame_Player_Data takes level, then the count of taskList, then fameTaskType and number for each
// entry.
class RecordType : public EntityDataType {
public:
    std::vector<std::pair<std::string, EntityDef::Type>> fields;
    Json createFromStreamEx(ByteReader& stream) const override {
        Json record = Json::object();
        for (const auto& [name, type] : fields) record.set(name, type->createFromStreamEx(stream));
        return record;
    }
    void addToStreamEx(ByteWriter& message, const Json& value) const override {
        // Values are fetched by name, so the order of keys in the Json doesn't matter, and a key
        // that is no field of this record is not sent.
        for (const auto& [name, type] : fields) type->addToStreamEx(message, value[name]);
    }
};

// The ids of the base kinds. The aliases stand for the kind that has none of its own.
constexpr struct {
    // The name that initDefTypes enters together with the id; kind names the codec it borrows from
    // initDataTypes. TimeStamp with id 4 is thus read and written as a UINT32.
    const char* name;
    std::uint16_t id;
    const char* kind;
} baseTypes[] = {
    {"UINT8", 2, "UINT8"},     {"UINT16", 3, "UINT16"},     {"LongTimeStamp", 5, "UINT64"}, {"TimeStamp", 4, "UINT32"},   {"INT8", 6, "INT8"},
    {"INT16", 7, "INT16"},     {"INT32", 8, "INT32"},       {"INT64", 9, "INT64"},          {"STRING", 1, "STRING"},      {"Content", 12, "UNICODE"},
    {"FLOAT", 13, "FLOAT"},    {"DOUBLE", 14, "DOUBLE"},    {"PYTHON", 10, "PYTHON"},       {"PY_DICT", 10, "PY_DICT"},   {"PY_TUPLE", 10, "PY_TUPLE"},
    {"PY_LIST", 10, "PY_LIST"}, {"Player", 20, "ENTITYCALL"}, {"BLOB", 11, "BLOB"},         {"VECTOR2", 15, "VECTOR2"},   {"VECTOR3", 16, "VECTOR3"},
    {"VECTOR4", 17, "VECTOR4"}};

// The records: each field's name and kind, in the order of the stream. [x] is a list of x.
constexpr struct {
    // The id is written out and doesn't depend on the row, but the row matters all the same: a
    // record may name only records that stand above it, because the table is worked through once
    // from top to bottom.
    std::uint16_t id;
    const char *name, *fields;
} records[] = {
    {22, "Dict_Data", "key text, value text"},
    {23, "Dict_Data_2", "key text, value text, value_2 text"},
    {24, "Dict_Data_Int", "key text, value u32"},
    {25, "Dict_Data_Int_2", "key text, value u32, value_2 u32"},
    {26, "Dict_Data_Str_Int", "key text, value text, value_2 u32"},
    {27, "Money_Player_Data", "gold u32, crystal u32, snapper u32"},
    {28, "Fame_Task_Data", "fameTaskType u32, number u32"},
    {29, "Fame_Player_Data", "level u32, taskList [Fame_Task_Data]"},
    {31, "Finger_Player_Data", "tapValue u32, hitRate u32"},
    {32, "Tutorial_Data", "level u32, progress u32"},
    {33, "Tutorial_Player_Data", "currentTutorial text, tutorialStepList [Tutorial_Data]"},
    {35, "Cat_Data",
     "catId u32, catName text, meetCount u32, lockStatus u32, lockCatTime u32, buildId u32, roomId u32, closeness u32, "
     "closenessLv u32, isFavourite u32, piecesCount u32, introductionId u32, isUnlockTaste u32, interactionCount u32, "
     "advCount u32, relationList [text], star u32"},
    {37, "Cat_Player_Data",
     "catList [Cat_Data], catTouchList [u32], catHairList [u32], catHairCrystal u32, catHairTicket u32, "
     "totalFeedCatCount u32, bathCount u32"},
    {41, "RoomDeco_Data", "partPos u32, partRefId text"},
    {42, "RoomItem_Data", "kind u32, styleId u32, state u32"},
    {43, "Room_Data", "buildId u32, roomId u32, decoList [RoomDeco_Data], roomItemList [RoomItem_Data]"},
    {46, "Build_Player_Data", "hotelName text, buildList [Room_Data], upgradeMode u32, upgradeTime u32, lastRentTime u32"},
    {48, "Item_Data", "itemId text, count u32, paramsArray text"},
    {49, "ItemBag_Player_Data", "itemList [Item_Data]"},
    {51, "Cooking_Data", "cookingId text, level i32"},
    {52, "Kitchen_Player_Data", "cookingList [Cooking_Data], itemList [Item_Data]"},
    {55, "Restore_Player_Data", "maxTicket u32, lastUpdateTime u32"},
    {56, "Placed_Player_Data", "lastUpdateTime u32"},
    {57, "MonthCard_StoreData", "refId text, buyTime u32"},
    {58, "Gift_StoreData", "refId text, buyCount u32, totalBuyCount u32"},
    {59, "TimeGift_StoreData", "refId text"},
    {60, "FurnGift_StoreData", "refId text, times u32, itemRefId text, isBuyRMB u8, createTime u32"},
    {61, "LimitGiftBuy_StoreData", "dayth u8, refId text, createTime u32"},
    {62, "Store_Player_Data",
     "monthCardList [MonthCard_StoreData], receiveState u32, allDaysList [Dict_Data], daysRefreshTime u32, "
     "giftList [Gift_StoreData], timeGiftList [TimeGift_StoreData], furnGiftList [FurnGift_StoreData], curChargeId u32, "
     "totalBetaPrice u32, limitGiftBuyRecordList [LimitGiftBuy_StoreData], limitStartTime u32, limitAwardState u8"},
    {69, "Cat_Task_Data", "refId text, catId u32, state u32, gridPos u32"},
    {70, "All_Task_Data", "refId text, taskType u32, state u32, gridPos u32, num u32"},
    {71, "Task_Player_Data",
     "finishCount u32, refreshCount u32, catTaskList [Cat_Task_Data], allTaskList [All_Task_Data], dailyRefreshCount u32, "
     "totalFinishCount u32"},
    {74, "LoginReward_Data", "loginLoop u32, loginDayCount u32, isGetReward u32"},
    {75, "Story_Player_Data", "stepList [text], branchList [text], unlockFuncsList [text], storyVersion u8"},
    {79, "Backup_Player_Data", "messageJsonData text"},
    {80, "AutoAdvTeam_Data", "cityRefId text, teamRefId text, catIdsStr text, skillReq u32, startAdvTime u32"},
    {81, "AutoAdv_Player_Data", "teamList [AutoAdvTeam_Data], teamFinishCount u32, recordList [Dict_Data_Str_Int]"},
    {84, "Activity_GameData", "kind u32, level u32"},
    {85, "Mode_GameData", "mode u32, secondlevel u32, rewardState u32"},
    {86, "Page_GameData", "firstLevel u32, rewardState u32, modeDataList [Mode_GameData]"},
    {88, "CollectGame_Player_Data",
     "mainRefId text, firstLevelList [Page_GameData], activityList [Activity_GameData], activityCount u16, "
     "totalMaxCombo u32"},
    {91, "Time_Data", "kind u32, recordTime u32"},
    {92, "Time_Player_Data", "timeList [Time_Data], onlineTime u32, totalDays u32, addTime u32"},
    {94, "Lottery_Player_Data", "insureList [Dict_Data], discountList [Dict_Data]"},
    {97, "MiniGame_Player_Data",
     "gameCount u32, preWinCount u32, clonessEventCount u32, itemEventCount u32, richCatEventCount u32"},
    {98, "LotteryRecord_Data", "activityRefId text, times u32, catId u32, catKindStr text, poolType u8, createTime u64"},
    {99, "LotteryCount_Data", "catKind u32, count u32, isLotteryThemeCat u8"},
    {100, "CatLottery_Player_Data",
     "africaList [Dict_Data_2], limitList [Dict_Data_2], isGetAfrica u8, isGetEuropean u8, "
     "recordList [LotteryRecord_Data], countList [LotteryCount_Data], isFirstChargeReward u8"},
    {105, "Achievement_Data", "kind u32, type u32, level u32, process u32, state u32"},
    {106, "Achievement_Player_Data", "achievementList [Achievement_Data]"},
    {108, "SpawnEggs_Data", "eggId text, startTime u32, touchCount u32, isUseSpeed u32, addTime u32"},
    {109, "Egg_Player_Data", "spawnEggsList [SpawnEggs_Data]"},
    {111, "DailyEvent_Data", "refId text, count u32"},
    {112, "DailyEvent_Player_Data",
     "todayRefId text, isGetReward u32, yesterdayRefId text, eventList [DailyEvent_Data], customEventId text, "
     "secondCustomKind u32, secondCustomAttr u32, secondCustomValue u32"},
    {114, "ChestEvent_Player_Data", "chestEventId u32"},
    {115, "FarmArea_Data", "kind u32, level u32, catIdList [u32], workCatLeftTime u32, refreshTime u32, workedCatList [u32]"},
    {118, "FarmTicket_Data", "level u32, nowTicket u32, lastUpdateTime u32"},
    {119, "Farm_Player_Data",
     "farmLevel u32, itemList [Item_Data], areaList [FarmArea_Data], speedUpTicket FarmTicket_Data, "
     "miniGameTicket FarmTicket_Data"},
    {122, "Customer_Player_Data",
     "customList text, lastCreateTime u32, selectType u32, unlockTypeList [u32], reciveCatCount u32, reciveMoney u32, "
     "shoppingCustomList text, shoppinglastCreateTime u32, shoppingSelectItem text, finishedOrderList [u32]"},
    {125, "SuitCollection_Data", "suitId u32, stateList [u32]"},
    {127, "Collection_Player_Data", "suitList [SuitCollection_Data]"},
    {129, "Hotel_Player_Data", "level u32, engSkillReq u32"},
    {130, "Guide_Player_Data", "taskId u32, taskProcess u32, finishTaskList [u32]"},
    {132, "Bnefit_Player_Data", "catBowLevel u32"},
    {133, "Tide_Player_Data", "useCount u32, lastTime u32"},
    {134, "Mail_Data",
     "mailId u32, state u8, title text, content text, itemList text, mailParams text, startTime u32, endTime u32, "
     "createTime u32"},
    {135, "Mail_Player_Data", "mailKey u32, mailList [Mail_Data]"},
    {137, "Identity_Player_Data", "name text, idNum text, pi text"},
    {138, "Guest_Data", "guestId u32"},
    {139, "Guest_Player_Data", "guestList [Guest_Data], firtShowGuestList [u32]"},
    {142, "CatStory_Data", "catId u32, endKey u32, subKey u32"},
    {143, "CatStory_Player_Data", "catStoryList [CatStory_Data], enterCount u32"},
    {145, "Activity_Data", "refId text, level u32"},
    {146, "Exchange_Activity_Data", "activityRefId text, dailyRwdState u8, recordList [Dict_Data_Int]"},
    {148, "SignIn_Activity_Data", "activityRefId text, days u16, signInState u8"},
    {149, "Activity_Player_Data",
     "activityList [Activity_Data], exchangeActivityList [Exchange_Activity_Data], "
     "signInActivityList [SignIn_Activity_Data], pageCheckList [text]"},
    {154, "SeasonTask_Data", "kind u16, dayCount u32, weekCount u32"},
    {155, "SeasonReward_Data", "level u32, freeState u8, passState u8"},
    {156, "Season_Data",
     "refId text, level u32, score u32, isPass u8, buyTime u32, lvUpBuyCount u16, taskList [SeasonTask_Data], "
     "rewardDataList [SeasonReward_Data]"},
    {159, "BattlePass_Player_Data", "seasonList [Season_Data]"},
    {161, "PerDeco_Data", "kind u16, equipDecoId u32, unlockList [u32]"},
    {163, "PerDeco_Player_Data", "decoList [PerDeco_Data]"},
    {165, "MiniGame2_Data", "refId text"},
    {166, "MiniGame2_Player_Data", "gameCount u16, miniGameList [MiniGame2_Data], conversionList [Dict_Data_Int]"},
    {169, "Task_NewGuide_Data", "dayth u16, normalTaskList [Dict_Data_Int_2], giftTaskList [Dict_Data_Int]"},
    {172, "NewGuide_Player_Data",
     "dayth u16, oldDayth u32, signInDayList [u8], taskList [Task_NewGuide_Data], processPoint u32, "
     "processRefIdList [text]"},
    {176, "GardenItem_Data", "uniqueId u32, refId text, posX i32, posY i32, flip u8"},
    {177, "GradenStore_Data", "refId text, count u32"},
    {178, "Garden_Player_Data", "gardenItemList [GardenItem_Data], gardenStoreList [GradenStore_Data]"},
    {181, "Other_Player_Data", "isGetReviewRwd u8, adsCount u16"},
    {182, "Turnover_Data", "dateName text, num u32"},
    {183, "Statistics_Player_Data", "turnoverList [Turnover_Data]"},
    {185, "Redundance_Player_Data", "hotelName text, hotelLevel u32, lastLoginTime u32"},
    {186, "Rank_Data",
     "kind u8, timelimit u8, range u8, month u8, totalScore u64, awardState u8, createTime u32, scoreModifyTime u32"},
    {187, "Rank_Player_Data", "rankDataList [Rank_Data], lastRankGetAwardList [text], likeList [u64]"},
    {191, "Friend_Data",
     "playerID u64, isStar u8, rcvTktReq u8, rcvTktState u8, sendTktReq u8, sendTkt u8, createTime u32, updateTime u32"},
    {192, "FriendReq_Data", "playerID u64, state u8, createTime u32"},
    {193, "Friend_Player_Data",
     "nickName text, iconId text, frameId text, titleId text, friendList [Friend_Data], reqFriendList [FriendReq_Data], "
     "receiveFriendList [FriendReq_Data], rceTKCount u8, sendTKCount u8, invitedPlayerID u64, inviteList [u64], "
     "inviteAwardId u32"},
    {198, "Gift_Data", "codeId text, state u32, giftRefId text, generateTime u32, playerId u64, receiveTime u32"},
    {199, "Code_System_Data", "giftList [Gift_Data], giftCodeNum u32"},
    {201, "Login_Reward_Data", "batch u32, dayth u32, rwdType u32, rwdRefId u32, rwdNum u32"},
    {202, "Login_Reward_System_Data", "activeBatch u32, rwdList [Login_Reward_Data]"},
    {204, "Mail_SystemData",
     "mailId u32, receivers text, title text, content text, itemList text, startTime u32, endTime u32, state u8, "
     "createTime u32"},
    {205, "System_Mail_Data", "mailKey u32, mailList [Mail_SystemData]"},
    {207, "Rank_SystemData", "rankRefId text, position u16, playerID u64, playerName text, score u64"},
    {208, "System_Rank_Data", "saveTime u32, rankList [Rank_SystemData]"},
};

// The short names used in the field descriptions, each with its kind in datatypes. A word that
// isn't here is looked up in datatypes as it stands, which is how a field names another record.
constexpr struct {
    const char *shortName, *kind;
} fieldKinds[] = {{"u8", "UINT8"}, {"u16", "UINT16"}, {"u32", "UINT32"}, {"u64", "UINT64"}, {"i32", "INT32"}, {"text", "UNICODE"}};

// Compares one member, given as a pointer to member, with the key and returns the address of the
// first match, or null. The key may be of another type than the member, such as a string_view
// against a string. The address points into the list itself, so it holds only as long as the list
// is not changed.
template <class List, class Key, class Member>
auto FindBy(const List& list, Member member, const Key& key) -> decltype(&*list.begin()) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& one) { return one.*member == key; });
    return found == list.end() ? nullptr : &*found;
}
}  // namespace

// These lookups go through the list from the front, so of two entries with one number or name the
// later would never be found. An unknown one gives null, which the caller has to check.
const EntityProperty* EntityModule::Property(int alias) const { return FindBy(properties, &EntityProperty::alias, alias); }
const EntityProperty* EntityModule::Property(std::string_view name) const { return FindBy(properties, &EntityProperty::name, name); }
// Client methods are found by alias, the small number that counts from 0 within the module: 0
// gives onCommonEvent_Protobuf, whose id is 11.
const EntityMethod* EntityModule::ClientMethod(int alias) const { return FindBy(clientMethods, &EntityMethod::alias, alias); }
const EntityMethod* EntityModule::ClientMethod(std::string_view name) const { return FindBy(clientMethods, &EntityMethod::name, name); }
// Base methods are found by id instead, since their alias is -1 throughout and would tell none of
// them apart: 7 gives reqCommonEvent_Protobuf.
const EntityMethod* EntityModule::BaseMethod(int id) const { return FindBy(baseMethods, &EntityMethod::id, id); }
const EntityMethod* EntityModule::BaseMethod(std::string_view name) const { return FindBy(baseMethods, &EntityMethod::name, name); }

// Built at the first call and kept until the program ends. The language runs the construction of a
// local static only once, even when several threads arrive together.
const EntityDef& EntityDef::Instance() {
    static const EntityDef definitions;
    return definitions;
}

// The order is fixed. Later steps fetch codecs with the [] of the maps, which quietly enters a
// null for a missing key, so a step that ran too early would leave null codecs behind and fail
// only when a value is read or written.
EntityDef::EntityDef() {
    initDataTypes();
    initDefTypes();
    initScriptModules();
}

void EntityDef::initDataTypes() {
    // One object stands behind STRING, PYTHON, UNICODE, ENTITYCALL and BLOB. It holds no data, so
    // sharing it has no effect on any of them.
    const auto text = std::make_shared<TextType>();
    // Kind names only, without ids. The assignment replaces whatever the map held, so it has to
    // come before the aliases and records are added to the same map.
    datatypes = {{"UINT8", std::make_shared<NumberType<std::uint8_t>>()},
                 {"UINT16", std::make_shared<NumberType<std::uint16_t>>()},
                 {"UINT32", std::make_shared<NumberType<std::uint32_t>>()},
                 {"UINT64", std::make_shared<NumberType<std::uint64_t>>()},
                 {"INT8", std::make_shared<NumberType<std::int8_t>>()},
                 {"INT16", std::make_shared<NumberType<std::int16_t>>()},
                 {"INT32", std::make_shared<NumberType<std::int32_t>>()},
                 {"INT64", std::make_shared<NumberType<std::int64_t>>()},
                 {"FLOAT", std::make_shared<NumberType<float>>()},
                 {"DOUBLE", std::make_shared<NumberType<double>>()},
                 {"STRING", text},
                 {"VECTOR2", std::make_shared<VectorType>(2)},
                 {"VECTOR3", std::make_shared<VectorType>(3)},
                 {"VECTOR4", std::make_shared<VectorType>(4)},
                 {"PYTHON", text},
                 {"UNICODE", text},
                 {"ENTITYCALL", text},
                 {"BLOB", text}};
}

// Gives the base kinds their ids, then turns each row of the records table into a RecordType. Both
// end up in datatypes beside the plain kinds, so that one map answers for all of them when a later
// row names its fields.
void EntityDef::initDefTypes() {
    // Enters one codec under its name and its id, and the id under the name. A borrowed kind keeps
    // its own entry as well: UINT32 stays in datatypes, while datatype2id gets the 4 under
    // TimeStamp.
    const auto enter = [this](std::uint16_t id, const char* name, const Type& type) {
        datatypes[name] = id2datatypes[id] = type;
        datatype2id[name] = id;
    };
    for (const auto& [name, id, kind] : baseTypes) enter(id, name, datatypes[kind]);
    // Finds the codec for one plain word of a description, without brackets. Short names come
    // first, so u32 leads to UINT32 before datatypes is searched for the word itself.
    const auto find = [this](std::string_view kind) {
        for (const auto& [shortName, name] : fieldKinds)
            if (kind == shortName) return datatypes.at(name);
        // The result of find is used without a check, so a misspelt kind or a record that stands
        // further down must not occur in the table.
        return datatypes.find(kind)->second;  // a record that stands further up
    };
    for (const auto& [id, name, fields] : records) {
        const auto record = std::make_shared<RecordType>();
        // Cuts the description into fields from the front. Of gold u32, crystal u32, snapper u32
        // the first round takes gold u32 and leaves crystal u32, snapper u32; the loop ends when
        // nothing is left.
        for (std::string_view rest = fields; !rest.empty();) {
            // The separator is a comma and one space, exactly. For the last field find gives npos,
            // and substr then takes all that remains.
            const std::string_view field = rest.substr(0, rest.find(", "));
            // The 2 is for the separator. The last field has none behind it, and removing more
            // than the view holds is undefined, hence the min: for snapper u32 it takes 11, not
            // 13.
            rest.remove_prefix(std::min(rest.size(), field.size() + 2));
            // The name ends at the first space and the kind is all that follows it, so there must
            // be just one space between them.
            const std::string_view kind = field.substr(field.find(' ') + 1);
            // The brackets are cut off before the lookup: [Fame_Task_Data] has 16 characters, and
            // the 14 from position 1 are the record's name. Lists go one level deep, since find
            // knows no brackets; a list of lists needs a record in between. Each list gets its own
            // ListType around the shared item codec, and no id.
            record->fields.emplace_back(field.substr(0, field.find(' ')),
                                        kind.front() == '[' ? std::make_shared<ListType>(find(kind.substr(1, kind.size() - 2))) : find(kind));
        }
        // Entered only when its fields are complete, so that the rows below can use it. A record
        // can't contain itself, as its name isn't known yet while its fields are looked up.
        enter(id, name, record);
    }
    // A list of texts with an id and a name of its own, unlike the lists inside the records, which
    // exist only as part of their field.
    enter(210, "AnonymousArray_210", std::make_shared<ListType>(datatypes["UNICODE"]));
}

// Describes the one module, Account: what it holds, what the server calls on the client, and what
// the client calls on the base. The codecs come from the maps filled before, so values of the
// module and of the records go through the same objects.
void EntityDef::initScriptModules() {
    const Type vector = datatypes["VECTOR3"], number = datatypes["UINT32"], text = datatypes["UNICODE"];
    // Fetched by id, so these depend on the numbers in baseTypes: 11 is BLOB and 12 is Content.
    // Both lead to the same TextType as UNICODE does.
    const Type blob = id2datatypes[11], content = id2datatypes[12];
    // Bound by reference to the entry inside the map, not to a copy, because its address is kept
    // below. The aliases of the properties run from 0 to 8 and those of the client methods from 0
    // to 3; each must stay unique within its list for the lookups by alias.
    const EntityModule& account = moduledefs["Account"] = {
        "Account",
        1,
        {{"position", 40000, 4, 0, vector},
         {"direction", 40001, 4, 1, vector},
         {"spaceID", 40002, 16, 2, number},
         {"avatarUrl", 3, 32, 3, text},
         {"avatarUrl_cell", 11, 4, 4, text},
         {"playerID", 2, 32, 5, number},
         {"playerID_cell", 9, 4, 6, number},
         {"playerName", 1, 32, 7, text},
         {"playerName_cell", 10, 4, 8, text}},
        {{"onCommonEvent_Protobuf", 11, 0, {blob}},
         {"onCommonEvent_Protobuf_List", 12, 1, {blob}},
         {"onDebugEvent", 9, 2, {content}},
         {"onLoadingEvent_Protobuf", 10, 3, {blob}}},
        {{"reqCommonEvent_Protobuf", 7, -1, {blob}},
         {"reqCommonEvent_Protobuf_List", 8, -1, {blob}},
         {"reqDebugEvent", 1, -1, {content}},
         {"reqLoadingEvent_Protobuf", 6, -1, {blob}}}};
    // Stores a pointer to the entry in moduledefs, under the module's id 1. The entry must stay
    // where it is from now on, and a copy of the whole EntityDef would still point into the first
    // one.
    idmoduledefs[account.id] = &account;
}
