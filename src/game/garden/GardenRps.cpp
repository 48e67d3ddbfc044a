/*
 * Plays up to three turns of scissors, paper, stone against a cat that gives a hint first. RpsCat
 * settles the cat's hand in CatSay, before the buttons appear, and carries a promise over to the
 * next turn in promise_. Play repeats Turn, which shows the hint, waits for playerSelect, counts
 * down, judges, and reports the result to TurnEnds. CatSay and TurnEnds have to alternate, since
 * TurnEnds goes by the nowMessage and message_now that CatSay left. The sign of nowScore decides
 * the game.
 */
#include "game/garden/GardenRps.h"

#include <algorithm>

#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/RichText.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/Garden.h"

using Select = RpsCat::SelectType;
using Message = RpsCat::MessageType;
using WinState = GardenMiniGame::WinState;

namespace {
// Both lists go by SelectType. The picture numbers don't run in that order: paper, 1, has sign_3
// and rock, 2, has sign_2.
constexpr const char *names[] = {"剪刀", "布", "石头"}, *pictures[] = {"minigame/sign_1", "minigame/sign_3", "minigame/sign_2"};
const char* Word(Select select) { return names[static_cast<int>(select)]; }
std::string Marked(const char* words) { return std::string("<color=#C9503F>") + words + "</color>"; }
std::vector<Select> Without(std::vector<Select> list, Select one) {
    std::erase(list, one);
    return list;
}
}  // namespace

// --- the cat's mind ---

WinState RpsCat::Judge(Select player, Select cat) {
    if (player == cat) return WinState::draw;
    // Adding 3 keeps the remainder from being negative. Rock against scissors: (0 - 2 + 3) % 3 =
    // 1, a win; scissors against rock: (2 - 0 + 3) % 3 = 2, a loss.
    return (static_cast<int>(cat) - static_cast<int>(player) + 3) % 3 == 1 ? WinState::win : WinState::lose;  // each beats the next
}

std::vector<Message> RpsCat::Messages() const {
    std::vector<Message> kinds{Message::mayPush_Now};
    const bool hasChoice = useableList.size() > 1;
    if (hasChoice) kinds.push_back(Message::mustNotPush_Now);
    if (hasChoice && !promise_) kinds.push_back(Message::mustNotPushEver);  // it would have to choose anew, whatever it promised
    // These speak of a later turn, so the last one can't use them. nowTurn has already been raised
    // by CatSay: they are open in turns 1 and 2 of 3.
    if (nowTurn < turns)
        for (int kind = static_cast<int>(Message::mustNotPushEver_IfYouWinNow); kind < static_cast<int>(Message::count); ++kind) kinds.push_back(static_cast<Message>(kind));
    std::erase(kinds, nowMessage);                 // never the same twice
    return kinds;
}
void RpsCat::Choose() {
    // A promise not to play a hand narrows the draw, a promise to play one overrides it below. It
    // is used up here, after Messages() has looked at it and before CatSay may store a new one.
    catSelect = CommonUtils::GetRandomOf(promise_ && !promise_->plays ? Without(useableList, promise_->select) : useableList);
    if (promise_ && promise_->plays) catSelect = promise_->select;
    promise_.reset();
}

std::string RpsCat::CatSay() {
    ++nowTurn;
    nowMessage = CommonUtils::GetRandomOf(Messages(), Message::mayPush_Now);
    Choose();
    message_now = CommonUtils::GetRandomOf(useableList);
    message_next = CommonUtils::GetRandomOf(useableList);
    const bool isNow = catSelect == message_now;
    const auto next = [&](bool ifNow, bool plays) {
        if (isNow == ifNow) promise_ = {message_next, plays};
        return std::string("如果我这回合") + (ifNow ? "出" : "不出") + Word(message_now) + "，下回合就" + Marked(plays ? "出" : "不出") + Word(message_next) + "。";
    };
    switch (nowMessage) {
        case Message::mustNotPush_Now:
            // Drawn again from the hands that weren't chosen, since the random one from above
            // could be the very hand the cat is about to play.
            message_now = CommonUtils::GetRandomOf(Without({Select::scissors, Select::paper, Select::rock}, catSelect));
            return "我一定" + Marked("不出") + Word(message_now) + "。";
        case Message::mustNotPushEver:
            std::erase(useableList, message_now);
            // Choose() may have picked the hand just given up. One hand at least is left, because
            // Messages() offers this only when there are two or more.
            catSelect = CommonUtils::GetRandomOf(useableList);
            return "从这个回合开始，每个回合我都" + Marked("不会出") + Word(message_now) + "。";
        case Message::mustNotPushEver_IfYouWinNow: return "如果这回合你赢了，我" + Marked("再也不出") + Word(message_now) + "。";
        case Message::mustPushNext_IfPushNow: return next(true, true);
        case Message::mustNotPushNext_IfPushNow: return next(true, false);
        case Message::mustPushNext_IfNotPushNow: return next(false, true);
        case Message::mustNotPushNext_IfNotPushNow: return next(false, false);
        default: return MaySay();
    }
}
// One of two is right; the only one that it has left, when there is no other.
std::string RpsCat::MaySay() {
    message_now = catSelect;
    // Drawn from all three, so it can be a hand the cat has given up; a player who remembers that
    // knows the answer.
    message_next = CommonUtils::GetRandomOf(Without({Select::scissors, Select::paper, Select::rock}, catSelect));
    const std::string start = "我可能会" + Marked("出");
    if (useableList.size() == 1) return start + Word(catSelect) + "。";
    // Without the swap the hand named first would be the true one each time.
    if (Random::Range(0, 2)) std::swap(message_now, message_next);
    return start + Word(message_now) + "或" + Word(message_next) + "。";
}
void RpsCat::TurnEnds(WinState forPlayer) {
    ++ended[forPlayer];
    if (forPlayer == WinState::win) ++nowScore;
    if (forPlayer == WinState::lose) --nowScore;
    // The size check keeps the last hand in the list, from which Choose() must be able to draw.
    if (forPlayer == WinState::win && nowMessage == Message::mustNotPushEver_IfYouWinNow && useableList.size() > 1) std::erase(useableList, message_now);
}

