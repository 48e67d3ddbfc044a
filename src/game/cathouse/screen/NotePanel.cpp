/*
 * Draws the cat's diary one day at a time and plays the exchange in which the player picks an
 * answer and the cat seems to type a reply. RefreshDiary rebuilds the whole list from the house
 * data, while ShowReply rewrites a single line in place. Notes are held by NoteId and looked up
 * again through Find after a wait or a click, since the diary can change under the open panel.
 * selecting_, noteNowNew and showAllDiary decide what a rebuild shows, and replies_ leads from a
 * note to its line in the latest rebuild.
 */
#include "game/cathouse/screen/NotePanel.h"

#include <algorithm>
#include <cstdio>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Routine.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/cathouse/screen/CatPhotoView.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/ItemPictures.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr const char* showAll = "Player_Prefab_CathouseNoteShowAll";
// Answers are numbered from 0, so -1 can stand in NoteEvent::comment for a note not yet answered.
constexpr int noAnswer = -1;
// Indexed by the numeric value of CHtaste, so the order here has to follow that enum.
const char* tastes[] = {"混合口味", "鱼肉味", "鸭肉味", "羊肉味", "牛肉味", "猫草味", "海鲜味", "蛋黄味", "水果味"};

// Twelve-hour clock with unpadded minutes: 15:05 becomes 下午 3点5分 and 19:30 becomes 晚上 7点30分. Noon
// keeps its 12, and the hour after midnight reads 上午 0点.
std::string TimeOf(std::int64_t moment) {                // 下午 3点5分
    const GameDate time = DateUtils::UnixToDataTime(moment);
    const char* part = time.hour >= 19 ? "晚上 " : time.hour >= 13 ? "下午 " : time.hour == 12 ? "中午 " : "上午 ";
    return part + std::to_string(time.hour > 12 ? time.hour - 12 : time.hour) + "点" + std::to_string(time.minute) + "分";
}
}  // namespace

void NotePanel::Open(const Args&) {
    CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return;
    // Has to stay behind the null check, because ForgetTyping uses the current house without
    // testing it.
    ForgetTyping();                                      // it was closed before the answer came
    Houses().HouseChanged.Add(this, [this](CatHouseData&, bool) { FollowDays(); });
    // Only a stored "1" turns this on, so a player who never touched the switch starts with the
    // shortened diary.
    showAllDiary = PlayerPrefabsUtil::GetPlayerData(showAll) == "1";
    ShowCard(*house);
    // Index 0 is today and higher indices are older days, so the next day is one step down and the
    // previous day one step up.
    Need<Button>("RightBar/Btn_NextDay").OnClick(this, [this] { Switch(-1); });
    Need<Button>("RightBar/Btn_LastDay").OnClick(this, [this] { Switch(1); });
    Need<Button>("RightBar/Btn_ShowAll").OnClick(this, [this] {
        showAllDiary = !showAllDiary;
        PlayerPrefabsUtil::SavePlayerData(showAll, showAllDiary ? "1" : "0");
        RefreshDiary();
    });
    Need<Button>("LeftBar/btn_KizunaHint").OnClick(this, [this] {
        if (Houses().NowCatHouseData()->kizunaLv >= Table<CatHouseLoader>().kizunaLvMax) return PopUp<UINewsBox>().DoShowNews("已达到最高羁绊等级了喵~");
        Menu().SetPanel({CatHouseMenu::Panel::kizuna, true});
    });
    Need<Button>("Btn_Exit").OnClick(this, [this] { Menu().Close(); });
    // SecretPanel reads the second argument as "one has just been found" and the third as its id;
    // false and 0 open it without the reveal.
    Need<Button>("LeftBar/btn_Secret").OnClick(this, [this] { Menu().SetPanel({CatHouseMenu::Panel::secret, false, 0}); });
    Need("Detail").SetActive(false);
    Need<Button>("Detail").OnClick(this, [this] { Need("Detail").SetActive(false); });
    // Opening the diary counts as having read what was new.
    house->haveNewDiary = false;
    RefreshDiary();
    RevealFavourite(*house, CHactionType::水碗, "LeftBar/Drink");
    RevealFavourite(*house, CHactionType::饭碗, "LeftBar/Food");
}

// What was found above may have been a question mark here.
void NotePanel::Resume() {
    if (const CatHouseData* house = Houses().NowCatHouseData()) ShowCard(*house);
    RefreshDiary();
}

