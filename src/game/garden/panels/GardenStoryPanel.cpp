/*
 * Runs a talk between the resident cat and the player as a small state machine. Tell starts it and
 * Next walks through lines_; when they run out, the choices are offered, and Tapped swaps in the
 * lines of the chosen answer, after which the talk ends. answer_ tells the two halves apart, being
 * null until a choice is made. End moves the camera back first and only then stores the outcome
 * and opens any menu that follows from it.
 */
#include "game/garden/panels/GardenStoryPanel.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "game/cathouse/screen/NickNamePanel.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/Garden.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* prompt = "/select/";         // a line that is a button: "/select/2@再来一次"
// A missing entry and an empty list both give null, so whoever gets a list may take its front().
const std::vector<RewardItem>* WantedFor(int story) {
    const auto& wishes = Table<CatHouseLoader>().id2StoryReqDic;
    const auto found = wishes.find(story);
    return found == wishes.end() || found->second.empty() ? nullptr : &found->second;
}
int Have(const RewardItem& item) { return Data<ItemPlayerData>().GetItemAmount(item.rewardItemID); }
}  // namespace

void GardenStoryPanel::Init() {
    Need<Button>("Next").OnClick(this, [this] { Next(); });
    // The children are named by their numbers, and the number is also the index of the choice that
    // a button stands for.
    for (std::size_t i = 0; i < Need("Answers").Children().size(); ++i) Menu().OnTap("Panels/" + Name() + "/Answers/" + std::to_string(i), [this, i] { Tapped(i); });
}
void GardenStoryPanel::OnLateFrame() {
    constexpr float overHead = 3.1f;
    const CathouseCat* cat = story_ ? World().Room().CatHouseCat() : nullptr;
    if (cat) Need("Talk").SetWorldPosition(Screen::ToWorld(World().Cam().FromWorld(cat->TransformPos() + Vec2{0, overHead})));
}

// Does nothing without a resident, without lines or outside the house state. The story is kept by
// pointer, so it has to outlive the talk and the camera's way back; its lines are copied.
void GardenStoryPanel::Tell(const Story& story) {
    CathouseCat* cat = World().Room().CatHouseCat();
    if (!cat || story.say.empty() || World().NowState != Garden::State::catHouse) return;
    story_ = &story;
    answer_ = nullptr;
    lines_ = story.say;
    line_ = 0;
    // The command is dropped before the cat idles, so that no errand is left to lead it away from
    // the talk.
    cat->SetNullCommand();
    cat->ForceIdleState();
    World().selectingCat = cat;
    World().StartCamFocus(true, Garden::CamFocusType::catStory);
    HideButtons();
    Menu().ShowPanel(*this);
    Need("Next").SetActive(true);
    Say(lines_.front());
}

void GardenStoryPanel::Next() {
    // With two lines, the first tap moves line_ to 1 and says the second; the next makes it 2,
    // which is past the end, and leads to the answers or the end.
    if (++line_ < lines_.size()) return Say(lines_[line_]);
    answer_ ? End() : OfferAnswers();
}
void GardenStoryPanel::Say(const std::string& line) {
    if (line.starts_with(prompt)) {
        // "/select/2@再来一次" gives sticker 2 and the text after the @. Next is hidden, so the talk
        // waits for this button; with an answer already chosen, Tapped then simply goes on to the
        // next line.
        const auto parts = MyStringUtil::Split(line.substr(std::string(prompt).size()), '@');
        Need("Next").SetActive(false);
        return ShowButton(0, std::atoi(parts.front().c_str()), parts.back());
    }
    // A line may carry an animation: "a$Wave$Hi" says "Hi" and plays Wave in a loop, if the
    // skeleton has it. With fewer than three pieces the whole line is said.
    const std::vector<std::string> parts = MyStringUtil::Split(line, '$');
    std::string text = parts.size() > 2 ? parts[2] : line;
    if (const auto* wanted = WantedFor(story_->storyGiftId)) MyStringUtil::ReplaceAll(text, "@item", "<color=#e94078>" + wanted->front().GetRwdItemName() + "</color>");
    CommonUtils::SetTextSize(Need("Talk/Box"), Data<CatHousePlayerData>().SayWithNickName(text));
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_bubbleTip");
    CommonAnimation::DoShowEx(Need("Talk/Box"));
    SkeletonRenderer* cat = World().selectingCat ? World().selectingCat->Ani() : nullptr;
    if (cat && parts.size() > 2 && Figures::Has(*cat->skeleton, parts[1])) cat->Play(0, parts[1], true);
}

// --- answers ---

