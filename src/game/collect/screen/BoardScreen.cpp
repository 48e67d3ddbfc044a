/*
 * Draws a level's board and plays what has happened on it. Lay builds the nodes for tiles,
 * creatures, train links and water from the manager; afterwards Play takes the manager's events
 * and shows them beat by beat. Show starts the animation of one event and returns how long the
 * beat should last because of it, without waiting itself. Tiles are addressed by id through tiles_
 * and places_, creatures through creatures_, and X-ray marks through marks_. Events carry what is
 * to be shown, since the board may already be further on than the picture; marks and train links
 * are read from the board itself.
 */
#include "game/collect/screen/BoardScreen.h"

#include <algorithm>
#include <cmath>

#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

using enum BoardEventKind;

namespace {
// Nodes are scaled by tileSize_ / tileUnits, so a tile of 92 gets a scale of 0.92.
constexpr float tileUnits = 100;                        // of the tile's template
constexpr const char* sounds = "event:/CollectGame/SweepGame/";
void Sound(const std::string& name) { FMODSoundPlayer::JustPlayOneShot(sounds + name); }
SpritePtr Picture(const std::string& name) { return Pictures::Find("MiniGameBasic/" + name); }
std::string Numbered(const std::string& name, int number) { return name + std::to_string(number); }

// The icon of each axis is drawn once; an arrow beside its tile turns.
constexpr int axisIcon[] = {2, 1, 4, 3};
// Indexed like wayStep. Ways 2n and 2n + 1 are the two ends of axis n, which is why each pair here
// lies 180 degrees apart; the hints count on that pairing.
constexpr float arrowTurn[] = {0, 180, 90, 270, 45, 225, 315, 135};
}  // namespace

// --- laying it ---

void BoardScreen::Lay(BaseCollectPlayManager& manager) {
    // Just a pointer is kept, so the manager must live as long as this screen plays, draws or
    // takes taps.
    board_ = &manager;
    // A screen can be laid again: the old nodes go first, then the lists that point to them, and
    // the new level starts with empty ones.
    for (const char* layer : {"Frame", "Links", "Creatures", "Marks", "Effects"})
        for (GameObject* old : Need(layer).Children()) old->DestroyNow();
    tiles_.clear();
    creatures_.clear();
    marks_.clear();
    places_.clear();
    // Stretches the waits between beats in Play; the tweens themselves keep their own lengths.
    pace_ = 1;
    const CollectMapOnceLevelData& map = manager.Map();
    const Vec2 room = Need("Room").Size();
    // The largest square that fits both ways, but at most 92. A room of 700 by 800 with 7 columns
    // and 10 rows allows 100 and 80, so the tiles become 80.
    tileSize_ = std::min({room.x / static_cast<float>(map.col), room.y / static_cast<float>(map.row), 92.0f});
    const Vec2 size{tileSize_ * static_cast<float>(map.col), tileSize_ * static_cast<float>(map.row)};
    Need("Ground").SetSizeDelta({size.x + 30, size.y + 34});
    // A picture named by the map wins. Otherwise the first rule that fits decides, so a seesaw
    // level with ghosts gets 3, not 2.
    const int frame = map.mapBG >= 0 ? map.mapBG : map.seesaw ? 3 : map.ghost ? 2 : map.IsBossLevel() ? 1 : 0;
    Need<Image>("Ground").SetSprite(Pictures::Find(Numbered("BlockMenuPack/BlockBG_", frame)));
    for (const BaseNewTile* tile : manager.Tiles()) {
        GameObject& node = *Templates::Instantiate("Collect/Tile", &Need("Frame"));
        // places_ and tiles_ grow together and are later indexed by tile id. Tiles() must
        // therefore give the tiles in the order of their ids, starting at 0.
        places_.push_back(tile->At());
        tiles_.emplace_back(&node);
        node.SetLocalScale(tileSize_ / tileUnits);
        node.SetAnchoredPosition(PlaceOf(tile->At()));
        FillTile(node, *tile);
        // The click keeps the id and asks the board for the tile at the moment of the tap.
        node.Need<Button>().OnClick(this, [this, id = tile->id] { onTap.Raise(*board_->GetTileById(id)); });
        for (const auto& type : tile->tileTypeList)
            if (type->kind == TileTypeEnum::Monster || type->kind == TileTypeEnum::Mummy) AddCreature(*tile, *type);
    }
    // Has to follow the loop, because the links are laid between tile nodes that must already
    // stand in their places.
    DrawLinks();
    Need("Water").SetActive(manager.WaterHalf() >= 0);
    // The water is set up through the same call that later moves it, so it also grows into its
    // half here. A negative half means a level without water.
    if (manager.WaterHalf() >= 0) ShowWater(manager.WaterHalf(), false);
    Object().SetAnchoredPosition({1100, Object().AnchoredPosition().y});
    Sequence(this).Append(Tween::MoveX(Object(), 0, 0.4f).With(Ease::OutCubic));
}

