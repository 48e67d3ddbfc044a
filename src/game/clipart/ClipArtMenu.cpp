/*
 * Runs the sticker editor from entering to leaving. Entering rebuilds the kept picture, a tap in a
 * list spawns a pooled sticker under the canvas, and leaving writes the picture back or drops the
 * changes. The canvas's children are the only record of the picture: counting, saving and clearing
 * all go through Stickers(). hasEditor decides whether leaving asks anything, and before_ holds
 * the earlier picture once an unfinished one has been written over it. InitData has to run before
 * the first entering, since it reads the list's resting height and drops data of another version.
 */
#include "game/clipart/ClipArtMenu.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/RichText.h"
#include "game/clipart/Sticker.h"
#include "game/sharing/ShareUtils.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr const char *canvas = "Content/Canvas", *list = "Content/List", *types = "Content/Types", *optip = "Content/OpTip";
// Runs parallel to kindNames: the same index picks the kind and its label, so both must change
// together.
constexpr StickerType kinds[] = {StickerType::Cat, StickerType::Furn, StickerType::GardenDeco, StickerType::Prop, StickerType::Title, StickerType::HeadFrame};
constexpr const char* kindNames[] = {"猫咪", "家具", "花园装扮", "道具", "头衔", "头像"};
// One animation frame in seconds; the tweens below give their lengths as multiples of it.
constexpr float frame = 1 / CommonAnimation::frameRate;

// The same answer serves the cancel call and the background call, so either way of turning the
// question down runs `no`.
void Ask(const Owner& owner, const char* title, const char* text, std::function<void()> yes, std::function<void()> no = [] {}, bool cat = true) {
    BaseCommonMSGType question(owner, std::move(yes));
    question.cancleCall = question.bgCall = std::move(no);
    question.useCatHead = cat;
    PopUp<CommonMSGBox>().ShowView(title, text, question);
}
}  // namespace

void ClipArtMenu::InitData() {
    ClipArtSnapShot::CheckVersion();
    Need<Button>("BlackBG").OnClick(this, [this] { UnSelectSticker(); });
    OnTap("Content/Share", [this] { OnClickShare(); });
    OnTap("Content/Save", [this] { OnClickSaveToGallery(); });
    OnTap("Content/Clear", [this] { OnClickClear(); });
    OnTap("Content/List/Close", [this] { CloseStickerList(); });
    // Read while the panel still stands where the layout put it. CloseStickerList leaves it
    // lowered, so a later reading would give the wrong height.
    y_StickerListShow = Need(list).AnchoredPosition().y;
}

void ClipArtMenu::DoOnEntering(const Args&) {
    _CurrStickerType = StickerType::None;
    Need(list).SetActive(false);
    Need(optip).SetActive(false);
    ShowTypes();
    LoadSnapShot();
    hasEditor = false;
    before_.reset();
    App::leaving.Add(Showing(), [this] { KeepForNow(); });
}
void ClipArtMenu::DoOnPausing(UIBase* pausedBy) {
    UnSelectSticker();
    UIBase::DoOnPausing(pausedBy);
}
// Empties the canvas for the next entering, where LoadSnapShot adds to whatever is there; stickers
// left behind would appear twice.
void ClipArtMenu::DoOnExiting() { ClearCanvas(); }

// Without changes it leaves at once. Otherwise yes saves and leaves, while no leads to a second
// question; declining that one does nothing, and the player stays in the editor.
void ClipArtMenu::DoExit() {
    if (!hasEditor) return UIBase::DoExit();
    const auto leave = [this] { UIBase::DoExit(); };
    Ask(Showing(), "是否保存本次修改并退出？", "本次修改的贴纸数据将会保存在本地\n卸载游戏或清除数据都将导致贴纸数据丢失", [this, leave] {
        SnapShot();
        leave();
    }, [this, leave] { Ask(Showing(), "确认退出？", "退出后未保存的修改都将丢失\n是否确认退出贴纸空间", [this, leave] {
            // Set only if KeepForNow has overwritten the kept picture; without this the discarded
            // changes would be back at the next entering.
            if (before_) ClipArtSnapShot::Save(*before_);
            leave();
        });
    });
}

