/*
 * Animates the figures on both sides of a board, lets the boss talk, and sends idle player cats to
 * fetch icons. Show fills mine_ and theirs_ for a board, and the other methods work on those two
 * lists, so it has to run first. React turns board events into short animations that fall back to
 * an idle loop. The boss's certainty is stored on its turn and read again when its tile opens, so
 * the order of those events decides what it says. A cat on an errand is marked busy, and Play
 * leaves it alone until it is home.
 */
#include "game/collect/screen/CollectCats.h"

#include <cmath>
#include <functional>

#include "core/GameManager.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/RichText.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/collect/CollectGamePlayerData.h"
#include "ui/animation/SpineUtils.h"

using enum BoardEventKind;

namespace {
std::string Idle() { return "Idle_" + std::to_string(Random::Range(1, 4)); }

// What the boss says of its choice, and then of what it found.
const std::vector<std::string> guesses = {"我猜....是这里？！", "没什么头绪呢，随便选一个吧...", "哎...随便选一个好了....", "试试今天的手气如何..."},
    certain = {"我找到了，一定是在这里！", "根据提示，我看一定是点这里！", "提示太明显了，我就选这里吧~"}, lucky = {"我的运气也太好了吧~", "居然猜对了~", "今天的运气真不错~"},
    asExpected = {"果然，不出我所料~", "结合提示，果然能发现目标~"}, aChest = {"居然不是目标，哎...", "哎...是宝箱也不错啦.."},
    aGhost = {"什么！居然是幽灵...", "呜呜呜...居然不是目标..."}, nothing = {"呜呜，好运没有降临...", "呜呜呜...居然猜错了...", "随便选的啦~不算嘛....呜呜呜.."};
}  // namespace

// Binds the fixed nodes of a row to cat ids. Nodes without an id, or with id 0, are hidden; ids
// beyond the number of nodes are dropped. With three nodes and ids {7, 9}, the third disappears.
void CollectCats::Place(std::vector<Cat>& cats, GameObject& row, const std::vector<int>& ids, bool isDressed) {
    cats.clear();
    const auto nodes = row.Children();
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        const int id = i < ids.size() ? ids[i] : 0;
        // try_emplace stores only the first sighting of a node. A cat caught halfway through a run
        // at a later call therefore doesn't get that spot as its home.
        const Home home = homes_.try_emplace(nodes[i], Home{nodes[i]->AnchoredPosition(), nodes[i]->LocalScale()}).first->second;
        Tweens::Kill(*nodes[i]);                       // whoever was still on an errand for the former board
        // Carry hangs the icon under the cat's node, so an errand cut short would leave it there
        // on the next board.
        for (GameObject* carried : nodes[i]->Children()) carried->Destroy();
        nodes[i]->SetAnchoredPosition(home.place);
        nodes[i]->SetLocalScale(home.scale);
        nodes[i]->SetActive(id != 0);
        if (!id) continue;
        auto& figure = nodes[i]->Need<SkeletonGraphic>();
        CommonUtils::SetCatSpine(figure, id, isDressed);
        figure.Play(0, Idle(), true);
        cats.push_back({&figure, id, false, home.place});
    }
}

void CollectCats::Show(const CollectMapData& level, const CollectMapOnceLevelData& board) {
    Place(mine_, Need("Player"), Data<CollectGamePlayerData>().levelCatConfigList, true);
    std::vector<int> others = board.IsBossLevel() ? std::vector<int>() : level.enemyCatIDs;
    Place(theirs_, Need("Enemy"), others, false);
    Need("Boss").SetActive(board.IsBossLevel());
    Need("Speak").SetActive(false);
    if (!board.IsBossLevel()) return;
    auto& boss = Need<SkeletonGraphic>("Boss");
    CommonUtils::SetCatSpine(boss, board.boss->bossID, false);
    boss.Play(0, Idle(), true);
    // The row was emptied by Place just above, so the boss becomes the sole entry of theirs_ and
    // reacts through the same code as ordinary cats. It must be added after Place, which clears
    // the list.
    theirs_.push_back({&boss, board.boss->bossID, false, boss.Object().AnchoredPosition()});
}

void CollectCats::Play(const std::vector<Cat>& cats, const std::string& animation, int times) {
    for (const Cat& cat : cats) {
        if (cat.isBusy || !cat.figure) continue;
        CommonUtils::DoClearSpineAniState(*cat.figure, cat.id);
        // Negative `times` loops until another animation replaces it. Otherwise the first run
        // starts here, times - 1 more are queued, and idling follows: 2 gives one Play, one Queue,
        // then the idle loop.
        cat.figure->Play(0, animation, times < 0);
        for (int i = 1; i < times; ++i) cat.figure->Queue(0, animation, false);
        if (times >= 0) cat.figure->Queue(0, Idle(), true);
    }
}
void CollectCats::PlayAll(const std::string& mine, const std::string& theirs) {
    Play(mine_, mine, -1);
    Play(theirs_, theirs, -1);
}