// The origin is the middle of the board and y grows upwards, while rows count downwards. On a 5 by
// 5 board with tiles of 80, cell (0, 0) lies at (-160, 160) and cell (2, 2) at (0, 0).
Vec2 BoardScreen::PlaceOf(Cell cell) const {
    const CollectMapOnceLevelData& map = board_->Map();
    return {tileSize_ * (static_cast<float>(cell.x) + 0.5f - static_cast<float>(map.col) / 2), tileSize_ * (static_cast<float>(map.row) / 2 - static_cast<float>(cell.y) - 0.5f)};
}

void BoardScreen::FillTile(GameObject& node, const BaseNewTile& tile) {
    // In the tutorial the back is fixed, elsewhere it is drawn by lot. The picture's number is the
    // map's set times 10000 plus this one: set 3 with back 1 gives 30001.
    const int back = board_->Run().isTutorial ? 1 : Random::Range(1, 7);
    node.Need<Image>("Back").SetSprite(Pictures::Find(Numbered("BlockBack/", board_->Map().tileCardBackRes * 10000 + back)));
    node.Need("Back/Group").SetActive(tile.groupID >= 0);
    // Groups count from 0 and their pictures from 1; a negative groupID means that the tile
    // belongs to none.
    if (tile.groupID >= 0) node.Need<Image>("Back/Group").SetSprite(Pictures::Find(Numbered("Collect/group_", tile.groupID + 1)));
    node.Need("Back/Ghost").SetActive(tile.isGhostTile);
    node.Need("Train").SetActive(tile.Type(TileTypeEnum::Train) != nullptr);
    const bool hasBalloon = tile.Type(TileTypeEnum::Ball) != nullptr;
    node.Need("Balloon").SetActive(hasBalloon);
    // Leaves early, so whatever every tile needs has to be set above this line.
    if (!hasBalloon) return;
    node.Need<Image>("Balloon").SetSprite(Pictures::Find(Numbered("Collect/balloon_", Random::Range(1, 7))));
    CommonAnimation::DoFlyAni(node.Need("Balloon"), {1, 1});
}

// Monsters show the ways they act in, mummies an arrow with the number of steps. MoveCreature
// later tells the two apart by whether that arrow is active.
void BoardScreen::AddCreature(const BaseNewTile& tile, const TileTypeData& type) {
    GameObject& node = *Templates::Instantiate("Collect/Creature", &Need("Creatures"));
    node.SetLocalScale(tileSize_ / tileUnits);
    node.SetAnchoredPosition(PlaceOf(tile.At()));
    auto& body = node.Need<SkeletonGraphic>("Body");
    const bool isMummy = type.kind == TileTypeEnum::Mummy;
    body.skeleton = Figures::Find(isMummy ? "CollectMummy/1" : Numbered("CollectEnemy/", type.pattern));
    body.Rebuild();
    body.Play(0, "Idle", true);
    node.Need("Ways").SetActive(!isMummy);
    node.Need("Arrow").SetActive(isMummy);
    if (!isMummy) node.Need<Image>("Ways").SetSprite(Pictures::Find(Numbered("Collect/ways_", type.pattern)));
    // A creature that acts at every step needs no countdown, so the clock appears from 2 on.
    node.Need("Clock").SetActive(type.updateStep >= 2);
    node.Need<Text>("Arrow/Num").SetText(std::to_string(type.moveStep));
    // Must come before the Show below, which looks the creature up by this id and would otherwise
    // find nothing to set.
    creatures_[type.id] = {&node, tile.id, type.moveStep};
    // A made-up event sets the clock's number and the arrow's turn, so the first look and later
    // changes go through the same code.
    Show({.kind = Clock, .id = type.id, .number = type.updateStep, .cell = type.moveDirection});
}