// --- the canvas ---

std::vector<Sticker*> ClipArtMenu::Stickers() const {
    // Children that carry no Sticker, such as the Pool, are passed over and don't count towards
    // the limit.
    std::vector<Sticker*> stickers;
    for (GameObject* child : Need(canvas).Children())
        if (Sticker* sticker = child->Get<Sticker>()) stickers.push_back(sticker);
    return stickers;
}

// Null means that the canvas is full. It doesn't set hasEditor itself, so stickers put back by
// LoadSnapShot don't count as a change.
Sticker* ClipArtMenu::CreateSticker(StickerType type, int index) {
    if (static_cast<int>(Stickers().size()) >= Max_StickerCount) {
        SceneManager::ShowCommonLineTip("贴纸总数量已达到上限");
        return nullptr;
    }
    Sticker& sticker = ObjectPool::Instance().SpawnUnder(Need(canvas), "/ClipArt", "Sticker").Need<Sticker>();
    sticker.SetData(*this, type, index);
    OnStickerSelect(sticker);
    return &sticker;
}

// The former choice is dropped first, so that no two stickers show their handles at once.
void ClipArtMenu::OnStickerSelect(Sticker& sticker) {
    UnSelectSticker();
    onSelectSticker = &sticker;
    sticker.SetEditorActive(true);
}
void ClipArtMenu::UnSelectSticker() {
    if (onSelectSticker) onSelectSticker->SetEditorActive(false);
    onSelectSticker = nullptr;
}
// The choice goes first, or onSelectSticker would keep pointing at a pooled sticker. Moving it
// under Pool takes it out of the canvas's own children, so Stickers() no longer finds it.
void ClipArtMenu::OnStickerDelate(Sticker& sticker) {
    if (onSelectSticker == &sticker) UnSelectSticker();
    sticker.Object().SetParent(&Need(canvas).Need("Pool"));
    ObjectPool::Instance().Unspawn(&sticker.Object());
}
void ClipArtMenu::ClearCanvas() {
    // Stickers() returns a list of its own, so taking children off the canvas doesn't disturb the
    // loop.
    for (Sticker* sticker : Stickers()) OnStickerDelate(*sticker);
}

// --- what is kept ---

void ClipArtMenu::SnapShot() const {
    std::vector<StickerSnapShot> picture;
    for (const Sticker* sticker : Stickers()) picture.push_back(sticker->GetSnapShot());
    ClipArtSnapShot::Save(picture);
}
// A phone may end the game while it is out of sight.
void ClipArtMenu::KeepForNow() {
    if (!hasEditor) return;
    // Read only the first time. At a second leaving the store already holds the unfinished
    // picture, which would then pass for the one to go back to.
    if (!before_) before_ = ClipArtSnapShot::Read();
    SnapShot();
}
void ClipArtMenu::LoadSnapShot() {
    for (const StickerSnapShot& saved : ClipArtSnapShot::Read()) {
        // Left out when the table has no such row any more, or when the canvas is full. Both are
        // checked before CreateSticker, whose result is used without a test. A sticker whose time
        // is over does come back: only the lists ask IsOutDate.
        if (!Table<StickerLoader>().GetStickerConfig(saved.type, saved.id) || static_cast<int>(Stickers().size()) == Max_StickerCount) {
            Log::Warning("ClipArtMenu: a saved sticker is left out: " + std::to_string(static_cast<int>(saved.type)) + ", " + std::to_string(saved.id));
            continue;
        }
        CreateSticker(saved.type, saved.id)->SetSnapShot(saved);
    }
    // Each CreateSticker selects what it made, so the last one would still show its handles.
    UnSelectSticker();
}

// --- what is being done ---

