/*
 * Gives each cat in the room a pooled bubble and a cycle of its own: wait, perhaps speak, wait
 * again. Every step of the cycle hangs on the word's waits, and renewing it drops whatever was
 * pending, so a word has one timer or one running sequence at a time. DoSpecialSpeak breaks into
 * the cycle from outside, and after the bubble has closed the cycle goes on as usual.
 */
#include "game/hotel/hall/CatWordsManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/RichText.h"
#include "engine/Tween.h"
#include "game/cats/CatSpeakLoader.h"
#include "game/hotel/UIIndoor.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float aboveCat = 122, opening = 0.3f;
}  // namespace

void CatWordsManager::ReloadRoom() {
    std::map<int, int> cats;
    for (const int catId : IndoorManager::GetAllCatInDoor()) cats[catId] = IndoorManager::FindSeatByCatId(catId);
    // Same cats in the same seats: bubbles, timers and talk counts go on undisturbed. A cat that
    // only changed its seat makes all of them start afresh.
    if (cats == cats_) return;
    ClearAllCatWord();
    // Has to follow ClearAllCatWord, which empties cats_.
    cats_ = cats;
    for (const auto& [catId, seat] : cats) {
        // Timers and sequences keep a reference to the word, so its address must not change while
        // others are added; a std::list guarantees that, a vector wouldn't.
        CatWord& word = catWordList.emplace_back();
        word.seat = seat;
        word.bubble = &ObjectPool::Instance().SpawnUnder(Object(), "/CatTalk", "BubbleBox");
        Hush(word);
        StartTime(word);
    }
}
void CatWordsManager::ClearAllCatWord() {
    for (const CatWord& word : catWordList)
        if (word.bubble) ObjectPool::Instance().Unspawn(word.bubble.Get());
    catWordList.clear();
    cats_.clear();
}
void CatWordsManager::StopAllCatWord() {
    for (CatWord& word : catWordList) Hush(word);
}
// Begins a full new wait for each cat; a bubble that StopAllCatWord cut off isn't resumed.
void CatWordsManager::StartAllCatWord() {
    for (CatWord& word : catWordList) StartTime(word);
}
void CatWordsManager::Hush(CatWord& word) {
    // Ends the pending wait or the closing sequence. The cat then stays silent until StartTime or
    // Speak is called for it.
    word.waits.Renew();
    word.isSpeakTime = false;
    Tweens::Kill(*word.bubble);
    word.bubble->SetLocalScale(0);
}

void CatWordsManager::StartTime(CatWord& word) {
    word.waits.Renew();
    TimeUtils::GetInstance().AddOnceInterval(word.waits, [this, &word] { CheckAndSpeak(word); }, Random::Range(5.0f, 7.0f));
}
void CatWordsManager::CheckAndSpeak(CatWord& word) {
    constexpr float first = 0.4f, less = 0.05f, least = 0.1f, showTime = 3;
    const IndoorSpawn& seat = uIIndoor->Seat(word.seat);
    // Falls by 0.02 with each remark: 0.4 at first, 0.3 after five, and 0.1 from the fifteenth on.
    // Only remarks made by itself count, not special ones.
    const float chance = std::max(least, first - less * first * static_cast<float>(word.talkCount));
    const bool speaks = !AnyCatSpecialSpeak() && !uIIndoor->miniGameBall->IsBallIng() && !uIIndoor->touchManager->IsInteractMode() && seat.CurrentCatId && !seat.isSleep && CommonUtils::IsSuccessWithPercent(chance);
    const std::string text = speaks ? Table<CatSpeakLoader>().GetNormalWord(seat.CurrentCatId) : "";
    // Whatever kept it silent, the cat waits another 5 to 7 seconds and tries again; without this
    // its cycle would end here.
    if (text.empty()) return StartTime(word);
    ++word.talkCount;
    Speak(word, text, showTime);
}
// Doesn't ask whether another cat is speaking, so several bubbles can be open at once. An empty
// text, a seat without a bubble or a cat that CheckCat reports is passed over.
void CatWordsManager::DoSpecialSpeak(const IndoorSpawn& seat, const std::string& word, float time) {
    const auto own = std::find_if(catWordList.begin(), catWordList.end(), [&](const CatWord& one) { return one.seat == seat.SpawnId; });
    if (own != catWordList.end() && !word.empty() && !uIIndoor->miniGameBall->CheckCat(seat.CurrentCatId)) Speak(*own, word, time);
}

void CatWordsManager::Speak(CatWord& word, const std::string& text, float time) {
    Hush(word);
    // The text sets the bubble's size, which both Place and the overlap test below need.
    CommonUtils::SetTextSize(*word.bubble, text);
    word.isSpeakTime = true;
    Place(word);
    for (CatWord& other : catWordList) {               // no bubble lies over another
        const Vec2 apart = word.bubble->LocalPosition() - other.bubble->LocalPosition(), room = (word.bubble->Size() + other.bubble->Size()) * 0.5f;
        // Two bubbles overlap if their centres are closer than half their summed sizes on both
        // axes: widths of 200 and 100 collide below 150, provided the heights do too.
        if (&other == &word || !other.isSpeakTime || std::abs(apart.x) >= room.x || std::abs(apart.y) >= room.y) continue;
        Hush(other);
        // Hush has dropped the other cat's timer, so it needs a new one to speak again.
        StartTime(other);
    }
    // Stays open for the given time or as long as the text takes to read, whichever is longer.
    // isSpeakTime holds until the bubble has closed, so the other cats don't start by themselves
    // before that.
    Sequence(word.waits).Append(Tween::Scale(*word.bubble, 1, opening)).Wait(std::max(time, RichText::SecondsToRead(text))).Append(Tween::Scale(*word.bubble, 0, opening)).AppendCall([this, &word] {
        word.isSpeakTime = false;
        StartTime(word);
    });
    if (uIIndoor->InFront()) FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_bubbleTip");
}
bool CatWordsManager::IsSpeaking(int seat) const {
    return std::any_of(catWordList.begin(), catWordList.end(), [seat](const CatWord& word) { return word.seat == seat && word.isSpeakTime; });
}
bool CatWordsManager::AnyCatSpecialSpeak() const {
    return std::any_of(catWordList.begin(), catWordList.end(), [](const CatWord& word) { return word.isSpeakTime; });
}

void CatWordsManager::OnLateFrame() {
    // An open bubble follows its cat as it walks.
    for (const CatWord& word : catWordList)
        if (word.isSpeakTime) Place(word);
}
// Above its cat, and whole within the room.
void CatWordsManager::Place(const CatWord& word) const {
    // In a width of 1000, a bubble of 300 has an edge of 350, so a cat at x = 420 gets its bubble
    // at 350. The bubble must not be wider than this object: std::clamp needs -edge to be no
    // greater than edge.
    const float edge = Object().Size().x / 2 - word.bubble->Size().x / 2;
    const Vec2 cat = uIIndoor->Seat(word.seat).Object().LocalPosition();
    word.bubble->SetLocalPosition({std::clamp(cat.x, -edge, edge), cat.y + aboveCat});
}
