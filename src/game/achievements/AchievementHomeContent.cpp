/*
 * Draws the profile card and answers its buttons. SetBaseInfo refills the whole card and is what
 * AchievementMenu calls when it shows or resumes it. It draws what is known at once, asks the
 * server for the play time, the achievement records and, if it is missing, the nickname, and draws
 * those parts again as the replies come. A new avatar or frame redraws only the header.
 */
#include "game/achievements/AchievementHomeContent.h"

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/achievements/AchievementMenu.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/items/ItemPictures.h"
#include "game/profile/FameMenu.h"
#include "game/sharing/ShareUtils.h"
#include "game/social/SocialPlayerData.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr const char* portraits = "SetPlayerIconMenu";
std::string Tile(AchievementType type) { return "AchievementList/AchievementHomeItem_" + std::to_string(static_cast<int>(type)); }
}  // namespace

void AchievementHomeContent::InitData(AchievementMenu& menu) {
    menu_ = &menu;
    // OnTap counts its paths from the menu, while Need in this class counts from the card itself:
    // "HomeContent/Head" there is "Head" here.
    const auto on = [&menu](const std::string& button, std::function<void()> act) { menu.OnTap("HomeContent/" + button, std::move(act)); };
    on("Head", [] { SceneManager::GetInstance().PushUIPanel(portraits); });
    // The name is read at the tap, not now, so that Rename sees whether there is one by then.
    on("PlayerName", [this] { Rename("SetNickNameMenu", Data<SocialPlayerData>().nickName); });
    on("HotelName", [this] { Rename("SetNameMenu", Data<RoomsData>().HotelName); });
    on("BtnList/Fame", [] { SceneManager::GetInstance().PushUIPanel("FameMenu", {FameMenu::PageMode::Fame}); });
    on("Share/ShareIconBG", [this] { Share(); });
    on("Share/CopyId", [] {
        CommonUtils::Copy(Data<GamePlayerData>().GetPlayerID());
        SceneManager::ShowCommonLineTip("复制成功");
    });
    for (const AchievementType type : achievementTypes) on(Tile(type), [this, type] { menu_->DoShowDetailContent(type); });
    for (const int change : {ClientMessageConst::OnReAvatar, ClientMessageConst::OnReFrame})
        QEventSystem::GetInstance().Register(change, this, [this](int, const Json&) { SetHeader(); });
    Data<SocialPlayerData>().onChanged.Add(this, [this] { SetHeader(); });
    QEventSystem::GetInstance().Register(ClientMessageConst::DoRenameHotelSuccess, this, [this](int, const Json&) {
        // A hidden card can skip this: SetBaseInfo reads the new name when the card is next shown.
        if (!Object().ActiveInHierarchy()) return;
        PopUp<UINewsBox>().DoShowNews("修改名字成功");
        SetBaseInfo();
    });
}

// As others see the player.
void AchievementHomeContent::SetHeader() {
    // An empty name shows a prompt instead, while an empty avatar or frame index leaves the
    // picture as it is.
    const SocialPlayerData& header = Data<SocialPlayerData>();
    Need<Text>("PlayerName/Text").SetText(header.nickName.empty() ? "给自己起个昵称" : header.nickName);
    if (!header.avatarIndex.empty()) Need<Image>("Head/Mask/Image").SetSprite(ItemPictures::GetAvaterSpriteById(header.avatarIndex));
    if (!header.frameIndex.empty()) Need<Image>("Head/HeadFrame").SetSprite(ItemPictures::GetAdvBonusSpriteById(header.frameIndex));
}
void AchievementHomeContent::SetBaseInfo() {
    SetHeader();
    SocialPlayerData& header = Data<SocialPlayerData>();
    // Hidden while the name is unknown, since the prompt would look as if the player had none. The
    // reply shows it again even when the name in it is empty; then the prompt is right, and a tap
    // leads to the first name.
    Need("PlayerName").SetActive(!header.nickName.empty());
    if (header.nickName.empty()) header.Req_ReadName(Data<GamePlayerData>().GetPlayerID_Int(), {menu_->Showing(), [this, &header](const Json& reply) {
        header.nickName = reply["playerName"].str();
        Need("PlayerName").SetActive(true);
        SetHeader();
    }});
    Need<Text>("HotelName/Text").SetText(Data<RoomsData>().HotelName);
    SetShareInfo();
    DoRefreshItem();
    // The tiles have just been drawn from the records at hand; the reply draws them a second time
    // with the fresh ones.
    Data<AchievementPlayerData>().ReqNowAchievementData({menu_->Showing(), [this] { DoRefreshItem(); }});
}
void AchievementHomeContent::SetShareInfo() {
    const GamePlayerData& player = Data<GamePlayerData>();
    Need<Text>("Share/Level").SetText("等级:   " + std::to_string(Data<HotelLevelPlayerData>().currentLevel));
    Need<Text>("Share/Server").SetText("服务器:   " + GamePlayerData::GetShortServerName(0));
    Need<Text>("Share/ID").SetText("玩家ID:   " + player.GetPlayerID());
    Need("Share/ShareIconBG").SetActive(!GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel));
    TimePlayerData& time = Data<TimePlayerData>();
    // Copied into the callback below, because the reply may come after this function has returned.
    const auto show = [this, &time] { Need<Text>("Share/Time").SetText("时长:   " + std::to_string(time.GetNowPlayTimeHour()) + "小时"); };
    show();
    time.ReqPlayTime(menu_->Showing(), [show](const Json&) { show(); });
}
void AchievementHomeContent::DoRefreshItem() {
    const AchievementPlayerData& achievements = Data<AchievementPlayerData>();
    for (const AchievementType type : achievementTypes) {
        GameObject& tile = Need(Tile(type));
        const bool waits = achievements.CheckAchievementComplete(type);
        tile.Need<Text>("Title").SetText(achievements.GetTitle(type));
        // One flag drives both looks, so they are never on together.
        tile.Need("CompleteState").SetActive(waits);
        tile.Need("NormalState").SetActive(!waits);
    }
}

// The first name is free.
void AchievementHomeContent::Rename(const char* menu, const std::string& name) const {
    // With no name yet the panel opens straight away; otherwise ask is handed to the ticket
    // dialog, which decides whether it runs.
    const auto ask = [menu] { SceneManager::GetInstance().PushUIPanel(menu, {1}); };
    if (name.empty()) return ask();
    const std::string question = "是否使用" + RewardItem(RewardType::Item, Const::ReNameTicketId, 1).GetRwdItemName() + "修改昵称？";
    // Compared as std::string, since two char pointers would compare by address. The hotel's menu
    // gets an empty question.
    PopUp<CommonUseItemMenu>().DoShow(Const::ReNameTicketId, menu_->Showing(), ask, [] {}, menu == std::string("SetNickNameMenu") ? question : "");
}
void AchievementHomeContent::Share() {
    PopUp<SharePageMenu>().ReqShare({"1", "澜岫物语", "快来跟我一起撸猫开旅馆吧！~", GameSDKManager::GetDownloadUrl()});
}
