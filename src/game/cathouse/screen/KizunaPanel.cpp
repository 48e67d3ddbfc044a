/*
 * Compares what the next bond level asks for with what the house has reached, and carries out the
 * level-up. Open builds a row from each entry that Requirements returns, and a tap on a row opens
 * its advice. The level-up button is governed by the house's own KizunaLvUpable, not by the rows.
 * Once the request is answered, a chain runs through the star-up menu, the exit of this menu, a
 * possible question about names, the rewards and a greeting in the room.
 */
#include "game/cathouse/screen/KizunaPanel.h"

#include <algorithm>
#include <cmath>

#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr const char* callFirst = "先把她召唤来，才能更亲近哦~";
bool IsGuest(const CatHouseData& house) { return !Data<PlayerCatsData>().CheckCat(house.catId); }  // on trial: nobody can give it a present yet
}  // namespace

void KizunaPanel::Open(const Args& args) {
    isOverDiary_ = Arg<bool>(args, 1).value_or(false);
    CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return;
    // The level is raised in the local data at once, so the lookups below already work with the
    // base level and don't wait for the reply.
    if (house->kizunaLv < CatHouseData::KizunaLvBase) {  // a house from before there were bonds
        house->kizunaLv = CatHouseData::KizunaLvBase;
        Houses().Req_KizunaLvUp(Menu().Showing());
    }
    auto& cat = Need<SkeletonGraphic>("CatChara");
    CommonUtils::SetCatSpine(cat, house->catId, true);
    cat.Play(0, "Idle_1", true);
    const auto* info = Table<CatsInfoLoader>().GetBaseInfo(house->catId);
    const auto level = Table<CatHouseLoader>().KizunaInfoDic.find(house->kizunaLv);
    const std::string name = level == Table<CatHouseLoader>().KizunaInfoDic.end() ? "" : level->second.name, lv = std::to_string(house->kizunaLv);
    Need<Text>("KizunaHint").SetText("目前你与 " + (info ? info->name : "") + " 之间的羁绊等级为 <color=#fb486e>" + name + "（" + lv + "级）</color>");
    GameObject& list = *Need<ScrollView>("ReqList").content;
    for (const Requirement& wish : Requirements(*house)) {
        GameObject& row = *Templates::Instantiate("CatHouse/Wish", &list);
        row.Need<Image>("Icon").SetSprite(Pictures::Find(wish.icon));
        row.Need<Text>("TitleText").SetText(wish.title);
        row.Need<Text>("ReqText").SetText(wish.progress);
        row.Need("SuccessHint").SetActive(wish.isMet);
        // The wish is copied into the handler, because the list it comes from is gone after the
        // loop.
        row.Need<Button>().OnClick(&row, [this, wish] { ShowAdvice(wish); });
    }
    // Button and hint exclude each other. The hint's text is picked in order: top level first,
    // then a guest that must be summoned, then the general advice to spend more time together.
    const bool isTop = house->kizunaLv >= Table<CatHouseLoader>().kizunaLvMax;
    Need("Btn_LvUp").SetActive(!isTop && house->KizunaLvUpable());
    Need("LvUpHint").SetActive(isTop || !house->KizunaLvUpable());
    Need<Text>("LvUpHint/Text").SetText(isTop ? "已达到最高羁绊等级了喵~" : IsGuest(*house) ? callFirst : CatsInfoLoader::ToldOf(house->catId, "再多陪陪它吧"));
    Need<Button>("Btn_LvUp").OnClick(this, [this] { OnClickLvUpBtn(); });
    Need<Button>("LvUpHint").OnClick(this, [this] {
        // Asks the same question as the backdrop: over the diary the call itself switches back to
        // the note panel and returns false, so the menu stays open.
        if (LeavesByBackdrop()) Menu().Close();
    });
    Need("Advice").SetActive(false);
    Need<Button>("Advice").OnClick(this, [this] { Need("Advice").SetActive(false); });
}
bool KizunaPanel::LeavesByBackdrop() {
    if (isOverDiary_) Menu().SetPanel({CatHouseMenu::Panel::note});
    return !isOverDiary_;
}
void KizunaPanel::ShowAdvice(const Requirement& wish) const {
    Need<Image>("Advice/Board/Icon").SetSprite(Pictures::Find(wish.icon));
    Need<Text>("Advice/Board/Title").SetText(wish.title);
    Need<Text>("Advice/Board/Text").SetText(CatsInfoLoader::ToldOf(Houses().NowCatHouseData()->catId, wish.advice));
    Need("Advice").SetActive(true);
    CommonAnimation::DoShowEx(Need("Advice/Board"));
}

