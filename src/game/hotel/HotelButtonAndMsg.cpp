/*
 * Wires the hotel screen's buttons to their menus and keeps its notices, street figures and offers
 * up to date. The constructor attaches the click handlers once; the refresh methods then decide
 * what is visible and how the figures look, from player data and unlocked features. Notices work
 * through messages: CheckRefreshMsg asks for them to be sent, each ImportantObj picks those with
 * its own index, and a finished change asks for another round. A tap on a notice opens the panel
 * named in its table row.
 */
#include "game/hotel/HotelButtonAndMsg.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/activity/ActivityLoader.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collection/CollectionPlayerData.h"
#include "game/mail/MailPlayerData.h"
#include "game/messages/MessageLoader.h"
#include "game/messages/MessageManager.h"
#include "game/store/QuickStoreMenus.h"
#include "game/store/StorePlayerData.h"
#include "game/store/TimeGifts.h"
#include "game/story/NewStoryLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/menus/UIFromPath.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int normalActivities = 0, subActivities = 2;  // groups of the activity menu
constexpr int crystalGift = 1;                          // what a time-limited gift holds
constexpr const char* quickStore = "BtnList/RightBar/GoQuickStore";

void Wear(GameObject& node, SpineResType kind, int skin) {
    auto& figure = node.Need<SkeletonGraphic>();
    // The skeleton and skin have to be in place before Rebuild, and the figure rebuilt before it
    // can play.
    figure.skeleton = ResManager::GetSpines(kind, skin);
    figure.Rebuild();
    figure.Play(0, "Idle", true);
}
// By a full hotel. The rarest cats can't be asked in anywhere else: they find a place.
bool IsTurnedAway(const std::string& messageKey) {
    const auto notice = MessageManager::GetMessage(messageKey);
    const auto* cat = dynamic_cast<const CL_3*>(notice.get());
    // Holds only for messages of the CL_3 class; for other messages the cast gives null and the
    // tap goes through.
    return cat && Table<CatsInfoLoader>().IsCatSR(cat->catID) != CommonLevel::UR && Data<PlayerCatsData>().GetARoomToLiveIn() == PlayerCatsData::NoRoom;
}
}  // namespace

void ImportantObj::OnCreate() {
    // Starts invisible, matching the empty key; the first Show makes it grow.
    Object().SetLocalScale(0);
    Object().Need<Button>().OnClick(this, [this] { Click(); });
    // The message reaches every notice on the screen, so each one filters by its index.
    QEventSystem::GetInstance().Register(ClientMessageConst::GameMessage_CL, this, [this](int, const Json& message) {
        if (message["showIndex"].i32() == index) Show(message["messageKey"].str());
    });
}

// When it has changed, all is told again: something else may have come meanwhile.
void ImportantObj::Show(const std::string& key) {
    // A key that comes during a change is dropped, not queued; the round of messages sent at the
    // end brings it up again.
    if (change_.Active() || key == msgKey_) return;
    const bool wasEmpty = msgKey_.empty();
    msgKey_ = key;
    constexpr float seconds = 0.15f;
    change_ = Sequence(this);
    // From one key to another it shrinks for 0.15 s, is filled while invisible and grows for 0.15
    // s. From empty it only grows, and to empty it only shrinks.
    if (!wasEmpty) change_.Append(Tween::Scale(Object(), 0, seconds));
    if (!key.empty()) change_.AppendCall([this] { Fill(); }).Append(Tween::Scale(Object(), 1, seconds));
    change_.OnComplete([] { MessageManager::GetInstance().SendMessage(); });
}

void ImportantObj::Fill() {
    const auto* row = Table<MessageLoader>().GetMessageData<ClosedLoopMessage>(MessageManager::GetMessageType(msgKey_));
    // Unlocked before the row is looked up, so new content always makes the notice clickable
    // again.
    canClick_ = true;
    if (!row) return;
    Need<Text>("Name").text = row->text;
    CommonUtils::SetSprite(Need("Image"), ResType::IndoorIcon, row->icon);
}