// --- playing what has happened ---

Routine BoardScreen::Play() { return Play(board_->TakeEvents()); }
// Neighbouring events with the same beat start together, and the longest of them sets the wait:
// 0.3 and 0.45 give 0.45 times pace_. The inner loop moves i on, so the outer one has no step. The
// events are taken by value because they must outlast the co_await.
Routine BoardScreen::Play(std::vector<BoardEvent> events) {
    for (std::size_t i = 0; i < events.size();) {
        float longest = 0;
        for (const int beat = events[i].beat; i < events.size() && events[i].beat == beat; ++i) {
            longest = std::max(longest, Show(events[i]));
            onEvent.Raise(events[i]);
        }
        // A beat whose events return 0 passes straight on to the next.
        if (longest > 0) co_await Seconds(longest * pace_);
    }
    // Marks tell what the board holds now, and the board is ahead of the events while they play;
    // so they are brought up to date at the end.
    RefreshMarks();
}

float BoardScreen::Show(const BoardEvent& event) {
    // Gives null for a creature that is gone or unknown, and the cases below then skip their work.
    const auto creature = [&]() -> GameObject* {
        const auto found = creatures_.find(event.id);
        return found == creatures_.end() ? nullptr : found->second.node.Get();
    };
    switch (event.kind) {
        case Open: return Uncover(event);
        case Cover: {
            GameObject& tile = TileNode(event.tile);
            Sound("bad1");
            if (board_->Map().filp) Stamp(event.tile, Pictures::Find("Collect/rule_Wind"), 1);
            // The face changes when the tile is at its thinnest. The turn takes 0.32 seconds, and
            // the beat waits 0.35 so that it is over by then.
            Turn(tile, [&tile] {
                tile.Need("Back").SetActive(true);
                for (const char* shown : {"Result", "Hint"}) tile.Need(shown).SetActive(false);
                tile.Need<Image>("Floor").SetSprite(Picture("Black_0"));
            });
            return 0.35f;
        }
        case Move: return MoveTile(event);
        case HintCount: ShowHint(TileNode(event.tile), event); return 0.15f;
        case HintEmpty:
            // The hint stays active at scale 0. ShowHint can use it again, since its Pop starts
            // from 0 and ends at full size.
            Sequence(&TileNode(event.tile)).Append(Tween::Scale(TileNode(event.tile).Need("Hint"), 1.2f, 0.2f)).Append(Tween::Scale(TileNode(event.tile).Need("Hint"), 0, 0.1f));
            return 0.3f;
        case HintGone: TileNode(event.tile).Need("Hint").SetActive(false); return 0;
        case BallHit: return PopBalloon(event);
        case Poke:
            for (const auto& [id, guard] : creatures_)
                if (guard.node && guard.tile == event.tile) {
                    guard.node->Need<SkeletonGraphic>("Body").Play(0, "Tap", false);
                    guard.node->Need<SkeletonGraphic>("Body").Queue(0, "Idle", true);
                }
            Sound("balloon");
            return 0;
        case Clock:
            if (GameObject* node = creature()) {
                node->Need<Text>("Clock/Num").SetText(std::to_string(event.number));
                // The event brings a direction as a step, and the way with the same step gives the
                // angle. If none matches, the arrow keeps its turn.
                for (int way = 0; way < 8; ++way)
                    if (wayStep[way] == event.cell) Sequence(node).Append(Tween::Rotate(node->Need("Arrow/Way"), arrowTurn[way], 0.2f));
            }
            return 0;
        case CreatureMove: return MoveCreature(event);
        case CreatureDie:
            if (GameObject* node = creature()) {
                Sound("balloon");
                Sequence(node).Append(Tween::Scale(*node, tileSize_ / tileUnits * 1.3f, 0.12f)).Append(Tween::Scale(*node, 0, 0.2f)).OnComplete([node] { node->Destroy(); });
                // Taken from the map at once, while the node still shrinks. Events that follow no
                // longer find the creature, and the node destroys itself at the end.
                creatures_.erase(event.id);
            }
            return 0.3f;
        case XRay: ShowMark(*board_->GetTileById(event.tile)); return 0;
        case Bomb: Stamp(event.tile, ItemPictures::GetAdvBonusSpriteById(BaseCollectPlayManager::BoomItem), 1.5f); return 0.5f;
        case Water: ShowWater(event.number, event.flag); return 0.5f;
        // Shows nothing: with the flag set it is a pause of 0.4 seconds, without it no wait.
        case Beat: return event.flag ? 0.4f : 0;
        case Group: ShowWonGroup(event); return 0.7f;
        case BossTurn: return 1;
        case BossPaw: {
            GameObject& paw = *Templates::Instantiate("Collect/BossPaw", &Need("Effects"));
            const Vec2 place = PlaceOf(places_[event.tile]);
            paw.SetAnchoredPosition(place + Vec2{180, 140});
            Sequence(&paw).Append(Tween::Move(paw, place, 0.3f).With(Ease::InQuad)).Append(Tween::Scale(paw, 0.8f, 0.08f)).Append(Tween::Scale(paw, 1, 0.1f)).Append(Tween::Move(paw, place + Vec2{200, 180}, 0.3f)).OnComplete([&paw] { paw.Destroy(); });
            // The paw lands after 0.3 seconds and needs 0.78 altogether. The next beat may begin
            // shortly after the landing, while the paw is still pressing and leaving.
            return 0.4f;
        }
        default: return 0;
    }
}

