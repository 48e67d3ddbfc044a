/*
 * Connects the hall's buttons to the screens they open, and slides them away and back for photo
 * mode. Bind comes first: it sets the taps and stores where each sliding node rests, in the order
 * of the slides table, which Slide later reads by the same index. DoOnEntering then puts the nodes
 * in place without a visible slide. HideUI and UnHideUI both go through Slide, which keeps a
 * single sequence, so a new slide replaces the one before. The handlers for inviting, feeding and
 * the disco check their conditions first and tell the player what is missing.
 */
#include "game/hotel/hall/IndoorButtonsAndMsg.h"

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/hotel/UIIndoor.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/minigame/DiscoMenu.h"
#include "game/story/NewStoryLoader.h"
#include "net/GameKbeManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr const char *ball = Const::DiscoBall, *discoTitle = "确定使用Disco?";
struct Slides {
    const char* node;
    Vec2 way;
};
// The way each node leaves: {-1, 0} towards negative x, {0, 1} towards positive y. Slide
// multiplies it by the distance.
constexpr Slides slides[] = {{"INFOBar", {0, 1}},      {"GoCatArrange", {0, 1}},  {"FitmentBtn", {0, 1}},    {"ShoppingMenuBtn", {0, 1}}, {"Quit", {-1, 0}},
                             {"FurntureBtn", {-1, 0}}, {"GoKitchenBtn", {-1, 0}}, {"GoRozuzBtn", {-1, 0}}, {"Promotion", {-1, 0}},      {"GoNewMiniGame", {-1, 0}},
                             {"GoRichCat", {-1, 0}},  {"InteractUI", {1, 0}},   {"Right", {1, 0}},          {"EventBar", {-1, 0}}};
}  // namespace

void IndoorButtonsAndMsg::Bind() {
    GameObject& buttons = _uiindoor.Need("UIButton");
    const auto onTap = [&](GameObject& node, std::function<void()> action) { node.Need<Button>().OnClick(&_uiindoor, std::move(action)); };
    // A button whose menu doesn't exist is hidden. The tap handler copies args but keeps menu as a
    // bare pointer, so it must be a string that outlives Bind, such as a literal.
    const auto opens = [&](const char* path, const char* menu, const Args& args = {}) {
        GameObject& node = buttons.Need(path);
        node.SetActive(SceneManager::HasMenu(menu));
        onTap(node, [menu, args] { SceneManager::GetInstance().PushUIPanel(menu, args); });
    };
    opens("GoCatArrange", "CatArrangeMenu", {OwnedCall<>(&_uiindoor, [this] { _uiindoor.JumpToRoom("1_1"); })});
    opens("Right/GoCustomerOrder", "CustomerOrderMenu");
    opens("Right/GoCustomerInvite", "CustomerInviteMenu");
    // The call above settles whether the button is seen; the tap itself has to go through
    // GoCustomerInvite, which checks the hour.
    onTap(buttons.Need("Right/GoCustomerInvite"), [this] { GoCustomerInvite(); });
    onTap(buttons.Need("INFOBar/Fame/IconNode"), [] { SceneManager::GetInstance().PushUIPanel("Achievement/AchievementMenu"); });
    onTap(buttons.Need("INFOBar/Popularity"), [] { SceneManager::GetInstance().PushUIPanel("SellingCountMenu"); });
    onTap(buttons.Need("InteractUI/DiscoBall/Close"), [this] { GoDisco(); });
    onTap(buttons.Need("InteractUI/Photo/Close"), [this] { GoPhoto(); });
    onTap(buttons.Need("InteractUI/Feed"), [] { GoFeed(); });
    onTap(_uiindoor.Need("PhotoBtn"), [this] { GoPhoto(); });
    // Must be read while the nodes are at rest. Positions taken during a slide would become the
    // new resting places.
    for (const Slides& one : slides) places_.push_back(buttons.Need(one.node).AnchoredPosition());
}

void IndoorButtonsAndMsg::DoOnEntering() {
    photoMode = false;
    _uiindoor.Need("PhotoBtn").SetActive(false);
    // The slide back is started and completed at once, so the buttons are in place even if the
    // hall was left in photo mode. No callback is given, so CheckOtherPanel isn't run as it is by
    // UnHideUI.
    Slide(false, nullptr);
    seq_UI_ShowHide.Complete();
    _uiindoor.Need("UIButton/InteractUI/Feed").SetActive(NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_Kitchen));
}

void IndoorButtonsAndMsg::RefreshButtons() const {
    _uiindoor.Need("UIButton/InteractUI/DiscoBall/Off").SetActive(!Data<ItemPlayerData>().IsHaveItem(ball));
    const std::string left = std::to_string(NewMiniGamePlayerData::Get().GetLeftPlayCount()), all = std::to_string(NewMiniGameLoader::Get().eventCount);
    _uiindoor.Need<Text>("UIButton/GoNewMiniGame/Content/Word").SetText("游戏 " + left + "/" + all);
}
void IndoorButtonsAndMsg::SetVisitorCatLeaveTipBtn(int visitorStep) {
    // Any step other than 1 brings back the order button, with picture, word and tap changed
    // together.
    const bool message = visitorStep == 1;
    GameObject& button = _uiindoor.Need("UIButton/Right/GoCustomerOrder");
    button.Need<Image>("Content/Icon").SetSprite(Pictures::Find(message ? "indoor/btn_invite" : "indoor/btn_order"));
    button.Need<Text>("Content/Word").SetText(message ? "留言" : "订单");
    button.Need<Button>().OnClick(&_uiindoor, [message] { SceneManager::GetInstance().PushUIPanel(message ? "Indoor/VisitorCatLeaveTip" : "CustomerOrderMenu"); });
}