void GardenStoryPanel::HideButtons() {
    for (GameObject* button : Need("Answers").Children()) button->SetActive(false);
    Need("Wanted").SetActive(false);
}
// On the right, unless the cat sits there: near a wall it doesn't come to the screen's middle.
void GardenStoryPanel::PlaceAnswers() {
    constexpr float halfACat = 90;
    GameObject& answers = Need("Answers");
    const Vec2 place = answers.AnchoredPosition();
    // The distance is taken without its sign, since an earlier call may have left the answers on
    // the left. In a panel 1280 wide, with answers 300 wide and 200 from the side, edge is 640 -
    // 200 - 150 = 290; a cat at 250 reaches 340 and sends them left.
    const float away = std::abs(place.x), edge = Object().Size().x / 2 - away - answers.Size().x / 2;
    const bool left = Need("Talk").WorldPosition().x + halfACat > edge;
    const Vec2 side{left ? 0.0f : 1.0f, 0.5f};
    answers.SetAnchors(side, side);
    answers.SetAnchoredPosition({left ? away : -away, place.y});
}
void GardenStoryPanel::ShowButton(std::size_t index, int sticker, const std::string& text) {
    PlaceAnswers();
    GameObject& button = Need("Answers").Child(static_cast<int>(index));
    button.Need<Image>("Icon").SetSprite(ResManager::GetSprite(ResType::CatHouseChatStickers, "CB_Sticker_" + std::to_string(sticker)));
    button.Need<Text>("Text").SetText(text);
    button.SetActive(true);
    CommonAnimation::DoShowEx(button);
}
// True when nothing is asked for; otherwise each item must be there in full number. The wishes are
// looked up by the story's own id, while ShowWanted goes by storyGiftId.
bool GardenStoryPanel::CanGive() const {
    const auto* wanted = WantedFor(story_->id);
    return !wanted || std::all_of(wanted->begin(), wanted->end(), [](const RewardItem& item) { return Have(item) >= item.rewardItemNum; });
}
void GardenStoryPanel::OfferAnswers() {
    Need("Next").SetActive(false);
    const std::size_t places = Need("Answers").Children().size();
    bool isAny = false;
    for (std::size_t i = 0; i < std::min(places, story_->choices.size()); ++i) {
        const Story::Choice& choice = story_->choices[i];
        // A choice left out keeps its number: if choice 0 is skipped, choice 1 still appears on
        // button 1, so Tapped finds the right one.
        if (story_->storyType == CHstoryType::任务后续 && choice.choiceRwd.starts_with("2_") && !CanGive()) continue;
        ShowButton(i, choice.iconId, choice.choiceText);
        isAny = true;
    }
    // Nothing to choose ends the talk with answer_ still null, so End doesn't finish the story.
    if (!isAny) return End();
    if (story_->storyType == CHstoryType::任务后续) ShowWanted();
    const bool isWater = story_->storyType == CHstoryType::解锁喜欢的水;
    if (isWater || story_->storyType == CHstoryType::解锁喜欢的粮) ShowTaste(isWater);
}
void GardenStoryPanel::Tapped(std::size_t index) {
    HideButtons();
    Need("Next").SetActive(true);
    // An answer already chosen means that this was a button within the lines, not a choice.
    if (answer_) return Next();
    answer_ = &story_->choices.at(index);
    lines_ = answer_->choiceAnswer;
    line_ = 0;
    // An answer without lines ends the talk at once, but still counts as chosen.
    if (lines_.empty()) return End();
    if (story_->storyType == CHstoryType::任务) ShowWanted();
    Say(lines_.front());
}
void GardenStoryPanel::ShowWanted() {
    const auto* wanted = WantedFor(story_->storyGiftId);
    if (!wanted) return;
    const RewardItem& item = wanted->front();
    Need<Image>("Wanted/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(item.rewardItemID));
    // The amount is capped at what is wanted: 7 owned of 5 reads "5 / 5". Only the first item of
    // the list is shown.
    Need<Text>("Wanted/Text").SetText("收集 " + item.GetRwdItemName() + " " + std::to_string(std::min(Have(item), item.rewardItemNum)) + " / " + std::to_string(item.rewardItemNum));
    Need("Wanted").SetActive(true);
}

// Borrows the Wanted box for a hint instead of an item.
void GardenStoryPanel::ShowTaste(bool isWater) {
    const int cat = Data<CatHousePlayerData>().NowCatHouseData()->catId;
    Need<Image>("Wanted/Icon").SetSprite(Pictures::Find(isWater ? "CatHouse/need_drink" : "CatHouse/need_eat"));
    Need<Text>("Wanted/Text").SetText("发现 " + Table<CatsInfoLoader>().GetBaseInfo(cat)->name + " 喜好的口味！");
    Need("Wanted").SetActive(true);
}

// What follows comes when the whole room is seen again.
void GardenStoryPanel::End() {
    HideButtons();
    Menu().HideView();
    // Story and answer are copied into the callback as pointers, so it doesn't depend on the
    // members when the camera arrives.
    World().StartCamFocus(false, Garden::CamFocusType::catStory, {&World(), [&menu = Menu(), told = story_, answer = answer_] {
        menu.World().selectingCat = nullptr;
        menu.ShowView();
        if (!answer) return;
        // The story is finished before any menu opens, and without an answer neither happens.
        Data<CatHousePlayerData>().FinishStory(*told, *answer);
        using enum CatHouseMenu::Panel;
        using enum NickNamePanel::NickNameEnterType;
        const auto open = [](const Args& args) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatHouse, args); };
        if (told->storyType == CHstoryType::设置默认昵称) open({setNickName, defaultNickName});
        if (told->storyType == CHstoryType::设置特殊昵称) open({setNickName, specialNickName});
        if (told->storyType == CHstoryType::穿衣 && answer->warpStoryId == 1) open({dressRoom, Data<CatHousePlayerData>().NowCatHouseData()->catId});
    }});
}