// Missing table rows don't stop the card: the birthday and tastes turn into question marks, the
// bond name stays blank, and without base info the name text is left alone.
void NotePanel::ShowCard(const CatHouseData& house) {
    const auto* info = Table<CatsInfoLoader>().GetBaseInfo(house.catId);
    Need<Image>("LeftBar/CatHead").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(house.catId)));
    if (info) Need<Text>("LeftBar/Text_Name").SetText(info->name + (info->isMale ? " ♂" : " ♀"));
    const auto* row = Table<CatHouseLoader>().id2CatDic.Find(house.catId);
    const auto* known = Houses().id2CatInfo.Find(house.catId);
    const auto day = [](int month, int date) { return std::to_string(month) + "月" + std::to_string(date) + "日"; };
    const GameDate moved = DateUtils::UnixToDataTime(house.startLiveTime);
    Need<Text>("LeftBar/Birthday").SetText("生日 " + (row ? day(row->birthDay_month, row->birthDay_day) : "？"));
    Need<Text>("LeftBar/LiveDay").SetText("入住 " + day(moved.month, moved.day));
    // CHtaste{} below is a mere filler for a missing row. isKnown is false in that case, so the
    // filler is never used as an index.
    const auto taste = [](CHtaste kind, bool isKnown) { return isKnown ? std::string(tastes[static_cast<int>(kind)]) : "？？？"; };
    Need<Text>("LeftBar/Food").SetText("爱吃 " + taste(row ? row->like_food : CHtaste{}, row && known && known->favorFood_unlock));
    Need<Text>("LeftBar/Drink").SetText("爱喝 " + taste(row ? row->like_water : CHtaste{}, row && known && known->favorWater_unlock));
    const auto bond = Table<CatHouseLoader>().KizunaInfoDic.find(house.kizunaLv);
    Need<Text>("LeftBar/Kizuna").SetText(bond == Table<CatHouseLoader>().KizunaInfoDic.end() ? "" : bond->second.name);
    Need("LeftBar/btn_Secret/rd").SetActive(Houses().HasNewPhoto());
}

// What the cat told the player it likes best is shown off once.
void NotePanel::RevealFavourite(const CatHouseData& house, CHactionType kind, const char* label) {
    std::string mark;
    if (!CatHouses::GetFavorEventInfo(kind, house.catId, mark) || mark != "2") return;
    // The mark is overwritten before the animation runs, so the next call no longer finds "2" even
    // if the panel closes halfway through.
    CatHouses::SetFavorEventInfo(kind, house.catId, "");
    GameObject& taste = Need(label);
    taste.SetLocalScale(0);
    Sequence(this).Wait(0.4f).AppendCall([&taste] {
        FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/cd_im_iconFlip");
        CommonAnimation::DoShowAni(taste, {&taste, [&taste] { CommonAnimation::DoBigJumpAni(taste); }});
    });
}

// --- notes ---

CatHouseData::Diary* NotePanel::PageOf(std::int64_t date) {
    // The result points into the house's own diary. Use it at once and look it up again after any
    // wait, since a change to the diary can move or remove the page.
    CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return nullptr;
    const auto page = std::ranges::find(house->diary, date, &CatHouseData::Diary::date);
    return page == house->diary.end() ? nullptr : &*page;
}
// A note is recognised by its day, its time and its thinkId together, not by its position, which
// shifts as notes come and go.
NoteEvent* NotePanel::Find(const NoteId& id) {
    CatHouseData::Diary* page = PageOf(id.date);
    if (!page) return nullptr;
    const auto note = std::ranges::find_if(page->eventList, [&](const NoteEvent& one) { return one.time == id.time && one.thinkId == id.thinkId; });
    return note == page->eventList.end() ? nullptr : &*note;
}
// CatTyping runs under typing_, so that is renewed before the states are reset; a routine still
// running would set them again. With the state at none, ShowReply prints the finished reply
// instead of the typing dots.
void NotePanel::ForgetTyping() {
    typing_.Renew();
    for (CatHouseData::Diary& day : Houses().NowCatHouseData()->diary)
        for (NoteEvent& note : day.eventList) note.catTyping = TypingState::none;
}
// After midnight another day stands at this place.
void NotePanel::FollowDays() {
    // The house can change without the day changing, and then nothing is redrawn. Only when the
    // date at this index differs from shownDate_ does Switch(0) rebuild the same place, close any
    // open choices and scroll back to the top.
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!house || house->diary.at(nowDiaryIndex).date == shownDate_) return;
    ForgetTyping();
    Switch(0);
}