void ImportantObj::Click() {
    if (change_.Active() || !canClick_ || msgKey_.empty()) return;  // it may go while it is pressed
    const std::string type = MessageManager::GetMessageType(msgKey_);
    // Turned away before the lock below, so the notice stays clickable and can be tried again once
    // there is room.
    if (IsTurnedAway(msgKey_))
        return PopUp<UINewsBox>().DoShowNews("旅馆已经容不下更多的猫咪了，需要升级房间才能解锁新的猫咪哦~");
    // Locked so that a second tap can't open the panel twice; CL_8 notices stay open to taps. The
    // lock ends with the next Fill, or below when no panel could be opened.
    canClick_ = type == "CL_8";
    CommonAnimation::DoJumpAni(Object(), {this, [this, type] {
        // The row is looked up again after the jump by the type copied at the tap, while the key
        // passed to the panel is the current one.
        const auto* row = Table<MessageLoader>().GetMessageData<ClosedLoopMessage>(type);
        if (!row || !SceneManager::GetInstance().PushUIPanel(row->prefab, {UIFromPath::Indoor, msgKey_})) canClick_ = true;
    }});
}

HotelButtonAndMsg::HotelButtonAndMsg(UIBase& screen) : screen_(screen) {
    Opens("BtnList/SettingBtn", UIConstant::UI_Menu_Fame, {true});
    Opens("BtnList/LeftBar/GoActivity", UIConstant::UI_Menu_Activity, {"", normalActivities});
    Opens("BtnList/LeftBar/GoActivity_2", UIConstant::UI_Menu_Activity, {"", subActivities});
    Opens("BtnList/GoTimeGiftStoreBtn", UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalGift});
    Opens("BtnList/INFOBar/Treasure/Add", UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalGift});
    Opens("AnniversaryActivityBtn", UIConstant::UI_Menu_RedBeanBuildStoreMenu, {});
    OpensWithAnim("BG/Street/MailBtn", UIConstant::UI_Menu_Mail, {});
    OpensWithAnim("BG/Street/CatDormBtn", UIConstant::UI_Menu_CatHouse, {});
    screen.Need<Button>(quickStore).OnClick(&screen_, [] { OpenQuickSubscribe(0); });
    screen.Need<Button>("BtnList/INFOBar/Ticket/Add").OnClick(&screen_, [] { OfferTickets(); });
    screen.Need<Button>("BtnList/INFOBar/Fame/IconNode").OnClick(&screen, [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Fame); });
}

void HotelButtonAndMsg::Opens(const std::string& button, const std::string& menu, const Args& args) const {
    Button& node = screen_.Need<Button>(button);
    // A button whose menu the game doesn't have is hidden, though its handler is attached all the
    // same.
    node.SetActive(SceneManager::HasMenu(menu));
    node.OnClick(&screen_, [menu, args] { SceneManager::GetInstance().PushUIPanel(menu, args); });
}

void HotelButtonAndMsg::OpensWithAnim(const std::string& button, const std::string& menu, const Args& args) {
    // The handler keeps a pointer to this object, which therefore has to live as long as the
    // screen can be clicked.
    screen_.Need<Button>(button).OnClick(&screen_, [this, button, menu, args] {
        // Checked at each tap and not when wiring, so a feature unlocked later works without
        // attaching the button again.
        if (!NewStoryLoader::CheckIsFuncUnlockWithKey(menu)) return;
        auto& figure = screen_.Need<SkeletonGraphic>(button + "/Figure");
        figure.Play(0, "Tap", false);
        figure.Queue(0, "Close", false);
        figure.Queue(0, "Idle", true);
        // The menu opens when the "Tap" animation has run its length; "Close" and then the looping
        // "Idle" play on behind it.
        Sequence(screen_.Showing()).Wait(figure.Length("Tap")).AppendCall([menu, args, work = screen_.Work()] { SceneManager::GetInstance().PushUIPanel(menu, args); });
    });
}