// What people live on is another matter.
std::vector<KizunaPanel::Requirement> KizunaPanel::Requirements(const CatHouseData& house) const {
    std::vector<Requirement> wishes;
    // The needs are stored under the level they lead to: at level 4 the entry for 5 is read. Past
    // the last level there is none, and the list stays empty.
    const auto next = Table<CatHouseLoader>().KizunaInfoDic.find(house.kizunaLv + 1);
    if (next == Table<CatHouseLoader>().KizunaInfoDic.end()) return wishes;
    const CatHouseLoader::KizunaLvInfo& need = next->second;
    const bool isCat = CatsInfoLoader::IsCat(house.catId);
    const std::string who = isCat ? "猫咪" : CatCards::NameOf(house.catId);
    struct Row {
        std::string title;
        const char* icon;
        int have, wanted;
        const char *unit, *advice;
        bool countsOn = false;  // also past what is wanted
    };
    // Mood is a fraction, so it is capped at 100 and rounded, while the need is rounded up: 79.6
    // against 79.2 becomes 80/80 and counts as met. The other rows compare whole numbers. Cats and
    // people share the counters and differ in wording and icon.
    const Row rows[] = {
        {isCat ? "猫猫心情" : "心情", "need_mood", static_cast<int>(std::lround(std::min(100.0, house.CuledMood()))), static_cast<int>(std::ceil(need.moodReq)), "", "吃饱、喝足、有人陪，心情就会慢慢好起来。记得晚上替它关灯。", true},
        {"好感度等级", "need_love", Data<PlayerCatsData>().GetCatTempData(house.catId).closenessLv, need.loveLvReq, "级", IsGuest(house) ? callFirst : "送它礼物，喂它吃饭，陪它玩。在猫咪册里可以看到好感度。", true},
        {isCat ? "猫咪吃饭" : "吃薯片", "need_eat", house.eatAmount, need.eatReq, " 次", isCat ? "点一下饭碗，把它装满。饿了它自己会去吃。" : "点一下饭碗，把碗装满。饿了自己会去吃。"},
        {isCat ? "猫咪喝水" : "喝饮料", "need_drink", house.drinkAmount, need.drinkReq, " 次", "点一下水碗，换上喜欢的口味。渴了自己会去喝。"},
        {isCat ? "猫咪上厕所" : house.catId == CatsInfoLoader::RedBean ? "看电视" : "做运动", isCat ? "need_litter" : "need_play", house.shitAmount, need.shitReq, " 次", isCat ? "点一下猫砂盆，收拾干净了它才肯去。这种事，猫是有讲究的。" : "点一下要用的东西，收拾好了，自己就会去。"},
        {"日记本与" + who + "聊天", "need_talk", house.ansAmount, need.ansReq, " 次", "翻开日记，回一回上面的话。有人每天都在等你的回信。"},
        {"陪伴" + who + "散心", "need_trip", house.tripUpdateAmount, need.tripReq, " 分钟", "点左边的“散心”，一起去坐一坐。什么都不做，也算数。", true},
        {isCat ? "陪猫咪玩逗猫棒" : "玩雷帝逗豆棒", "need_play", house.playAmount, need.playReq, " 次", "点一下房间里的它，拿起逗猫棒晃一晃。"},
        {isCat ? "给猫咪梳毛" : "使用雷帝擦脸巾", "need_brush", house.brushAmount, need.brushReq, " 次", "点一下房间里的它，用刷子轻轻地来回梳。"},
    };
    const auto add = [&wishes](const Row& row) {
        // A need of 0 means that this level doesn't ask for it, so no row appears.
        if (row.wanted < 1) return;
        // With 7 done and 5 wanted, a plain row shows 5/5 and one with countsOn 7/5. Whether it is
        // met is judged by the true number in both cases.
        const int shown = row.countsOn ? row.have : std::min(row.have, row.wanted);
        // The advice is kept as a bare pointer, so it has to be a literal or another string that
        // lives as long as the program.
        wishes.push_back({row.title, std::string("CatHouse/") + row.icon, "达到 " + std::to_string(shown) + "/" + std::to_string(row.wanted) + row.unit, row.have >= row.wanted, row.advice});
    };
    std::ranges::for_each(rows, add);
    for (const RewardItem& goods : need.exList) {
        // Goods are counted from the player's items, not from the house, so one stock can satisfy
        // the rows of several cats.
        const int have = Data<ItemPlayerData>().GetItemAmount(goods.rewardItemID);
        if (goods.rewardItemNum > 0) wishes.push_back({"提供" + goods.GetRwdItemName(), "Item_AdvBonus/" + goods.rewardItemID, "收集 " + std::to_string(std::min(have, goods.rewardItemNum)) + " / " + std::to_string(goods.rewardItemNum) + " 个", have >= goods.rewardItemNum, "探险、农场和商店里都找得到。提升羁绊的时候会送给它。"});
    }
    // Added apart from the table so that it comes after the goods.
    add({"发现小秘密", "need_secret", house.SecretsFound(), need.secretReq, "条", "日记里带着问号的话，点一点，它就说漏嘴了。"});
    return wishes;
}