// --- the game ---

namespace {
using Talk = std::vector<std::string>;
const Talk lostFirst{"呜……我出之前还练过的！", "下一回合我要认真了哦！", "你是不是偷看我的爪子了？"}, lostOnce{"哎呀，这一爪被你猜中了。", "你的手比我的爪子还快！", "呜，就差一点点……"},
    lostAgain{"又输了！今天的小鱼干没有味道了……", "等等，让我舔舔爪子冷静一下。", "你、你是不是专门学过？"};
const Talk wonFirst{"嘿嘿，看到了吗，这就是实力！", "先赢一局，心情真好~", "我的爪子今天特别听话！"}, wonOnce{"终于轮到我赢啦！", "看吧，认真起来的猫就是不一样。", "这一爪出得漂亮吧？"},
    wonAgain{"又赢啦！要不要拜我为师？", "哎呀，不小心又赢了。", "这就是旅馆第一猜拳王！"};
const Talk draws[] = {{"咦，一样的！我们想到一块儿去啦。", "平手平手，谁也不吃亏！", "你是我肚子里的小鱼吗？"}, {"又一样？你是不是住在我脑袋里？", "第二次平手啦，真有默契~"}, {"三回都一样，我们上辈子一定是同一窝的！", "全是平手！这可比赢还难呢。"}};
// Before the # stands the animation, after it what is said; Play splits them.
const Talk catWinGameTalk{"Dese#赢啦！今天的晚饭要加一条小鱼干！", "Success#承让承让~下次让你一爪！", "emo_star#我宣布，这块草坪归我了！"}, catLoseGameTalk{"emo_sad#输了……可是跟你玩还是很开心。", "Failure#呜，再练一百遍再来找你！", "emo_shock#你也太厉害了吧！教教我嘛！"},
    drawGameTalk{"Idle_3#打成平手，那奖品一人一半！", "emo_happy#谁也没输，真好呀~", "Gulu#平局的话……就再陪我一会儿吧。"};
// The result is the player's, the lists are named from the cat's side, so a win picks from the
// lost ones. Turn 1 takes the first list; later, a result already seen takes the third and a new
// one the second. For draws, before runs from 0 to 2 in three turns and is the index itself.
const Talk& TalkOf(WinState result, int turn, int before) {  // so many turns had gone the same way
    if (result == WinState::draw) return draws[before];
    const auto& [first, once, again] = result == WinState::win ? std::tie(lostFirst, lostOnce, lostAgain) : std::tie(wonFirst, wonOnce, wonAgain);
    return turn == 1 ? first : before > 0 ? again : once;
}
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/Indoor/NewMiniGame/") + name); }
struct Outcome {
    GardenGamePanel::Mark mark;
    const char *animation, *sound, *button;
};
// The mark is the player's and the animation the cat's, which is why a lost turn goes with
// "Success".
constexpr Outcome outcomes[] = {  // in the order of WinState
    {{"minigame/mark_lose", 40}, "Success", "sfx_mng_g_wrong", "sfx_mng_g_wrongButton"},
    {{"minigame/mark_win", 48}, "Failure", "sfx_mng_g_right", "sfx_mng_g_rightButton"},
    {{"minigame/mark_draw", 40}, "Idle_3", "mng_r_countDown_short", "mng_r_countDown_short"}};
}  // namespace

GameObject& GardenMiniGameRps::Button_(int select) const {
    constexpr const char* buttons[] = {"SelectGroup/Btn_scissors", "SelectGroup/Btn_paper", "SelectGroup/Btn_rock"};
    return Need(buttons[select]);
}
void GardenMiniGameRps::ShowHands(const char* mine, const char* cats) const {
    for (const auto& [hand, picture] : {std::pair{"Result_Me", mine}, std::pair{"Result_Cat", cats}}) {
        Need<Image>(std::string(hand) + "/Tip").SetSprite(Pictures::Find(picture));
        CommonAnimation::DoJumpAni(Need(hand));
    }
}