// Narrows the tile to nothing, runs halfWay, and widens it again, like a card being turned.
// Stopping the old tweens and setting the scale first keeps a tile whose turn was interrupted from
// staying narrow.
void BoardScreen::Turn(GameObject& tile, std::function<void()> halfWay) {
    Tweens::Kill(tile);
    tile.SetLocalScale(tileSize_ / tileUnits);
    Sequence(&tile).Append(Tween::ScaleX(tile, 0, 0.16f)).AppendCall(std::move(halfWay)).Append(Tween::ScaleX(tile, tileSize_ / tileUnits, 0.16f));
}

// Grows past its size, falls short of it and settles, in 0.31 seconds. For a size of 0.8 the steps
// are 1.04, 0.68 and 0.8.
void BoardScreen::Pop(GameObject& node, float size) {
    node.SetLocalScale(0);
    Sequence(&node).Append(Tween::Scale(node, 1.3f * size, 0.12f)).Append(Tween::Scale(node, 0.85f * size, 0.09f)).Append(Tween::Scale(node, size, 0.1f));
}

float BoardScreen::Uncover(const BoardEvent& event) {
    GameObject& tile = TileNode(event.tile);
    if (event.cause == OpenTileEnum::Click || event.cause == OpenTileEnum::Boss) Sound("tapOnBlock");
    // An open tile shows its content itself. Taking the entry out of marks_ also keeps
    // RefreshMarks from drawing the mark again.
    if (const auto mark = marks_.find(event.tile); mark != marks_.end()) {
        if (mark->second) mark->second->Destroy();
        marks_.erase(mark);
    }
    // The event is copied, because the call runs 0.16 seconds later, when the caller's reference
    // may no longer hold.
    Turn(tile, [this, &tile, event] {
        tile.Need("Back").SetActive(false);
        ShowResult(tile, event);
    });
    // What a tap or the boss opens stands a little longer than tiles that open in consequence.
    return event.cause == OpenTileEnum::Click || event.cause == OpenTileEnum::Boss ? 0.45f : 0.3f;
}