// DiaryAmount is added before the remainder is taken because a negative left side would give a
// negative index. With three days, going from 0 by -1 gives (0 - 1 + 3) % 3 = 2. The buttons
// themselves don't wrap, as RefreshDiary hides them at either end.
void NotePanel::Switch(int days) {
    nowDiaryIndex = (nowDiaryIndex + days + CatHouseData::DiaryAmount) % CatHouseData::DiaryAmount;
    selecting_.reset();
    RefreshDiary();
    Need<ScrollView>("RightBar/List").SetProgress(0);
}

// Every line is destroyed and made anew, so pointers to old lines must not be kept across this
// call.
void NotePanel::RefreshDiary() {
    CatHouseData* house = Houses().NowCatHouseData();
    if (!house || static_cast<std::size_t>(nowDiaryIndex) >= house->diary.size()) return;
    const CatHouseData::Diary& day = house->diary[nowDiaryIndex];
    // Remembered for FollowDays, which compares it with the date that later stands at the same
    // index.
    shownDate_ = day.date;
    const GameDate date = DateUtils::UnixToDataTime(day.date);
    // The year is cut to its last two digits, as in 25年03月09日. That takes 15 bytes in UTF-8 and
    // one for the end, so 32 are enough.
    char text[32];
    std::snprintf(text, sizeof text, "%d年%02d月%02d日", date.year % 100, date.month, date.day);
    Need<Text>("RightBar/Text_Date").SetText(text);
    Need("RightBar/Btn_NextDay").SetActive(nowDiaryIndex != 0);
    Need("RightBar/Btn_LastDay").SetActive(nowDiaryIndex != CatHouseData::DiaryAmount - 1);
    Need("RightBar/Btn_ShowAll/mark").SetActive(!showAllDiary);
    Need("RightBar/EmptyMark").SetActive(day.eventList.empty());
    for (GameObject* old : Need<ScrollView>("RightBar/List").content->Children()) old->DestroyNow();
    // The entries referred to the lines just destroyed; ShowNote fills the map again for the day
    // now shown.
    replies_.clear();
    // A copy is sorted, so the order in the house data stays as it was. Notes of the same moment
    // are ordered by eventId, which keeps their places steady from one rebuild to the next.
    std::vector<NoteEvent> notes = day.eventList;        // the newest first
    std::ranges::sort(notes, [](const NoteEvent& x, const NoteEvent& y) { return x.time != y.time ? x.time > y.time : x.eventId < y.eventId; });
    for (const NoteEvent& note : notes) ShowNote(note, {day.date, note.time, note.thinkId});
}