Routine GardenMiniGameRps::Play() {
    for (int i = 0; i < RpsCat::turns; ++i) Button_(i).Need<Button>().OnClick(this, [this, i] { playerSelect = static_cast<Select>(i); });
    Panel().ResetMarks(RpsCat::turns);
    RpsCat cat;
    while (!cat.IsOver()) co_await Turn(cat);
    winState = cat.nowScore > 0 ? WinState::win : cat.nowScore < 0 ? WinState::lose : WinState::draw;
    Panel().ReShowWinMark();
    const auto last = MyStringUtil::Split(CommonUtils::GetRandomOf(winState == WinState::win ? catLoseGameTalk : winState == WinState::lose ? catWinGameTalk : drawGameTalk), '#');
    CatPlays(last.at(0).c_str());
    co_await Seconds(1.5f);
    // A game decided after two turns has just two marks to reveal.
    for (int turn = 0; turn < cat.nowTurn; ++turn) {
        Sound("mng_r_countDown_short");
        Panel().ShowWinMarkIndex(turn);
        co_await Seconds(0.5f);
    }
    co_await Boast(last.at(1), 2);
    CatIsSilent();
    Panel().HideWinMark();
}

// People have no paws to boast of.
Routine GardenMiniGameRps::Boast(std::string words, float least) {
    if (CatsInfoLoader::IsCat(Cat().id)) CatSays(words);
    // The pause is kept even when nothing is said, so the steps that follow keep their pace.
    co_await Seconds(std::max(least, RichText::SecondsToRead(words)));
}

Routine GardenMiniGameRps::Turn(RpsCat& cat) {
    for (const char* hand : {"Result_Me", "Result_Cat"}) {
        Need(hand).SetActive(false);
        Need<Image>(hand).SetSprite(Pictures::Find("minigame/card"));
    }
    CatSays(cat.CatSay());
    CatPlays("Idle_1");
    Garden::Instance()->PlayCatSound(Cat().id, false);
    co_await Seconds(1);
    // Clears the pick of the turn before, which would end the wait below at once.
    playerSelect.reset();                          // whoever has decided already need not wait for the buttons to stand still
    for (int i = 0; i < RpsCat::turns; ++i) CommonAnimation::ShowPanel(Button_(i));
    Panel().ShowTurnHint(cat.nowTurn - 1);
    Sound("mng_r_countDown_short");
    co_await Seconds(0.5f);
    co_await Until([this] { return playerSelect.has_value(); });
    // Copied, because a press while the buttons are still on their way out would change
    // playerSelect.
    const Select mine = *playerSelect;
    Panel().ShowMiniGameBackBtn(false);
    CatIsSilent();
    CommonAnimation::DoJumpAni(Button_(static_cast<int>(mine)));
    for (int i = 0; i < RpsCat::turns; ++i)
        if (i != static_cast<int>(mine)) CommonAnimation::HidePanel(Button_(i));
    co_await Seconds(1);
    CommonAnimation::HidePanel(Button_(static_cast<int>(mine)));
    co_await Seconds(0.5f);

    for (const char* hand : {"Result_Me", "Result_Cat"}) Need(hand).SetActive(true);
    for (const char* count : {"minigame/count_3", "minigame/count_2", "minigame/count_1"}) {
        ShowHands(count, count);
        Sound("mng_r_countDown_short");
        co_await Seconds(1);
    }
    ShowHands(pictures[static_cast<int>(mine)], pictures[static_cast<int>(cat.catSelect)]);
    co_await Seconds(1);
    // catSelect hasn't changed since CatSay, so the hand judged is the one the hint was about.
    const WinState result = RpsCat::Judge(mine, cat.catSelect);
    const Outcome& outcome = outcomes[static_cast<int>(result)];
    cat.TurnEnds(result);
    Panel().SetMark(cat.nowTurn - 1, outcome.mark);
    Panel().ShowTurnHint(-1);
    // On a draw both conditions hold and both hands get the winning card.
    if (result != WinState::lose) Need<Image>("Result_Me").SetSprite(Pictures::Find("minigame/card_win"));
    if (result != WinState::win) Need<Image>("Result_Cat").SetSprite(Pictures::Find("minigame/card_win"));
    CatPlays(outcome.animation);
    Sound(outcome.sound);
    Sound(outcome.button);
    co_await Seconds(2);
    for (const char* hand : {"Result_Me", "Result_Cat"}) CommonAnimation::HidePanel(Need(hand));
    // TurnEnds has counted this turn already; less one leaves the earlier turns with the same
    // result.
    co_await Boast(CommonUtils::GetRandomOf(TalkOf(result, cat.nowTurn, cat.ended[result] - 1)), 3);
    CatIsSilent();
    co_await Seconds(0.5f);
}