// Runs while the tile is edge-on. None and Hint leave the Result picture off and the floor
// untouched; other kinds get a picture, a floor and, after a tap, a sound.
void BoardScreen::ShowResult(GameObject& tile, const BoardEvent& event) {
    const bool isMouse = board_->Map().mouse.has_value(), isClick = event.cause == OpenTileEnum::Click;
    const bool isPicture = event.result != TileResultEnum::None && event.result != TileResultEnum::Hint;
    tile.Need("Result").SetActive(isPicture);
    if (!isPicture) {
        if (event.result == TileResultEnum::Hint) {
            ShowHint(tile, event);
            // With a single way this sends one arrow, to event.to if that is set. With way below 0
            // it returns at once, and the loop sends two: axis 2 gives ways 4 and 5, its opposite
            // ends.
            FlyArrow(event.tile, event.way, event.to);
            if (event.way < 0)
                for (const int way : {2 * event.axis, 2 * event.axis + 1}) FlyArrow(event.tile, way, -1);
        }
        if (isClick && event.result == TileResultEnum::Hint) Sound("bad1");
        return;
    }
    // These are the values for results that no branch below names; the branches replace just what
    // differs.
    SpritePtr picture = Picture("icon_5");
    std::string floor = "Black_0", sound = "findFootprint";
    if (event.result == TileResultEnum::CatFoot) {
        picture = Picture(isMouse ? "icon_4" : board_->Map().IsGroupLevel() ? "icon_6" : "icon_2");
        floor = "Black_2";
    } else if (event.result == TileResultEnum::Chest) {
        picture = Picture("icon_1");
        floor = "Black_1";
        sound = "chestAppear";
    } else if (event.result == TileResultEnum::Item) {
        picture = ItemPictures::GetAdvBonusSpriteById(event.itemID);
        sound = "coinAppear";
    }
    if (isClick) Sound(sound);
    tile.Need<Image>("Floor").SetSprite(Picture(floor));
    tile.Need<Image>("Result").SetSprite(picture);
    Pop(tile.Need("Result"));
    // The burst is for footprints alone and removes itself after 0.8 seconds.
    if (event.result != TileResultEnum::CatFoot) return;
    GameObject& burst = *Templates::Instantiate("Collect/Burst", &Need("Effects"));
    burst.SetAnchoredPosition(PlaceOf(places_[event.tile]));
    burst.Need<SkeletonGraphic>().Play(0, "Play", false);
    Sequence(&burst).Wait(0.8f).OnComplete([&burst] { burst.Destroy(); });
}

// --- hints ---

void BoardScreen::ShowHint(GameObject& tile, const BoardEvent& event) {
    GameObject& hint = tile.Need("Hint");
    hint.SetActive(true);
    // A way of 0 or more means a hint with a single direction: an arrow turned that way, without a
    // number. Otherwise the icon stands for the axis and the number is shown.
    const bool isOneWay = event.way >= 0;
    hint.Need<Image>("Icon").SetSprite(Picture(isOneWay ? "TipIcon_9" : Numbered("TipIcon_", axisIcon[event.axis])));
    // The 0 is needed as well: the node is used again and might still be turned from an earlier
    // one-way hint.
    hint.Need("Icon").SetRotation(isOneWay ? arrowTurn[event.way] : 0);
    hint.Need("Num").SetActive(!isOneWay);
    hint.Need<Text>("Num").SetText(std::to_string(event.number));
    Pop(hint);
}