void ClipArtMenu::ShowOptip(const char* text, bool autoHide) {
    // The stickers call this for whatever their handles do, so this is where moving, turning,
    // flipping or deleting marks the picture as changed.
    hasEditor = true;
    // A fade still waiting from the previous tip would otherwise hide the new text; it may also
    // have lowered alpha already, hence the reset to 1.
    tip.Kill();
    Need(optip).SetActive(true);
    Need<CanvasGroup>(optip).alpha = 1;
    Need<Text>("Content/OpTip/Text").SetText(text);
    if (autoHide) HideOptip(RichText::SecondsToRead(text));
}
void ClipArtMenu::HideOptip(float after) {
    tip.Kill();
    tip = Sequence(Showing());
    tip.Wait(after).Append(Tween::Alpha(Need<CanvasGroup>(optip), 0.2f, 2 * frame).With(Ease::InCirc)).AppendCall([this] { Need(optip).SetActive(false); });
}

// --- the lists ---

void ClipArtMenu::ShowTypes() {
    Need<LoopScroll>(types).Show(static_cast<int>(std::size(kinds)), Showing(), [this](GameObject& cell, int index) {
        const auto i = static_cast<std::size_t>(index);
        const bool open = kinds[i] == _CurrStickerType;
        cell.Need("BG").SetActive(!open);
        cell.Need("BG_HL").SetActive(open);
        for (const char* word : {"BG/Text", "BG_HL/Text"}) cell.Need<Text>(word).SetText(kindNames[i]);
        cell.Need<Button>().OnClick(this, [this, i] { SwitchModeTo(kinds[i]); });
    });
}

void ClipArtMenu::SwitchModeTo(StickerType type) {
    if (type == _CurrStickerType) return CloseStickerList();
    // Set before the refresh, because the cells compare their kind with it to choose their
    // background.
    _CurrStickerType = type;
    Need<LoopScroll>(types).RefreshCells();
    OpenStickerList_CurrType();
}

// It comes up from below; one that is there already only stretches.
void ClipArtMenu::OpenStickerList_CurrType() {
    const auto& table = Table<StickerLoader>();
    // Holds places in the whole table, not in the visible list. With rows 0, 1 and 2, and 1 over,
    // it becomes {0, 2}, and cell 1 shows sticker 2. Snapshots keep the same table places.
    listed.clear();
    for (int i = 0; i < table.GetStickerTotalCount(_CurrStickerType); ++i)
        if (!table.GetStickerConfig(_CurrStickerType, i)->IsOutDate()) listed.push_back(i);

    GameObject& panel = Need(list);
    Sequence coming(Showing());
    if (!panel.ActiveSelf()) {
        // Starts its own height and 10 more below its place: with a place of 200 and a height of
        // 300, at -110.
        panel.SetAnchoredPosition({panel.AnchoredPosition().x, y_StickerListShow - panel.Size().y - 10});
        coming.Append(Tween::MoveY(panel, y_StickerListShow, 2 * frame));
    }
    panel.SetActive(true);
    panel.SetLocalScale(1);
    // The empty last call matters for its capture: the Work() object lives until the sequence lets
    // go of it.
    coming.Append(Tween::ScaleY(panel, 1.09f, 1.2f * frame).With(Ease::OutCubic)).Append(Tween::ScaleY(panel, 1, 0.8f * frame).With(Ease::InCubic)).AppendCall([work = Work()] {});
    // The kind is captured by value, so cells filled while the list slides away don't see the None
    // that CloseStickerList has set.
    Need<LoopScroll>("Content/List/Stickers").Show(static_cast<int>(listed.size()), Showing(), [this, type = _CurrStickerType](GameObject& cell, int index) { ShowSticker(cell, type, listed.at(index)); });
}

void ClipArtMenu::CloseStickerList() {
    _CurrStickerType = StickerType::None;
    Need<LoopScroll>(types).RefreshCells();
    GameObject& panel = Need(list);
    Sequence(Showing()).Append(Tween::MoveY(panel, y_StickerListShow - panel.Size().y - 10, 3 * frame)).AppendCall([&panel, work = Work()] { panel.SetActive(false); });
}