// Unless all is shown, a note with nothing left to find stays away.
void NotePanel::ShowNote(const NoteEvent& event, const NoteId& id) {
    // A note whose thinkId the table doesn't know is passed over without a line.
    const auto found = Table<CatHouseLoader>().id2ThinkDic.find(event.thinkId);
    if (found == Table<CatHouseLoader>().id2ThinkDic.end()) return;
    const CatHouseLoader::ThinkInfo& think = found->second;
    // An answer given for the first time in this panel may be the last one the note had to offer.
    // Without this test the note would vanish from the shortened diary before the cat could reply.
    const bool isNew = noteNowNew.contains(CatHouses::NoteAnswerKey(event.thinkId, event.comment));
    if (!showAllDiary && !isNew && selecting_ != id && think.AllAnswered() && think.AllSecretUnlocked()) return;

    // GetSay fills this in; a value of 0 means that AddLine shows no secret mark.
    int secret = 0;
    std::string text = Houses().SayWithNickName(think.GetSay(secret));
    // Only notes with a thinkId of 0 or more begin with where the cat was and what it did. An
    // unknown place is called 家里, and an unknown event simply adds no action.
    if (event.thinkId >= 0) {
        const auto place = Table<CatHouseLoader>().id2PlaceDic.find(event.placeId);
        const auto* what = Table<CatHouseLoader>().id2EventDic.Find(event.eventId);
        text = "在" + (place == Table<CatHouseLoader>().id2PlaceDic.end() ? "家里" : place->second) + (what ? what->action : "") + "，" + text;
    }
    GameObject& line = AddLine(Line::note, text, secret);
    line.Need<Text>("Time").SetText(TimeOf(event.time));
    const bool canAnswer = event.comment == noAnswer && selecting_ != id && !think.answer_1.empty();
    line.Need("Btn_Answer").SetActive(canAnswer);
    // The id is captured by value because the rebuild replaces the notes and lines around it.
    // ShowChoices has to come last, since it scrolls to the lastChoice_ that RefreshDiary has just
    // set.
    line.Need<Button>("Btn_Answer").OnClick(this, [this, id] {
        selecting_ = id;
        RefreshDiary();
        ShowChoices();
    });
    if (think.HasPhoto()) AddPhoto(think, event.time);
    if (event.comment >= 0) {
        int secretOfMine = 0;
        const std::string mine = "你：" + think.GetAnswer(event.comment, secretOfMine);
        AddLine(Line::mine, mine, secretOfMine);
        // The line is made empty and entered in replies_ first, because ShowReply finds its target
        // there, both now and during typing.
        replies_[id] = &AddLine(Line::cat, "");
        ShowReply(event, id);
    } else if (selecting_ == id) {
        for (int option = 0; option < static_cast<int>(think.answer_1.size()); ++option) {
            int hidden = 0;
            // Answers already known get a tick but can still be chosen.
            GameObject& choice = AddLine(Houses().CheckUnlockedAnswer(event.thinkId, option) ? Line::answered : Line::option, think.GetAnswer(option, hidden));
            choice.Need<Button>().OnClick(this, [this, id, option] { Answer(id, option); });
            // Overwritten on each turn, so after the loop it refers to the lowest choice.
            lastChoice_ = &choice;
        }
    }
}

// Those of a note at the page's lower end would open below it.
void NotePanel::ShowChoices() {
    auto& list = Need<ScrollView>("RightBar/List");
    // Gives the world height of a node's lower edge. Height grows upwards, so the viewport's edge
    // minus the last choice's edge is positive when the choice sticks out below.
    const auto end = [](const GameObject& node) { return node.ToWorld()({0, node.GetRect().y}).y; };
    // room is the distance the list can scroll. With 120 hidden and a room of 600, progress rises
    // by 0.2, and it stops at 1. The test for a positive room also keeps the division from zero.
    const float hidden = lastChoice_ ? end(*list.viewport) - end(*lastChoice_) : 0, room = list.content->Size().y - list.viewport->Size().y;
    if (hidden > 0 && room > 0) list.SetProgress(std::min(list.Progress() + hidden / room, 1.0f));
}

// Only this line changes while the cat writes: whatever the player is about to press stays where it is.
void NotePanel::ShowReply(const NoteEvent& event, const NoteId& id) {
    // Indexed by the numeric value of TypingState, so the order must match that enum. The state
    // none takes the path of the finished reply further down.
    static const char* typing[] = {"", " ", "回复中", "回复中.", "回复中..", "回复中..."};
    const auto line = replies_.find(id);
    // The player may have turned to another day while the cat was writing; then there is no line
    // to change.
    if (line == replies_.end() || !line->second) return;
    if (event.catTyping != TypingState::none) return SetWords(*line->second, typing[static_cast<int>(event.catTyping)]);
    const auto* cat = Table<CatsInfoLoader>().GetBaseInfo(Houses().NowCatHouseData()->catId);
    // The at() relies on ShowNote, which enters a line in replies_ only after finding its thinkId
    // in the table.
    SetWords(*line->second, (cat ? cat->name : "猫咪") + "：" + Houses().SayWithNickName(Table<CatHouseLoader>().id2ThinkDic.at(event.thinkId).GetComment(event.comment)));
}

