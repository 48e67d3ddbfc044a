/*
 * Shows a queue of news entries on one pooled board and pays out their gold as the player taps
 * through. InitBoard takes the entries and opens the first; each tap raises the entry's signal,
 * plays the coins if there is gold, then folds the board away and unfolds it with the next entry.
 * The current index, the gold amount and the animation flag are shared by all these steps. After
 * the last entry the board and its award cells go back to the pool.
 */
#include "game/hotel/CommonBoard.h"

#include <algorithm>
#include <utility>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "engine/Controls.h"
#include "game/building/RoomsData.h"
#include "game/items/CommonMoneyAnitip.h"
#include "game/items/ItemPictures.h"
#include "lib/Log.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *templates = "/Common/CommonEventBoard", *boardName = "CommonEventRwd", *awardName = "CommonBoardAwd";
}

CommonBoard_AutoAdvAwd::CommonBoard_AutoAdvAwd(MyJsonUtils::ItemCounts awards, const Owner& owner, std::function<void()> onClick) {
    TitleName = "CB_Title_2";
    Description = "快来康康猫咪们都收集到了什么好东西~ 哇塞！金色传说！";
    AwardsList = std::move(awards);
    ClickButton.Add(owner, std::move(onClick));
}

CommonBoard_Rent::CommonBoard_Rent(std::int64_t startTime, int rent, const Owner& owner, std::function<void()> onClick) {
    TitleName = "CB_Title_1";
    Description = "只要有越来越多的猫猫住在旅馆里，\n就能获得越来越多的“鱼饼干”哦~";
    const std::int64_t longest = Data<RoomsData>().GetMaxRentTime();
    // Held between zero and the longest rent time: a start in the future counts as 0 seconds, and
    // with a limit of 7200 a wait of 9000 shows as 7200. The rent itself comes ready from the
    // caller and isn't cut here.
    PlacedTime = std::clamp<std::int64_t>(GameTimeManager::Now() - startTime, 0, longest);
    Money = rent;
    ClickButton.Add(owner, std::move(onClick));
}

void CommonBoard::InitBoard(GameObject& parentMenu, Entries entries) {
    // An empty queue must stop here, since LoadInfoByCurrent reads the entry at index 0 without a
    // check.
    if (entries.empty()) return Log::Warning("CommonBoard: nothing to show");
    CommonBoardGO = &ObjectPool::Instance().SpawnUnder(parentMenu, templates, boardName);
    infoToShow = std::move(entries);
    currentIdx = 0;
    InitGo();
    LoadInfoByCurrent();
    Enter();
}

void CommonBoard::InitGo() {
    CommonBoardGO->Need<CommonMoneyAnitip>("MoneyAniPage").InitData();
    // The buttons share one handler, so whichever of them the entry shows leads on in the same
    // way.
    for (const char* button : {"", "Get", "Ok"}) CommonBoardGO->Need<Button>(button).OnClick(this, [this] { ClickAndGoNext(); });
}

void CommonBoard::LoadInfoByCurrent() {
    const CommonBoardTypeRef& entry = *infoToShow[currentIdx];
    GameObject& board = Board();
    // The same board serves entry after entry, so whatever the previous one switched on is
    // switched off first, and its award cells are given back.
    for (const char* other : {"Content_rwd", "Content_placed", "Content_info"}) board.Need(other).SetActive(false);
    for (const char* other : {"Get", "Ok"}) CommonBoardGO->Need(other).SetActive(false);
    ObjectPool::Instance().UnspawnAllInSubPool(awardName);
    CommonUtils::SetSprite(board.Need<Image>("Title"), ResType::Lang_1, entry.TitleName);
    board.Need("TitleBg/Important").SetActive(entry.IsImportant);
    board.Need<Text>("Describe").SetText(entry.Description);
    CommonBoardGO->Need(entry.GetButtonGoName()).SetActive(true);
    // Cleared before the kind is known: a plain notice, or an award without gold, then skips the
    // coins in ClickAndGoNext.
    moneyNum = 0;
    // The kind is told by the entry's real class, not by GetBoardType.
    const auto* place = dynamic_cast<const CommonBoard_Place*>(&entry);
    CommonUtils::SetSprite(board.Need<Image>("Event"), ResType::Event, place ? 6 : 1);
    if (place) LoadPlace(*place);
    else if (const auto* award = dynamic_cast<const CommonBoard_Award*>(&entry)) LoadAward(*award);
    else board.Need("Content_info").SetActive(true);
}