// An arrow flies along a line and lights up what is still closed there.
void BoardScreen::FlyArrow(int tile, int way, int to) {
    if (way < 0) return;
    const Cell from = places_[tile];
    std::vector<int> path;
    // Walks from the next cell to the edge and collects the tiles in that order. Cells without a
    // tile are passed over, and places_ is searched so that tiles which have moved are found where
    // they lie now.
    for (Cell cell = from + wayStep[way]; cell.x >= 0 && cell.y >= 0 && cell.x < board_->Map().col && cell.y < board_->Map().row; cell = cell + wayStep[way])
        if (const auto found = std::ranges::find(places_, cell); found != places_.end()) path.push_back(static_cast<int>(found - places_.begin()));
    // A known target replaces the whole line, so just that tile flashes and the flight takes 0.22
    // seconds, however far it is.
    if (to >= 0) path = {to};
    if (path.empty()) return;
    GameObject& arrow = *Templates::Instantiate("Collect/Arrow", &Need("Effects"));
    arrow.SetRotation(arrowTurn[way]);
    arrow.SetAnchoredPosition(PlaceOf(from));
    const Vec2 end = PlaceOf(places_[path.back()]);
    // The flight lasts 0.12 seconds per tile plus 0.1: five tiles take 0.7.
    Sequence(&arrow).Append(Tween::Move(arrow, end, 0.12f * static_cast<float>(path.size()) + 0.1f)).Append(Tween::Alpha(arrow.Need<Image>(), 0, 0.12f)).OnComplete([&arrow] {
        arrow.Destroy();
    });
    for (std::size_t i = 0; i < path.size(); ++i) {
        GameObject& passed = TileNode(path[i]);
        // Open tiles don't flash, but they still count in i, so the flashes beyond them keep step
        // with the arrow.
        if (!passed.Need("Back").ActiveSelf()) continue;
        auto& flash = passed.Need<Image>("Flash");
        Sequence(&passed).Wait(0.1f * static_cast<float>(i + 1)).Append(Tween::Alpha(flash, 1, 0.2f)).Wait(0.15f).Append(Tween::Alpha(flash, 0, 0.7f));
    }
}
// Shows the hint of a tile again from the board's own data, without an event. Once nothing is left
// to find there, no arrow flies.
void BoardScreen::FlashArrow(const BaseNewTile& tile) {
    const TwoWayHint& hint = tile.resultData->hint;
    if (hint.left < 1) return;
    if (hint.specialTile) return FlyArrow(tile.id, static_cast<int>(hint.oneWayDirEnum), hint.specialTile->id);
    for (const int side : {0, 1}) FlyArrow(tile.id, 2 * static_cast<int>(hint.twoWayDirEnum) + side, -1);
}

// --- what moves ---

float BoardScreen::MoveTile(const BoardEvent& event) {
    GameObject& tile = TileNode(event.tile);
    // Changed before the tween starts, so that events shown while the tile is still moving aim at
    // where it is going.
    places_[event.tile] = event.cell;
    const Vec2 from = tile.AnchoredPosition(), to = PlaceOf(event.cell);
    const bool isArc = event.number != 0;
    const float seconds = isArc ? 0.9f : 0.5f;
    // Points across the path, 0.35 of its length; the sine below makes it 0 at both ends and full
    // in the middle. From (0, 0) to (200, 0) the bow goes 70 downwards, and on the way back 70
    // upwards, so two tiles that swap don't run through each other.
    const Vec2 side = isArc ? Vec2{(to.y - from.y) * 0.35f, (from.x - to.x) * 0.35f} : Vec2{};
    // Changes the order of the children, not that of tiles_ and places_, so ids still lead to the
    // right nodes.
    tile.SetAsLastSibling();
    Sequence(&tile).Append(Tween::Value(&tile, 0, 1, seconds, [this, &tile, id = event.tile, from, to, side](float part) {
        tile.SetAnchoredPosition(from + (to - from) * part + side * std::sin(part * 3.14159f));
        for (const auto& [number, creature] : creatures_)      // they ride along
            if (creature.node && creature.tile == id) creature.node->SetAnchoredPosition(tile.AnchoredPosition());
        // The links hang between the tiles' present positions and must be laid anew at each step
        // of the move. On a map without a train this returns at once.
        DrawLinks();
    }).With(Ease::OutQuad));
    return seconds + 0.05f;
}