// Friends need names for each other: the cat has a question for the player.
void KizunaPanel::AskForName() {
    // At most one story is added per call. The general name comes first, from SetDefaultNameLv on
    // and while it is still empty; if that doesn't apply, this cat's special name gets its turn.
    CatHouseData* house = Houses().NowCatHouseData();
    if (Houses().defaultNickName.empty() && house->kizunaLv >= CatHouseLoader::SetDefaultNameLv) house->AddStory(Table<CatHouseLoader>().GetStory(Table<CatHouseLoader>().SetDefaultNickNameStory));
    else if (house->myNickName.empty() && Houses().CanSetSpecialNickNameEvent()) house->AddStory(Table<CatHouseLoader>().GetStory(Table<CatHouseLoader>().SetSpecialNickNameStory));
}
void KizunaPanel::OnClickLvUpBtn() {
    CatHouseMenu& menu = Menu();
    // The reply works with the menu and not with this panel. The after-exit event has to be
    // registered before the star-up menu is pushed, since closing that one calls DoExit, which
    // leads to the event.
    Houses().Req_KizunaLvUp(menu.Showing(), [&menu, work = menu.Work()](const Json& reply) {
        FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/cd_frendshipLvUp");
        const auto greet = [] {
            if (Garden* garden = Garden::Instance()) garden->Room().Greet();
        };
        menu.AddEvent_AfterExit(&Houses(), [greet, rewards = MyJsonUtils::ReadRewardItemList(reply, "rwd")] {
            AskForName();
            // The greeting comes last in either case: at once without rewards, otherwise when the
            // reward menu is done.
            if (rewards.empty()) greet();
            else PopUp<CommonShowRewardMenu>().DoShowAni(rewards, &Houses(), greet);
        });
        const OwnedCall<> seen(menu.Showing(), [&menu] { menu.DoExit(); });
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatStarUp, {Houses().NowCatHouseData()->catId, Json(), seen});
    });
}