void IndoorButtonsAndMsg::GoCustomerInvite() const {
    const GameDate now = DateUtils::GetNowTimeDateTime();
    // Closed from 23:30 to 4:59; at 23:29 and at 5:00 the menu still opens.
    if (now.hour < 5 || (now.hour == 23 && now.minute >= 30)) return SceneManager::ShowCommonLineTip("已经很晚啦，顾客都在休息。");
    SceneManager::GetInstance().PushUIPanel("CustomerInviteMenu");
}

// Who was tapped last is hungry.
void IndoorButtonsAndMsg::GoFeed() {
    // The test is for a seat, not for an id, so a cat that has left since it was tapped is turned
    // down as well.
    if (IndoorManager::FindSeatByCatId(IndoorManager::CatToInviteOrFeed) == IndoorManager::noSeat) return SceneManager::ShowCommonLineTip("先摸摸想喂的猫咪吧~");
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Feed);
}
void IndoorButtonsAndMsg::GoDisco() const {
    constexpr const char* show = "DiscoMenu";
    // The ball jumps at each tap, even if one of the checks below then refuses the show.
    CommonAnimation::DoJumpAni(_uiindoor.Need("UIButton/InteractUI/DiscoBall"));
    if (!Data<ItemPlayerData>().IsHaveItem(ball)) return SceneManager::ShowCommonLineTip("目前没有Disco球，不能进行猫咪表演喔~");
    if (IndoorManager::GetAllCatInDoor().empty()) return SceneManager::ShowCommonMSGBox(discoTitle, "房间猫咪数量不足！");
    if (!SceneManager::HasMenu(show)) return void(SceneManager::GetInstance().PushUIPanel(show));  // says so, and the ball stays in the bag
    BaseCommonMSGType options(_uiindoor.Showing(), [this] {  // the ball and what the show brings in one batch; it is shown at the end
        auto& bag = Data<ItemPlayerData>();
        constexpr int dances = 6;                        // of achievements
        const auto taken = bag.UseItem(ball, 1, ItemUsage::DiscoBall, _uiindoor.Showing(), nullptr, nullptr, true);
        GameKbeManager::GetInstance().With(taken.front(), [&] {
            // The show opens from this callback and not right after the request, so it waits until
            // AddItem has reported back.
            bag.AddItem(DiscoMenu::souvenir, 1, ItemUsage::DiscoBall, _uiindoor.Showing(), [this](const Json&) {
                SceneManager::GetInstance().PushUIPanel(show, {Ref<GameObject>(&_uiindoor.Need("RoomContent/Room/Content"))});
            });
            Data<AchievementPlayerData>().ReqUpdateAchievement(AchievementType::Develop, dances, 1, &bag);
        });
    });
    options.useCatHead = false;
    SceneManager::ShowCommonMSGBox(discoTitle, "剩余Disco球道具数为:" + std::to_string(Data<ItemPlayerData>().GetItemAmount(ball)), options);
}

void IndoorButtonsAndMsg::GoPhoto() {
    // Both photo buttons come here, so one tap enters the mode and the next leaves it.
    photoMode = !photoMode;
    if (photoMode) HideUI();
    else UnHideUI();
    _uiindoor.touchManager->stopInteract();
    _uiindoor.Need("PhotoBtn").SetActive(photoMode);
    // exchange runs only when photoMode is true, so leaving the mode can't use up the single
    // explanation.
    if (photoMode && !std::exchange(hasExplained_, true)) SceneManager::ShowCommonLineTip("点一下猫咪，就能给它拍照~");
}

// Hidden ones take no touches, and are not in the picture.
void IndoorButtonsAndMsg::HideUI(std::function<void()> onComplate) {
    // The parent is switched off only at the end, or the slide would not be seen. Slide switches
    // it on again for the way back.
    Slide(true, [this, onComplate = std::move(onComplate)] {
        _uiindoor.Need("UIButton").SetActive(false);
        if (onComplate) onComplate();
    });
}
void IndoorButtonsAndMsg::UnHideUI() {
    Slide(false, [this] { _uiindoor.CheckOtherPanel(); });
}
void IndoorButtonsAndMsg::Slide(bool out, std::function<void()> done) {
    constexpr float time = 0.3f, way = 420;
    GameObject& buttons = _uiindoor.Need("UIButton");
    buttons.SetActive(true);
    seq_UI_ShowHide.Kill();
    seq_UI_ShowHide = Sequence(_uiindoor.Showing());
    // Targets come from the stored resting places and not from where the nodes are now, so an
    // interrupted slide shifts nothing for good. A node resting at x 100 with way {-1, 0} goes to
    // 100 - 420 = -320, and later back to 100.
    for (std::size_t i = 0; i < places_.size(); ++i) seq_UI_ShowHide.Insert(0, Tween::Move(buttons.Need(slides[i].node), places_[i] + slides[i].way * (out ? way : 0), time));
    if (done) seq_UI_ShowHide.OnComplete(std::move(done));
}