float BoardScreen::MoveCreature(const BoardEvent& event) {
    const auto found = creatures_.find(event.id);
    if (found == creatures_.end() || !found->second.node) return 0;
    // Set before the walk, so that a Poke or a move of the new tile already finds the creature
    // there.
    found->second.tile = event.to;
    GameObject& node = *found->second.node;
    auto& body = node.Need<SkeletonGraphic>("Body");
    const bool walks = node.Need("Arrow").ActiveSelf();
    const float seconds = walks ? 0.9f : 0.5f;
    body.Play(0, "Run", true);
    if (walks)                                          // the steps it still has before it
        Sequence(&node)
            .Append(Tween::Value(&node, static_cast<float>(found->second.steps), 0, seconds, [&number = node.Need<Text>("Arrow/Num")](float left) { number.SetText(std::to_string(static_cast<int>(std::ceil(left)))); }))
            .Wait(0.2f)
            .AppendCall([&number = node.Need<Text>("Arrow/Num"), steps = found->second.steps] { number.SetText(std::to_string(steps)); });
    // A second sequence on the same node, running beside the countdown. On a crash the creature
    // plays Tap before it goes back to Idle.
    Sequence(&node).Append(Tween::Move(node, PlaceOf(places_[event.to]), seconds)).AppendCall([&body, crash = event.flag] {
        if (crash) body.Play(0, "Tap", false);
        body.Queue(0, "Idle", true);
    });
    return seconds;
}

// Its tiles jump, and a flag stands where the last foot was; or the boss's paw.
void BoardScreen::ShowWonGroup(const BoardEvent& event) {
    Sound("good3");
    // Goes by the board's groupID and moves the Back inside each tile, leaving the tile's own
    // position and scale alone.
    for (const BaseNewTile* tile : board_->Tiles([&](const BaseNewTile& other) { return other.groupID == event.id; })) CommonAnimation::DoJumpAni(TileNode(tile->id).Need("Back"));
    Stamp(event.tile, IsBossOpen(event.cause) ? Pictures::Find("Collect/boss_paw") : Picture("icon_6"), 2.4f);
}
void BoardScreen::Stamp(int tile, SpritePtr picture, float size) {
    GameObject& stamp = *Templates::Instantiate("Collect/Find", &Need("Effects"));
    stamp.Need<Image>().SetSprite(std::move(picture));
    stamp.SetAnchoredPosition(PlaceOf(places_[tile]));
    stamp.SetLocalScale(0);
    // Takes 0.62 seconds in sum, so the stamp of a won group is gone before that event's 0.7 are
    // over.
    Sequence(&stamp).Append(Tween::Scale(stamp, size * 1.25f, 0.2f).With(Ease::OutCubic)).Append(Tween::Scale(stamp, size, 0.1f)).Wait(0.2f).Append(Tween::Scale(stamp, 0, 0.12f)).OnComplete([&stamp] {
        stamp.Destroy();
    });
}

float BoardScreen::PopBalloon(const BoardEvent& event) {
    GameObject& balloon = TileNode(event.tile).Need("Balloon");
    // The number tells the hits the balloon still needs: above 0 it just jumps, at 0 it bursts.
    if (event.number > 0) {
        CommonAnimation::DoJumpAni(balloon);
        return 0.3f;
    }
    Sound("balloon");
    // Stops the floating that FillTile started, which would otherwise go on beside the burst. The
    // node is switched off and not destroyed, as it belongs to the tile.
    Tweens::Kill(balloon);
    Sequence(&balloon).Append(Tween::Scale(balloon, 1.35f, 0.1f)).Append(Tween::Scale(balloon, 0, 0.08f)).AppendCall([&balloon] { balloon.SetActive(false); });
    return 0.2f;
}