void CollectCats::React(const BoardEvent& event, int stepsLeft) {
    const auto both = [&](const char* mine, const char* theirs) {
        constexpr int twice = 2, tense = 3;
        // The player's cats skip the reaction at 1, 2 or 3 steps left; at 0 and from 4 up they
        // join in. The other side always reacts.
        if (stepsLeft < 1 || stepsLeft > tense) Play(mine_, mine, twice);  // with few steps left the player's cats hold their breath
        Play(theirs_, theirs, twice);
    };
    if (event.kind == Beat && event.flag) both("emo_shock", "Jump_Up");
    if (event.kind == BallHit && event.cause == OpenTileEnum::Click) both("Jump_Up", "Spy");
    if (event.kind == BossTurn) {
        // Kept even when no tile was chosen, because SpeakOf compares it with 2, the value for a
        // sure choice, once the tile opens.
        oldSpeakIndex = event.number;
        if (event.tile >= 0) Say(Random::Any(event.number == 2 ? certain : guesses));
    }
    if (event.kind == BossSteps && event.number <= 3) Play(theirs_, event.number ? "emo_nervous" : "emo_sad", 2);  // it is running out of steps
    if (event.kind != Open) return;
    if (event.cause == OpenTileEnum::Boss) SpeakOf(event);
    // Tiles opened by any other cause move nobody.
    if (event.cause != OpenTileEnum::Click && event.cause != OpenTileEnum::Boss) return;
    const bool isMine = event.cause == OpenTileEnum::Click;
    // Assigns the animations by who opened the tile. If the boss opens a Ghost, its side plays
    // "Hurt" and the player's side "Attack_Ready"; after a player's click it is the other way
    // round.
    const auto whose = [&](const char* finder, const char* other) { isMine ? both(finder, other) : both(other, finder); };
    switch (event.result) {
        case TileResultEnum::CatFoot:
        case TileResultEnum::Chest:
        case TileResultEnum::Item: whose("Jump_Up", "emo_shock"); break;
        case TileResultEnum::Hint: whose("Attack", "emo_nervous"); break;
        case TileResultEnum::Ghost: whose("Hurt", "Attack_Ready"); break;
        default: whose("Shock", "emo_angry"); break;
    }
}

void CollectCats::SpeakOf(const BoardEvent& opened) {
    const bool wasSure = oldSpeakIndex == 2;
    if (opened.result == TileResultEnum::CatFoot) return Say(Random::Any(wasSure ? asExpected : lucky));
    // A sure choice that misses gets this one line whatever was under the tile; chest, ghost and
    // nothing are told apart only after a guess.
    if (wasSure) return Say("不可能!必中的没有脚印？");
    Say(Random::Any(opened.result == TileResultEnum::Chest ? aChest : opened.result == TileResultEnum::Ghost ? aGhost : nothing));
}
void CollectCats::Say(const std::string& text) {
    GameObject& bubble = Need("Speak");
    // The sequence of an earlier line would otherwise go on and hide the bubble while the new text
    // is being read.
    Tweens::Kill(bubble);
    bubble.SetActive(true);
    bubble.SetLocalScale(0);
    bubble.Need<Text>("Word").SetText(text);
    Sequence(&bubble).Append(Tween::Scale(bubble, 1.2f, 0.15f)).Append(Tween::Scale(bubble, 0.9f, 0.15f)).Append(Tween::Scale(bubble, 1, 0.1f)).Wait(RichText::SecondsToRead(text)).Append(Tween::Scale(bubble, 0, 0.2f)).AppendCall([&bubble] {
        bubble.SetActive(false);
    });
}

bool CollectCats::Carry(GameObject& icon, std::function<void()> onArrival) {
    std::vector<std::size_t> idle;
    for (std::size_t i = 0; i < mine_.size(); ++i)
        if (!mine_[i].isBusy) idle.push_back(i);
    // Nothing has been touched yet, and onArrival won't be called, so the caller still has the
    // icon to deal with.
    if (idle.empty()) return false;
    const std::size_t chosen = Random::Any(idle);
    Cat& cat = mine_[chosen];
    cat.isBusy = true;
    SkeletonGraphic& figure = *cat.figure;
    GameObject& body = figure.Object();
    CommonUtils::DoClearSpineAniState(figure, cat.id);
    // The cat stops 30 below the icon, then leaves to the left, 60 lower still. For an icon at
    // height 200 and a width of 1000, that is height 170, then x -580 at height 110.
    const Vec2 place = icon.WorldPosition() - Vec2{0, 30}, away{-Object().Size().x / 2 - 80, place.y - 60};
    // The sign of x only says which way the cat looks. Taking the size without it lets face set
    // either direction, whatever the current one is.
    const float scale = std::abs(body.LocalScale().x);
    const auto face = [&body, scale](bool isRight) { body.SetLocalScale({isRight ? scale : -scale, scale}); };
    face(true);
    figure.Play(0, "Run3", true);
    Sequence(&body)
        .Append(Tween::WorldMove(body, place, 0.6f))
        .AppendCall([&figure] { figure.Play(0, "Attack", false); })
        .Wait(figure.Length("Attack"))
        .AppendCall([&icon, &body, &figure, face] {
            icon.SetParent(&body, true);
            face(false);
            figure.Play(0, "Run3", true);
        })
        .Append(Tween::WorldMove(body, away, 0.6f))
        .AppendCall([&icon, &body, face, home = cat.home, onArrival = std::move(onArrival)] {
            // The icon is destroyed before onArrival runs, so the callback must not use it.
            icon.Destroy();
            onArrival();
            face(true);
            body.SetAnchoredPosition(home - Vec2{180, 0});
        })
        .Append(Tween::Move(body, cat.home, 0.3f))
        .AppendCall([this, chosen, &figure, face] {
            face(true);
            figure.Play(0, Idle(), true);
            // An index is captured instead of the Cat reference, since Place may refill mine_ in
            // the meantime and leave a reference dangling; the bound covers a shorter list.
            if (chosen < mine_.size()) mine_[chosen].isBusy = false;
        });
    return true;
}
