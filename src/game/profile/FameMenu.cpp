/*
 * Runs the hub around its tabs and fills the settings tab. On entering, FameMenu passes the wanted
 * tab on to the board; on leaving, it closes the level-up show before the board and has the
 * achievement dot checked again. HubSettingBoard wires its buttons once and reads its texts and
 * volumes at each showing.
 */
#include "game/profile/FameMenu.h"

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "engine/Controls.h"
#include "game/account/AccountServices.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/profile/FameEffectAnimation.h"
#include "sdk/GameSDKManager.h"

using AccountServices::Service;

void FameMenu::InitData() {
    Need<BaseTagMenu>("Board").InitData();
}
void FameMenu::DoOnEntering(const Args& args) {
    RefreshTabRD();
    // The value of PageMode is the number of the tab, 0 to 2; without an argument the identity tab
    // opens.
    Need<BaseTagMenu>("Board").DoOnEntering(static_cast<int>(Arg<PageMode>(args, 0).value_or(PageMode::Identity)));
}
void FameMenu::DoOnExiting() {
    Need<FameEffectAnimation>("LvUpEffect").Close();     // the phone's own way back leads past it
    Need<BaseTagMenu>("Board").DoOnExiting();
    Data<AchievementPlayerData>().CheckRD();
}
void FameMenu::RefreshTabRD() const { Need("Board/Tabs/Identity/RD").SetActive(Data<AchievementPlayerData>().CheckAchievementComplete()); }

// --- settings ---

void HubSettingBoard::InitData() {
    // The order is that of the buttons: Btn_0 opens the first service, Btn_5 the last. The
    // visibility rules below go by the same numbers, so moving an entry means changing them too.
    constexpr Service services[] = {Service::BugReport, Service::Help, Service::CustomerService, Service::ChatGroup, Service::Forum, Service::ProblemReport};
    for (std::size_t i = 0; i < std::size(services); ++i)
        Need<Button>("BtnList/Btn_" + std::to_string(i)).OnClick(this, [this, service = services[i]] { AccountServices::Open(service, Showing()); });
    const bool tried = GameSDKManager::IsSDKChannel(SDKChannel::Android_Test_10);
    // Customer service and chat group are hidden on the test channel; the forum shows on one
    // channel only.
    for (const char* button : {"BtnList/Btn_2", "BtnList/Btn_3"}) Need(button).SetActive(!tried);
    Need("BtnList/Btn_4").SetActive(GameSDKManager::IsSDKChannel(SDKChannel::Android_Taptap));
    Need<Button>("DeleteBtn").OnClick(this, [this] { AccountServices::AskToDelete(Showing()); });
    Need<Button>("QuitBtn").OnClick(this, [this] { AccountServices::AskToQuit(Showing()); });
}
void HubSettingBoard::DoOnShow() {
    const auto& player = Data<GamePlayerData>();
    Need<Text>("Info/ID").SetText(player.GetPlayerID());
    Need<Text>("Info/ServerVersion").SetText(player.GetServerVersion());
    Need<Text>("Info/ServerType").SetText(GameSDKManager::GetChannelName() + GamePlayerData::GetShortServerName(0));
    Need<Text>("Info/ClientVersion").SetText(GamePlayerData::GetClientVersion());
    AccountServices::BindVolumes(Need<Slider>("Music/Slider"), Need<Slider>("Effect/Slider"), Showing());
}