void BoardScreen::ShowWater(int half, bool forGood) {
    const CollectMapOnceLevelData& map = board_->Map();
    const Vec2 whole{tileSize_ * static_cast<float>(map.col), tileSize_ * static_cast<float>(map.row)};
    // Halves 0 and 1 are left and right, 2 and 3 top and bottom.
    const bool isSide = half < 2;
    // With an odd number the first half gets the smaller part and the second the rest, so together
    // they cover the board. Seven columns of 80 give 240 for the left and 320 for the right.
    const Vec2 size = isSide ? Vec2{tileSize_ * static_cast<float>(half == 0 ? map.col / 2 : map.col - map.col / 2), whole.y}
                             : Vec2{whole.x, tileSize_ * static_cast<float>(half == 2 ? map.row / 2 : map.row - map.row / 2)};
    // The middle of the half, measured from the middle of the board. In the same example the left
    // lies at -160 and the right at 120, and both meet at -40.
    const Vec2 corner = half == 0 ? Vec2{(size.x - whole.x) / 2, 0} : half == 1 ? Vec2{(whole.x - size.x) / 2, 0} : half == 2 ? Vec2{0, (whole.y - size.y) / 2} : Vec2{0, (size.y - whole.y) / 2};
    GameObject& water = Need("Water");
    Sequence(&water).Append(Tween::Size(water, size, 0.4f)).Join(Tween::Move(water, corner, 0.4f));
    water.Need<Image>().color = forGood ? Color{0.1f, 0.1f, 0.2f, 0.6f} : Color{0.36f, 0.66f, 0.82f, 0.62f};
}

void BoardScreen::DrawLinks() {
    if (!board_->Map().train) return;
    std::vector<GameObject*> train;                     // in the order of the loop
    for (const BaseNewTile* tile : board_->Tiles())
        if (const TileTypeData* part = tile->Type(TileTypeEnum::Train)) {
            // Tiles come in board order, not in the order of the train, so the list grows to the
            // highest index met so far. The indices must run from 0 without gaps, since an empty
            // place would be followed as a null pointer below.
            train.resize(std::max(train.size(), static_cast<std::size_t>(part->trainIndex) + 1));
            train[part->trainIndex] = &TileNode(tile->id);
        }
    GameObject& links = Need("Links");
    while (links.ChildCount() < static_cast<int>(train.size())) Templates::Instantiate("Collect/Link", &links);
    for (std::size_t i = 0; i < train.size(); ++i) {
        // The remainder joins the last part to the first and closes the loop. Positions are read
        // from the nodes and not from places_, so the links follow tiles that are still on their
        // way.
        const Vec2 from = train[i]->AnchoredPosition(), to = train[(i + 1) % train.size()]->AnchoredPosition(), way = to - from;
        GameObject& link = links.Child(static_cast<int>(i));
        link.SetAnchoredPosition((from + to) * 0.5f);
        // The factor turns radians into degrees: a link straight upwards gets 90.
        link.SetRotation(std::atan2(way.y, way.x) * 57.29578f);
    }
}

// --- X-ray marks: they follow the tile, and tell what lies there now ---

void BoardScreen::ShowMark(const BaseNewTile& tile) {
    // An id that is not in marks_ gets an empty entry, which is filled just below. The mark
    // therefore pops up once, and later calls change just its picture and place.
    Ref<GameObject>& mark = marks_[tile.id];
    if (!mark) {
        mark = Templates::Instantiate("Collect/Mark", &Need("Marks"));
        Pop(*mark, 0.8f);
    }
    const bool isMouse = board_->Map().mouse.has_value();
    const TileResultEnum result = tile.Result();
    mark->Need<Image>().SetSprite(Picture(result == TileResultEnum::CatFoot ? (isMouse ? "icon_4" : "icon_2") : result == TileResultEnum::Chest ? "icon_1" : result == TileResultEnum::Ghost ? "icon_5" : "icon_0"));
    mark->SetAnchoredPosition(PlaceOf(tile.At()));
}
void BoardScreen::RefreshMarks() {
    // ShowMark writes into marks_ too, but the ids come from the map itself, so no entry is added
    // while the loop runs.
    for (const auto& [id, mark] : marks_) ShowMark(*board_->GetTileById(id));
}