// A picture is taken: nothing lies on the paper but what belongs to it.
void ClipArtMenu::ClearView() {
    UnSelectSticker();
    _CurrStickerType = StickerType::None;
    Need<LoopScroll>(types).RefreshCells();
    // Hidden at once, not by CloseStickerList, whose slide would still be running when the picture
    // is taken right afterwards.
    Need(list).SetActive(false);
    tip.Kill();
    Need(optip).SetActive(false);
}

void ClipArtMenu::ShowSticker(GameObject& cell, StickerType type, int index) {
    const StickerConfig& sticker = *Table<StickerLoader>().GetStickerConfig(type, index);
    const bool usable = sticker.IsUnlock() && sticker.IsContain();
    Image& icon = cell.Need<Image>("Icon");
    icon.SetSprite(sticker.GetPicture());
    icon.material = usable ? Material() : Material("Custom/Grey");
    cell.Need("Lock").SetActive(!usable);
    cell.Need("Time").SetActive(sticker.HasEndTimeSetting());
    cell.Need<Button>().OnClick(this, [this, type, index] { OnClickSticker(type, index); });
    cell.Need<Button>("Time").OnClick(this, [&sticker] {
        const std::string end = DateUtils::getFormatTime(sticker.End());
        // The offsets 5, 8 and 11 pick month, day and hour with minutes out of a text that begins
        // with a four-digit year.
        SceneManager::ShowCommonLineTip("失效日期：" + end.substr(5, 2) + "月" + end.substr(8, 2) + "日 " + end.substr(11, 5));
    });
}

void ClipArtMenu::OnClickSticker(StickerType type, int index) {
    const StickerConfig& sticker = *Table<StickerLoader>().GetStickerConfig(type, index);
    if (!sticker.IsUnlock()) {
        // Whole hours, rounded down: 50 hours and 40 minutes are shown as 2 days and 2 hours, and
        // the last 59 minutes as 0 and 0.
        const auto hours = (sticker.Start() - DateUtils::GetNowTimeUnix()) / DateUtils::Hour;
        return SceneManager::ShowCommonLineTip("解锁剩余时间：" + std::to_string(hours / 24) + "天" + std::to_string(hours % 24) + "小时");
    }
    if (!sticker.IsContain()) return SceneManager::ShowCommonLineTip(TextConst::Tip_FuncLock_StickerSelector);
    if (CreateSticker(type, index)) hasEditor = true;
}

// --- the buttons ---

void ClipArtMenu::OnClickClear() {
    Ask(Showing(), "是否清除所有贴纸？", "清除摆放的所有贴纸\n此操作无法撤销！", [this] {
        ClearCanvas();
        // OnStickerDelate doesn't mark a change by itself. The kept picture stays as it was until
        // the player leaves with saving or KeepForNow runs.
        hasEditor = true;
    });
}

void ClipArtMenu::OnClickSaveToGallery() {
    Ask(Showing(), "保存到相册？", "将画布内容保存到相册，是否确定？", [this] {
        std::string now = DateUtils::getFormatTime(DateUtils::GetNowTimeUnix()).substr(0, 16);
        // Spaces and colons become dashes for the file name, so 18:05 turns into 18-05.
        std::ranges::replace_if(now, [](char mark) { return mark == ' ' || mark == ':'; }, '-');
        ClearView();
        ShareUtils::ReqSavePNG_FromUI(Need(canvas), {}, "Vesparo_ClipArt_" + now + ".png");
    }, [] {}, false);
}

void ClipArtMenu::OnClickShare() {
    ClearView();
    ShareUtils::ReqShareWithoutTapEffect({"7", "澜岫物语剪贴画", "这是我在《澜岫物语》创作的剪贴画，是不是很棒(๑•̀ㅂ•)و✧́", ""}, Need(canvas), {Showing(), [work = Work()] {}});
}
