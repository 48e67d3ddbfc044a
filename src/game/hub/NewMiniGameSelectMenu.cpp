/*
 * Shows a card for each game and starts it, either paid for or as a trial. InitData builds the
 * cards once, in the order of the loader's list, and RefreshAllInfo later only switches their
 * parts on and off by what the player has. A card carries its game's id as its name, which ties
 * together the tap paths, the refresh and the requests. Both ways into a game pass SatisfyRule and
 * end in StartGame.
 */
#include "game/hub/NewMiniGameSelectMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr const char* list = "Content/GameScrollView";

void StartGame(const std::string& miniGameID, bool trying) {
    // Any id other than those of the wooden men and the memory game opens the cat quiz, so a
    // further game needs its own branch here.
    const char* menu = miniGameID == NewMiniGameLoader::WoodenMenMiniGameID ? UIConstant::UI_Menu_WoodenMen : miniGameID == NewMiniGameLoader::MemoryMiniGameID ? UIConstant::UI_Menu_Memory : UIConstant::UI_Menu_GuessCat;
    SceneManager::GetInstance().PushUIPanel(menu, {trying});
}
// Otherwise the player is told why not.
bool SatisfyRule(const std::string& miniGameID) {
    if (miniGameID != NewMiniGameLoader::GuessCatMiniGameID) return true;
    // The quiz uses one cat for each question, so with a questionNum of 5 the player needs at
    // least 5 unlocked cats.
    const bool isEnough = Data<PlayerCatsData>().GetUnlockedCatsCount() >= NewMiniGameLoader::Get().guessCat.questionNum;
    if (!isEnough) SceneManager::ShowCommonLineTip("需要有5只以上猫猫才能进入哦！");
    return isEnough;
}
}  // namespace

void NewMiniGameSelectMenu::InitData() {
    OnTap("Content/ConversionBtn", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewMiniGameConversion); });
    for (const NewMiniGameCommonData& game : NewMiniGameLoader::Get().games) InitInfo(game.miniGameID);
}
void NewMiniGameSelectMenu::InitInfo(const std::string& miniGameID) {
    GameObject& card = *Templates::Instantiate("NewMiniGame/GameCard", Need<ScrollView>(list).content.Get());
    // The name must be set before the taps are registered, because their paths contain it: game
    // "2" is reached under ".../Content/2/EnterNode".
    card.name = miniGameID;
    // Not null, as InitData takes the id from the same list that GetGame searches.
    const NewMiniGameCommonData& game = *NewMiniGameLoader::Get().GetGame(miniGameID);
    card.Need<Text>("GameName").SetText(game.gameName);
    card.Need<Image>("IconImg").SetSprite(ResManager::GetSprite(ResType::NewMiniGameSelectBG, game.iconIndex));
    card.Need<Text>("UnlockNode/CostNum").SetText(MyStringUtil::MoneyToText(game.unlockCost.rewardItemNum));
    card.Need<Text>("EnterNode/CostNum").SetText(MyStringUtil::MoneyToText(game.enterCost.rewardItemNum));
    const std::string path = std::string(list) + "/Viewport/Content/" + miniGameID;
    // The id is captured by value, since the parameter is only a reference and the tap comes long
    // after this call.
    OnTap(path + "/UnlockNode", [this, miniGameID] {
        NewMiniGamePlayerData::Get().Req_UnlockNewMiniGame(miniGameID, Showing(), [this, work = Work()](const Json&) { RefreshAllInfo(); });
    });
    OnTap(path + "/EnterNode", [this, miniGameID] { OnClickEnterBtn(miniGameID); });
    OnTap(path + "/TryNode", [this, miniGameID] { OnClickTryBtn(miniGameID); });
}

void NewMiniGameSelectMenu::DoOnEntering(const Args&) {
    RefreshAllInfo();
    Need<ScrollView>(list).SetProgress(0);
}
void NewMiniGameSelectMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // Plays left, unlocks and paid marks may have changed in the menu that lay on top.
    RefreshAllInfo();
    // The games switch the music to their own, so the hall's is put back.
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_hotelMainMenu);
}
void NewMiniGameSelectMenu::RefreshAllInfo() {
    const NewMiniGamePlayerData& mine = NewMiniGamePlayerData::Get();
    Need<Text>("Content/Tip").SetText("今日剩余挑战次数 " + std::to_string(mine.GetLeftPlayCount()) + "次");
    for (GameObject* card : Need<ScrollView>(list).content->Children()) {
        const bool isUnlocked = mine.CheckGameUnlock(card->name);
        card->Need("UnlockNode").SetActive(!isUnlocked);
        card->Need("EnterNode").SetActive(isUnlocked);
        card->Need("TryNode").SetActive(isUnlocked);
        // A play that broke off can be continued for nothing, so the price gives way to the "GoOn"
        // sign.
        const bool goesOn = mine.IsPaid(card->name);
        for (const char* price : {"Word", "Coin", "CostNum"}) card->Need(std::string("EnterNode/") + price).SetActive(!goesOn);
        card->Need("EnterNode/GoOn").SetActive(goesOn);
    }
}

void NewMiniGameSelectMenu::OnClickEnterBtn(const std::string& miniGameID) {
    // Asked before the request, so that nobody pays for a game they can't start.
    if (!SatisfyRule(miniGameID)) return;
    NewMiniGamePlayerData::Get().Req_CostMoneyEnterNewMiniGame(miniGameID, Showing(), [miniGameID, work = Work()](const Json&) { StartGame(miniGameID, false); });
}
void NewMiniGameSelectMenu::OnClickTryBtn(const std::string& miniGameID) {
    const auto start = [miniGameID] {
        // The rule is tested only after the player agrees to the trial. No request is sent, so
        // neither gold nor a play is used.
        if (SatisfyRule(miniGameID)) StartGame(miniGameID, true);
    };
    SceneManager::ShowCommonMSGBox("试玩一下？", "试玩模式下可以不花费鱼饼干，进行无限次挑战哦~", {Showing(), start});
}