void NotePanel::SetWords(GameObject& line, const std::string& text) {
    Text& words = line.Need<Text>("Text");
    words.SetText(text);
    const float more = std::max(0.0f, words.PreferredHeight(words.Object().Size().x) - words.Object().Size().y);
    line.SetSizeDelta({line.SizeDelta().x, line.SizeDelta().y + more});
}
GameObject& NotePanel::AddLine(Line kind, const std::string& text, int secretId) {
    // Indexed by Line. Option and answered share a template and differ only in the tick set below.
    static const char* templates[] = {"CatHouse/NoteLine", "CatHouse/NoteMine", "CatHouse/NoteCat", "CatHouse/NoteOption", "CatHouse/NoteOption"};
    GameObject& line = *Templates::Instantiate(templates[static_cast<int>(kind)], Need<ScrollView>("RightBar/List").content.Get());
    SetWords(line, text);
    if (kind == Line::option || kind == Line::answered) line.Need("Tick").SetActive(kind == Line::answered);
    if (GameObject* mark = line.Find("Secret")) {
        mark->SetActive(secretId != 0 && !Houses().IsUnlockedSecret(secretId));
        mark->Need<Button>().OnClick(this, [this, secretId] {
            // The panel changes only once the request has been answered. Passing true and the id
            // makes SecretPanel play the reveal for this secret.
            Houses().Req_UnlockCatSecret(secretId, Menu().Showing(), [this, secretId, work = Menu().Work()](const Json&) { Menu().SetPanel({CatHouseMenu::Panel::secret, true, secretId}); });
        });
    }
    return line;
}

// Puts together an album entry from the note's own picture data, with the note's date as its
// title.
void NotePanel::AddPhoto(const CatHouseLoader::ThinkInfo& think, std::int64_t time) {
    const GameDate date = DateUtils::UnixToDataTime(time);
    CatHouseLoader::CatPhoto photo;
    photo.title = std::to_string(date.month) + "月" + std::to_string(date.day) + "日";
    photo.bgResId = think.photoBg;
    photo.photoResId = think.photoDeco;
    GameObject& cell = *Templates::Instantiate("CatHouse/AlbumPhoto", Need<ScrollView>("RightBar/List").content.Get());
    cell.Need<CatPhotoView>("Photo").Show(photo, {});
    cell.Need("New").SetActive(false);
    // Bound to the cell rather than the panel, as the cell goes with the next rebuild. The photo
    // is captured by value because the local one ends with this method.
    cell.Need<Button>().OnClick(&cell, [this, photo] {
        FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
        Need("Detail").SetActive(true);
        Need<CatPhotoView>("Detail/Photo").Show(photo, {});
        CommonAnimation::DoShowEx(Need("Detail"));
    });
}

void NotePanel::Answer(const NoteId& id, int option) {
    // Cleared before the lookup, so the choices close even if the note has gone in the meantime.
    selecting_.reset();
    NoteEvent* event = Find(id);
    if (!event) return RefreshDiary();
    CatHouseData& house = *Houses().NowCatHouseData();
    FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
    // Both fields are set before saving and redrawing: the save then contains the answer, and
    // ShowNote draws the player's line with a reply line still waiting for words.
    event->comment = option;
    event->catTyping = TypingState::seen;
    ++house.ansAmount;
    // The request wants the position of the day, which is the page's distance from the start of
    // the diary: 2 for the third day.
    Houses().Req_SaveDiary(static_cast<int>(PageOf(id.date) - house.diary.data()), house);
    Houses().Req_SaveCatInfo(house, nullptr, nullptr);   // it counts for the bond
    // Must run before UnlockAnswer. Afterwards the answer would count as known, and noteNowNew
    // would miss it.
    if (!Houses().CheckUnlockedAnswer(id.thinkId, option)) noteNowNew.insert(CatHouses::NoteAnswerKey(id.thinkId, option));
    Houses().UnlockAnswer(id.thinkId, option, true);
    RefreshDiary();
    // Started after the rebuild, so that the reply line exists. typing_ isn't renewed here, which
    // lets replies to other notes go on side by side.
    Routines::Start(typing_, CatTyping(id));
}

// The cat takes its time.
Routine NotePanel::CatTyping(NoteId id) {
    // The id is the routine's own copy, as it outlives the call that started it. Each step finds
    // the note again and does nothing if it is gone.
    const auto show = [this, id](TypingState state) {
        NoteEvent* event = Find(id);
        if (!event) return;
        event->catTyping = state;
        ShowReply(*event, id);
    };
    co_await Seconds(1);
    // Three rounds of four quarter-second steps take 3 seconds, so with the first pause the reply
    // appears about 4 seconds after the answer.
    for (int turn = 0; turn < 3; ++turn)
        for (const TypingState state : {TypingState::typing_0, TypingState::typing_1, TypingState::typing_2, TypingState::typing_3}) {
            show(state);
            co_await Seconds(0.25f);
        }
    show(TypingState::none);
}