void CommonBoard::LoadPlace(const CommonBoard_Place& entry) {
    GameObject& content = Board().Need("Content_placed");
    content.SetActive(true);
    content.Need<Text>("Money/Text").SetText(MyStringUtil::MoneyToText(entry.Money));
    content.Need<Text>("Text").SetText("放置经营时长 " + MyStringUtil::GetTimeNumberBySec(static_cast<int>(entry.PlacedTime)));
    moneyNum = entry.Money;
}

void CommonBoard::LoadAward(const CommonBoard_Award& entry) {
    GameObject& content = Board().Need("Content_rwd");
    content.SetActive(true);
    // Both counters start at "0" because the award list may hold neither gold nor treasure.
    content.Need<Text>("Money/Text").SetText("0");
    content.Need<Text>("Treasure/Text").SetText("0");
    for (const auto& [itemID, count] : entry.AwardsList) {
        if (itemID == Const::GoldId) {
            content.Need<Text>("Money/Text").SetText(MyStringUtil::MoneyToText(count));
            // Only gold feeds the coin animation; the other items are just shown.
            moneyNum = count;
        } else if (itemID == Const::CrystalId || itemID == Const::SnapperId) {
            content.Need<Text>("Treasure/Text").SetText(MyStringUtil::MoneyToText(count));
        } else {
            Log::Warning("ItemId : " + itemID);
            GameObject& cell = ObjectPool::Instance().SpawnUnder(content.Need("Awd/Viewport/Content"), templates, awardName);
            cell.Need<Image>("Image").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
            cell.Need<Text>("Text").SetText(std::to_string(count));
        }
    }
    CommonUtils::SetScrollRow(content.Need<ScrollView>("Awd"));
}

void CommonBoard::ClickAndGoNext() {
    // Taking the flag and testing it in one step drops a second tap. It stays set through coins
    // and folding until Enter has unfolded the next entry.
    if (std::exchange(onPlayingAnim, true)) return;
    // A copy of the shared pointer keeps the entry alive while its own signal runs, even if a
    // handler lets go of the queue.
    const auto entry = infoToShow[currentIdx];
    Guard("CommonBoard", [&] { entry->ClickButton.Raise(); });
    if (moneyNum <= 0) return GoNext();
    auto& coins = CommonBoardGO->Need<CommonMoneyAnitip>("MoneyAniPage");
    coins.SetRewardInfo("1_" + std::to_string(moneyNum), {0, 0}, false);
    // The board goes on only when the coins have finished, so the next entry can't replace the
    // amount while it is being paid.
    coins.DoAni(this, [this, &coins] {
        coins.DoHideAni();
        GoNext();
    });
}

void CommonBoard::GoNext() {
    GameObject& board = Board();
    onPlayingSeq.Kill();
    onPlayingSeq = Sequence(this).Append(Tween::ScaleX(board, 1.21f, 0.1f)).Append(Tween::ScaleX(board, 0, 0.2f)).OnComplete([this] {
        if (!CommonBoardGO) return;  // its screen was torn down meanwhile
        // With two entries, index 0 becomes 1 and loads the second; the next round reaches 2 and
        // closes the board. The content changes while the board is folded to zero width.
        if (++currentIdx < infoToShow.size()) {
            LoadInfoByCurrent();
            return Enter();
        }
        ObjectPool::Instance().UnspawnAllInSubPool(awardName);
        ObjectPool::Instance().Unspawn(CommonBoardGO.Get());
    });
}

void CommonBoard::Enter() {
    GameObject& board = Board();
    // Starts at zero width and full height, so the entry unfolds sideways, overshoots to 1.21 and
    // settles at 1.
    board.SetLocalScale({0, 1});
    onPlayingAnim = true;
    onPlayingSeq.Kill();
    onPlayingSeq = Sequence(this).Append(Tween::ScaleX(board, 1.21f, 0.2f)).Append(Tween::ScaleX(board, 1, 0.2f)).OnComplete([this] { onPlayingAnim = false; });
}
