/*
 * Draws the three orders of a day, keeps them on the device as one JSON record, and brings them
 * back at login if they are still today's. When the record is old, damaged or of the wrong length,
 * a new set is drawn. After midnight CheckDay draws again, set off by the end of a loading or by
 * the release of the screen's lock. Whether an order is done comes from CustomPlayerData, not from
 * the record. An order's index in the list is its slot, and the slot decides what kind it can be.
 */
#include "game/guests/GuestManager.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/QEventSystem.h"
#include "core/RandomDraws.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/guests/CustomPlayerData.h"
#include "game/messages/MessageManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/StoryHooks.h"

namespace {
constexpr int catSlot = 2;
constexpr const char* key = Const::Player_Prefab_CustomOrderData;

bool IsDone(int orderId) {
    const auto& done = Data<CustomPlayerData>().List_FinishedCustomerOrder;
    return std::find(done.begin(), done.end(), orderId) != done.end();
}

// Two draws, perhaps the same. What was drawn is gone for the others, as long as there is enough to choose from.
std::pair<std::string, std::string> GetTargetFromPool(std::vector<std::string>& pool) {
    constexpr std::size_t fewest = 4;
    const int count = static_cast<int>(pool.size()), first = Random::Range(0, count), second = Random::Range(0, count);
    const std::pair targets{pool[first], pool[second]};
    if (pool.size() > fewest) {
        pool.erase(pool.begin() + std::max(first, second));
        if (first != second) pool.erase(pool.begin() + std::min(first, second));
    }
    return targets;
}
}  // namespace

GuestManager& GuestManager::GetInstance() { return Manager<GuestManager>(); }

void GuestManager::InitData() {
    QEventSystem::GetInstance().Register(ClientMessageConst::MsgKey_OnUnlockACat, this, [this](int, const Json& unlocked) {
        // 0 and noCat mean that no cat is asking, so only the unlocking of the very cat that asks
        // leads to another choice.
        if (catCustomId <= 0 || unlocked["catId"].i32() != catCustomId) return;
        ChooseCat();
        SaveLocalCustomOrder();
    });
    QEventSystem::GetInstance().Register(KbeMessageKind::OnLoadingSuccess, this, [this](int, const Json&) { CheckDay(); });
}
void GuestManager::CheckDay() {
    if (orders.empty() || looking.Busy() || DateUtils::IsToday(drawnAt_)) return;
    FillTodayOrders();
    CheckCustomOrderRD();
}
void GuestManager::OnClear() {
    orders.clear();
    catCustomId = 0;
}

bool GuestManager::FinishStoryOrder() { return !storyHooks.isLocked("UnlockOrder"); }
CustomerOrderDataRef::Maker GuestManager::MakerOf(int slot) const {
    constexpr int newDays = 3;
    return {.isForStory = slot == 0 && beginsWithStory_, .isUserNewRegist = Data<TimePlayerData>().totalDays < newDays};
}
void GuestManager::ChooseCat() {
    catCustomId = Data<PlayerCatsData>().GetALockedCat();
    if (CustomerOrderDataRef* order = GetOrderData(catSlot); order && catCustomId == noCat) order->SetType(CustomerOrderType::S);
}

void GuestManager::ReadLocalCustomOrder() {
    OnClear();
    bool read = false;
    try {
        read = ReadToday();
    } catch (const std::exception& e) {
        Log::Warning(std::string("The day's orders are damaged: ") + e.what());
    }
    // After an exception some orders may have been read already; FillTodayOrders clears them
    // before it draws.
    if (!read) return FillTodayOrders();
    if (catCustomId == 0) ChooseCat();
    SaveLocalCustomOrder();
}
bool GuestManager::ReadToday() {
    const std::optional<Json> saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(key);
    if (!saved || !DateUtils::IsToday((*saved)["time"].i64()) || (*saved)["orders"].size() != orderCount) return false;
    // MakerOf reads this, so it has to be set before the first order is made.
    beginsWithStory_ = (*saved)["beginsWithStory"].boolean(!FinishStoryOrder());
    for (const Json& record : (*saved)["orders"]) {
        // The size is taken before the new order is added, so it is that order's own slot: 0, then
        // 1, then 2.
        CustomerOrderDataRef& order = orders.emplace_back(record.str(), MakerOf(static_cast<int>(orders.size())));
        order.isSubmit = IsDone(order.orderId);
    }
    catCustomId = (*saved)["catId"].i32();
    drawnAt_ = (*saved)["time"].i64();
    return true;
}
void GuestManager::SaveLocalCustomOrder() const {
    Json records = Json::array();
    for (const CustomerOrderDataRef& order : orders) records.push(order.ToString());
    PlayerPrefabsUtil::SavePlayerData(key, Json::object({{"time", DateUtils::GetNowTimeUnix()}, {"orders", records}, {"catId", catCustomId}, {"beginsWithStory", beginsWithStory_}}).dump());
}

