/*
 * Shows a board of cards for cats whose stars or closeness have gone up, each card made from a
 * text such as "12#3". DoOnEntering sizes the board, has the list build its cards, and then starts
 * the entrance, which turns over those on the first page one by one. After that revealed_ is set,
 * so that cards built later come face up, and a list of more than two rows scrolls to its end.
 * Gifts passed along are shown once the menu has closed.
 */
#include "game/cats/menus/QuickStarUpResultMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Figure.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int rowLength = 8, shownRows = 2;
constexpr Vec2 card{92, 132}, gap{10, 10}, frame{74, 72};
}  // namespace

void CatStarUpResultCard::InitData_CatUpResultCard(const std::string& entry, bool isCloseness) {
    const std::vector<std::string> fields = MyStringUtil::Split(entry, '#');
    const int catId = MyJsonUtils::ParseInt(fields.at(0));
    // The reward carries the cat's id with a count of 0. Since _InitData is empty in this class,
    // the face, the name and the number are filled in below: "12#3" gives cat 12 and the text "3".
    InitData(RewardItem(RewardType::CatPiece, std::to_string(catId), 0));
    GameObject& content = Need("Content");
    CatCards::ShowFace(content, catId);
    content.Need<Text>("Desc").SetText(CatCards::NameOf(catId));
    content.Need("StarMark").SetActive(!isCloseness);
    content.Need("HeartMark").SetActive(isCloseness);
    content.Need<Text>("Star").SetText(fields.at(1));
}

LoopScroll& QuickStarUpResultMenu::List() const { return Need<LoopScroll>("Content/RwdTip/ScrollRect"); }

void QuickStarUpResultMenu::InitData() {
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_common_getRewards});
}

void QuickStarUpResultMenu::DoOnEntering(const Args& args) {
    catList = Arg<std::vector<std::string>>(args, 0).value_or(std::vector<std::string>());
    menuType = Arg<int>(args, 1).value_or(StarUp);
    if (const auto gifts = Arg<MyJsonUtils::ItemCounts>(args, 2).value_or(MyJsonUtils::ItemCounts()); !gifts.Empty())
        AddEvent_AfterExit(&Data<PlayerCatsData>(), [gifts] {
            std::vector<RewardItem> rewards;
            for (const auto& [itemID, count] : gifts) rewards.emplace_back(RewardType::Item, itemID, count);
            PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
        });
    Need<Text>("Content/RwdTip/Title/Text").SetText(menuType == ClosenessUp ? "好感度提升啦" : "星级提升啦");
    // This comes before Show, as it sets how many cards the list puts side by side. revealed_ must
    // be false by then too, because the row callback reads it.
    CheckContentSize();
    revealed_ = false;
    List().Show(static_cast<int>(catList.size()), Showing(), [this](GameObject& row, int i) {
        row.Need<CatStarUpResultCard>().InitData_CatUpResultCard(catList[i], menuType == ClosenessUp);
        if (revealed_) row.Need("Content").SetLocalScale(1);
    });
    PlayEntrance();
}

// The board grows with the cats, up to two rows; a few stand in its middle.
void QuickStarUpResultMenu::CheckContentSize() {
    // 5 cats give 5 columns and 1 row, 20 give 8 and 2, and an empty list still counts as one
    // column. Further rows are reached by scrolling.
    const int count = static_cast<int>(catList.size()), columns = std::clamp(count, 1, rowLength), rows = count > rowLength ? shownRows : 1;
    // Gaps lie between cells, so there is one fewer than cells: 3 by 1 cards take 3 * 92 + 2 * 10
    // = 296 by 132.
    const auto room = [](Vec2 cells) { return Vec2{card.x * cells.x + gap.x * (cells.x - 1), card.y * cells.y + gap.y * (cells.y - 1)}; };
    const float across = static_cast<float>(columns), down = static_cast<float>(rows);
    // The board keeps room for four cards at least. One cat gives 398 + 74 = 472 by 132 + 72 =
    // 204, while its list is 92 by 132.
    Need("Content/RwdTip").SetSizeDelta(room({std::max(across, 4.0f), down}) + frame);
    List().across = columns;
    List().Object().SetSizeDelta(room({across, down}));
}

void QuickStarUpResultMenu::PlayEntrance() {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_common_getRewards);
    GameObject &board = Need("Content"), &light = Need("LightSpine");
    board.SetLocalScale(1);
    light.SetLocalScale(0);
    Sequence(Showing()).Append(Tween::Scale(light, 1, 0.4f).With(Ease::OutBack));
    Sequence entrance(Showing());
    entrance.Append(CommonAnimation::DoRewardEnterAni(board)).AppendCall([this] {
        auto& cat = Need<SkeletonGraphic>("Content/RwdTip/CatSpine");
        cat.Play(0, "Success", false);
        cat.Queue(0, "Happy", true);
    }).Wait(0.1f);
    constexpr float turnFrames = 2;
    const int count = static_cast<int>(catList.size()), rows = (count + rowLength - 1) / rowLength;
    // Cards follow each other after 2 frames, or after 1 if there are more than 16 cats.
    const float between = turnFrames / CommonAnimation::frameRate / (count > shownRows * rowLength ? 2 : 1);
    // This needs the cells that Show has built. Their turns are appended to the entrance, so the
    // first waits for the board to arrive and the cat to cheer.
    for (int i = 0; i < List().ShownEnd(); ++i)
        if (GameObject* shown = List().CellAt(i)) entrance.AppendCall([shown = Ref<GameObject>(shown)] { shown->Need<CatStarUpResultCard>().DoShow(turnFrames); }).Wait(between);
    entrance.Wait(turnFrames / CommonAnimation::frameRate).OnComplete([this, count, rows, work = Work()] {
        // Set before RefreshCells, so that rows filled from here on get their content at full
        // scale instead of waiting for a turn that has passed.
        revealed_ = true;
        if (rows <= shownRows) return;
        List().RefreshCells();
        // 17 cats make 3 rows, hence 500 + 100 * 2 = 700. The callback holds Work() until the
        // scrolling is done.
        List().ScrollToCell(count - 1, 500 + 100 * static_cast<float>(rows - 1), Showing(), [work] {});
    });
}