void HotelButtonAndMsg::SetMailBoxBtnSkin(int skin) {
    // Remembered because a later refresh changes the skeleton with the mail state but must keep
    // the skin.
    mailBox_ = skin;
    RefreshMailBtnState();
}
void HotelButtonAndMsg::RefreshMailBtnState() const {
    // Does nothing until a skin other than zero has been set.
    if (mailBox_) Wear(screen_.Need("BG/Street/MailBtn/Figure"), Data<MailPlayerData>().CheckMailRDState() ? SpineResType::HotelMailBox_2 : SpineResType::HotelMailBox, mailBox_);
}
void HotelButtonAndMsg::SetCatDormBtnSkin(int skin) const { Wear(screen_.Need("BG/Street/CatDormBtn/Figure"), SpineResType::HotelDorm, skin); }

void HotelButtonAndMsg::RefreshCatDormBtnState() const {
    auto* houses = FindData<CatHousePlayerData>();
    // The houses are brought up to the present first, since the checks for empty and emergency
    // houses depend on their state.
    if (houses) houses->LetTimePass();
    const bool calls = houses && NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_CatHouse) && (houses->IsEmpty() || houses->HasEmergencyCatHouse());
    screen_.Need<SkeletonGraphic>("BG/Street/CatDormBtn/Figure").Play(0, calls ? "Tip" : "Idle", true);
}

// The ways to what runs only at times.
void HotelButtonAndMsg::ShowFestivals() const {
    const bool isOpen = NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_Activity);
    const auto& activities = Table<ActivityLoader>();
    // Overrides the visibility that Opens gave these buttons: the menu has to be unlocked and the
    // activity running.
    screen_.Need("BtnList/LeftBar/GoActivity_2").SetActive(isOpen && activities.CheckActivityBtnOpen(ActivityGroupTypeEnum::SubActivity));
    screen_.Need("AnniversaryActivityBtn").SetActive(isOpen && activities.CheckActivityActive("1000", ActivityGroupTypeEnum::SubActivity));
}

void HotelButtonAndMsg::CheckRefreshMsg() const {
    // Activity states are brought up to date before the notices are gone through, and messages are
    // sent last, when everything they may tell of is current.
    Table<ActivityLoader>().CheckActivityState();
    RefreshCatDormBtnState();
    if (const auto* collection = FindData<CollectionPlayerData>()) collection->CheckRD();
    for (ImportantObj* notice : screen_.Object().GetInChildren<ImportantObj>()) notice->ActiveMsg();
    MessageManager::GetInstance().SendMessage();
}

// The card shakes while there is more with it.
void HotelButtonAndMsg::ShowOffers() {
    const auto& store = Data<StorePlayerData>();
    GameObject& button = screen_.Need(quickStore);
    if (!NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_NewStore) || !store.NeedShowQuickSubcribe()) button.SetActive(false);
    // A shake may be stopped in mid-swing, so the card is set straight before it is decided
    // whether to shake again.
    offer_.Kill();
    button.SetRotation(0);
    // One round swings for 0.32 s and rests for 1.5 s, endlessly, until the next call kills it.
    if (button.ActiveSelf() && store.IsSbuscribeLimitRwdEnable())
        offer_ = Sequence(&button).Append(Tween::Rotate(button, 9, 0.08f)).Append(Tween::Rotate(button, -9, 0.16f)).Append(Tween::Rotate(button, 0, 0.08f)).Wait(1.5f).Loops(-1);
    // The button for more tickets follows the unlocking of the gift store, the menu that sells
    // them.
    screen_.Need("BtnList/INFOBar/Ticket/Add").SetActive(NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_TimeGiftStoreMenu));
}

void HotelButtonAndMsg::GoIndoor() { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewIndoor); }