// Each slot may have the first pick of the pool.
void GuestManager::FillTodayOrders() {
    const int page = Data<CollectGamePlayerData>().GetLatestUnlockPageId(CollectType::Main);
    const auto* limits = Table<CustomLoader>().GetOrderPoolPoolAtPage(page);
    OnClear();
    drawnAt_ = DateUtils::GetNowTimeUnix();
    beginsWithStory_ = !FinishStoryOrder();
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_VisitorCatStep, -1);
    // With no goods to draw from the day has no orders: Shown gives 0, GetOrderData gives null,
    // and the saved record stays as it was.
    if (!limits || limits->pool.empty() || limits->materialPool.empty()) return;
    std::vector<std::string> pool = limits->pool;
    std::vector<int> slots(orderCount);
    std::iota(slots.begin(), slots.end(), 0);
    CommonUtils::MyShuffleList(slots);
    for (const int slot : slots) orders.push_back(Draw(slot, *limits, pool));
    // Drawn in the shuffled order 2, 0, 1, the orders have the ids 3, 1, 2; sorting puts each back
    // at the index of its slot.
    std::sort(orders.begin(), orders.end(), [](const auto& a, const auto& b) { return a.orderId < b.orderId; });
    SaveLocalCustomOrder();
}
// The first slot is S, the second M or L by materialPercent, and the third C if a cat is still
// locked and the draw with catOrders succeeds, otherwise S. catCustomId is set even when the third
// becomes S. An M order asks for one material twice and takes nothing from the pool.
CustomerOrderDataRef GuestManager::Draw(int slot, const CustomerOrderLimitConfigData& limits, std::vector<std::string>& pool) {
    constexpr float catOrders = 0.7f;
    CustomerOrderType type = CustomerOrderType::S;
    if (slot == 1) type = CommonUtils::IsSuccessWithPercent(limits.materialPercent) ? CustomerOrderType::M : CustomerOrderType::L;
    if (slot == catSlot) {
        catCustomId = Data<PlayerCatsData>().GetALockedCat();
        if (catCustomId != noCat && CommonUtils::IsSuccessWithPercent(catOrders)) type = CustomerOrderType::C;
    }
    const std::string& material = Random::Any(limits.materialPool);
    const auto [first, second] = type == CustomerOrderType::M ? std::pair(material, material) : GetTargetFromPool(pool);
    CustomerOrderDataRef order(slot + 1, type, first, second, MakerOf(slot));
    order.isSubmit = IsDone(order.orderId);
    return order;
}

CustomerOrderDataRef* GuestManager::GetOrderData(int slot) { return slot < static_cast<int>(orders.size()) ? &orders[slot] : nullptr; }
// Never more than there are orders, and so 0 before the login, which keeps begin() + Shown()
// within the list.
int GuestManager::Shown() const { return std::min(static_cast<int>(orders.size()), FinishStoryOrder() ? orderCount : 1); }
bool GuestManager::AnyOrderCanSubmit() const {
    return std::any_of(orders.begin(), orders.begin() + Shown(), [](const CustomerOrderDataRef& order) { return order.CanSubmit(); });
}
void GuestManager::CheckCustomOrderRD() const {
    MessageManager::GetInstance().Set(RD_18(), AnyOrderCanSubmit());
}

void GuestManager::OnCollectGameStart() {
    for (int slot = 0; slot < Shown(); ++slot) GetOrderData(slot)->OnCollectGameStart();
}
// The pointers lead into orders, so they hold only until the orders are cleared, drawn or read
// again.
std::vector<const CustomerOrderDataRef*> GuestManager::OnCollectGameEnd() {
    std::vector<const CustomerOrderDataRef*> grown;
    for (int slot = 0; slot < Shown(); ++slot)
        if (CustomerOrderDataRef* order = GetOrderData(slot); order->OnCollectGameEnd()) grown.push_back(order);
    return grown;
}
