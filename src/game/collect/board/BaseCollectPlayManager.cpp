#include "game/collect/board/BaseCollectPlayManager.h"

#include <algorithm>

#include "core/Const.h"
#include "engine/Random.h"
#include "game/collect/board/BossPlayManager.h"
#include "game/collect/board/PlayMethons.h"
#include "lib/ClassName.h"
#include "lib/Log.h"

using enum TileResultEnum;
using enum BoardEventKind;

BaseCollectPlayMethon::BaseCollectPlayMethon(BaseCollectPlayManager& manager) : board(manager), map(manager.Map()) {}
bool BaseCollectPlayMethon::CountTurn(int& step, int updateStep, LevelRule rule) {
    const bool acts = ++step >= updateStep;
    if (acts) step = 0;
    board.Show({.kind = Beat, .number = std::max(1, updateStep) - step, .flag = acts, .rule = rule});
    return acts;
}

std::unique_ptr<BaseCollectPlayManager> BaseCollectPlayManager::Create(const CollectMapOnceLevelData& map, CollectLevelRun& run) {
    if (map.IsBossLevel()) return std::make_unique<BossPlayManager>(map, run);
    return std::unique_ptr<BaseCollectPlayManager>(new BaseCollectPlayManager(map, run));
}
BaseCollectPlayManager::BaseCollectPlayManager(const CollectMapOnceLevelData& map, CollectLevelRun& run) : curLevelData(map), run(run) {
    leftStep = std::max(0, run.menuType == CollectGameMenuType::LevelActivity ? run.activityStep : map.maxStep);
    leftCatFoot = map.aimCount;
    playerHP = playerMaxHp = map.playerHpNum;
}
BaseCollectPlayManager::~BaseCollectPlayManager() = default;

// --- laying it out ---

void BaseCollectPlayManager::InitData() {
    grid_.assign(static_cast<std::size_t>(curLevelData.row * curLevelData.col), nullptr);
    for (int row = 0; row < curLevelData.row; ++row)
        for (int col = 0; col < curLevelData.col; ++col) {
            if (std::ranges::find(curLevelData.mapList, Cell{col, row}) != curLevelData.mapList.end()) continue;
            tiles.push_back(std::make_unique<BaseNewTile>());
            tiles.back()->id = static_cast<int>(tiles.size()) - 1;
            PlaceAt(*tiles.back(), {col, row});
        }
    Arrange();
    const auto add = [this]<class T>(bool isOn, T*& methon) {
        if (!isOn) return;
        auto made = std::make_unique<T>(*this);
        methon = made.get();
        allMethons.push_back(std::move(made));
    };
    GhostMethon* ghosts = nullptr;
    FilpMethon* weather = nullptr;
    MouseMethon* mice = nullptr;
    SwapMethon* swaps = nullptr;
    BallMethon* balls = nullptr;
    MummyMethon* mummies = nullptr;
    TrainMethon* train = nullptr;
    add(curLevelData.IsGroupLevel(), groupMethon);
    add(curLevelData.ghost.has_value(), ghosts);
    add(curLevelData.filp.has_value(), weather);
    add(curLevelData.mouse.has_value(), mice);
    add(curLevelData.swap.has_value(), swaps);
    add(curLevelData.ball.has_value(), balls);
    add(!curLevelData.monsters.empty(), monsterMethon);
    add(!curLevelData.mummies.empty(), mummies);
    add(curLevelData.train.has_value(), train);
    add(curLevelData.seesaw.has_value(), seesawMethon);
    CreatePreResult();
    for (const auto& methon : allMethons) methon->CreatePre();
    shown_ = Count();
    events_.clear();                                  // a screen that opens looks at the board itself
    beat_ = 0;
}

void BaseCollectPlayManager::CreatePreResult() {
    const auto empty = [this] { return Tiles([](const BaseNewTile& tile) { return !tile.resultData; }); };
    if (groupMethon) groupMethon->CreatePreGroup(curLevelData.aimCount);
    else if (run.isTutorial) SetResult(*GetTileById(2), {CatFoot});
    else
        for (int i = 0; i < curLevelData.aimCount; ++i)
            if (BaseNewTile* tile = DrawTile(empty(), "创建猫脚印")) SetResult(*tile, {CatFoot});
    // Drawn on every board, so that a recorded game has it in the same place.
    const bool isSecret = Draws().DrawChance(curLevelData.secretRarity, "生成神秘宝箱");
    if (!isSecret || curLevelData.IsBossLevel() || run.isTutorial || run.FoundSecretInMap > 0 || run.menuType != CollectGameMenuType::Normal) return;
    if (BaseNewTile* tile = DrawTile(empty(), "生成神秘宝箱")) SetResult(*tile, {Chest});
}

BaseNewTile* BaseCollectPlayManager::DrawTile(const TileList& list, const char* source) const {
    const int index = Draws().DrawIndex(static_cast<int>(list.size()), source, CGRecodingTypeEnum::SelectTile, [&](int drawn) {
        return std::pair(list[drawn]->col, list[drawn]->row);
    });
    return index < 0 ? nullptr : list[index];
}

void BaseCollectPlayManager::PlaceAt(BaseNewTile& tile, Cell cell) {
    tile.col = cell.x;
    tile.row = cell.y;
}
void BaseCollectPlayManager::Arrange() {
    std::ranges::fill(grid_, nullptr);
    for (const auto& tile : tiles) grid_[tile->row * curLevelData.col + tile->col] = tile.get();
}

// --- looking at it ---

BaseNewTile* BaseCollectPlayManager::GetTile(Cell cell) const {
    const bool isInside = cell.x >= 0 && cell.y >= 0 && cell.x < curLevelData.col && cell.y < curLevelData.row;
    return isInside ? grid_[cell.y * curLevelData.col + cell.x] : nullptr;
}
BaseCollectPlayManager::TileList BaseCollectPlayManager::Neighbours(const BaseNewTile& tile, Shape shape) const {
    TileList list;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            const bool isSlant = x && y, isHere = !x && !y;
            const bool belongs = shape == Shape::Around || (shape == Shape::Slant && isSlant) || (!isSlant && (shape == Shape::Cross || (shape == Shape::UpAndDown ? y : x) != 0) && shape != Shape::Slant);
            if (BaseNewTile* found = belongs && !isHere ? GetTile(tile.At() + Cell{x, y}) : nullptr) list.push_back(found);
        }
    return list;
}
BaseCollectPlayManager::TileList BaseCollectPlayManager::GetDirTileList(const BaseNewTile& tile, OneWayDirEnum way) const {
    const Cell step = wayStep[static_cast<int>(way)];
    TileList list;
    for (Cell cell = tile.At() + step; cell.x >= 0 && cell.y >= 0 && cell.x < curLevelData.col && cell.y < curLevelData.row; cell = cell + step)
        if (BaseNewTile* found = GetTile(cell)) list.push_back(found);
    return list;
}
BaseCollectPlayManager::TileList BaseCollectPlayManager::LinesOf(const BaseNewTile& tile, TwoWayDirEnum axis) const {
    TileList lines = GetDirTileList(tile, static_cast<OneWayDirEnum>(2 * static_cast<int>(axis)));
    for (BaseNewTile* other : GetDirTileList(tile, static_cast<OneWayDirEnum>(2 * static_cast<int>(axis) + 1))) lines.push_back(other);
    return lines;
}
bool BaseCollectPlayManager::CheckTileInWater(const BaseNewTile& tile) const { return seesawMethon && seesawMethon->IsInWater(tile); }
int BaseCollectPlayManager::WaterHalf() const { return seesawMethon ? seesawMethon->Half() : -1; }
int BaseCollectPlayManager::Area(OccupationType owner, int groupID) const {
    return static_cast<int>(Tiles([=](const BaseNewTile& tile) { return tile.occupationTypeEnum == owner && (groupID < 0 || tile.groupID == groupID); }).size());
}
int BaseCollectPlayManager::GetLeftOccupationNum() const {
    return curLevelData.IsGroupLevel() && !curLevelData.IsBossLevel() ? std::max(0, curLevelData.occupationNum - Area(OccupationType::Player)) : 0;
}
int BaseCollectPlayManager::FoundFeet(bool byBoss) const {
    return static_cast<int>(Tiles([=](const BaseNewTile& tile) {
                                return tile.isOpen && tile.Result() == CatFoot && tile.openTileEnum != OpenTileEnum::FailOpen && IsBossOpen(tile.openTileEnum) == byBoss;
                            }).size());
}

BoardCounts BaseCollectPlayManager::Count() const {
    BoardCounts counts{FoundFeet(false), FoundFeet(true), std::vector<BoardCounts::Group>(curLevelData.groupList.size())};
    if (curLevelData.IsGroupLevel()) {
        counts.mine = counts.boss = 0;
        for (const auto& tile : tiles) {
            const bool isBoss = tile->occupationTypeEnum == OccupationType::BOSS, isMine = tile->occupationTypeEnum == OccupationType::Player;
            // Against a boss whatever is open and not his is the player's, also what belongs to no group.
            const bool isFound = tile->isOpen && tile->openTileEnum != OpenTileEnum::FailOpen && tile->openTileEnum != OpenTileEnum::Win;
            counts.boss += isBoss;
            counts.mine += curLevelData.IsBossLevel() ? isFound && !isBoss : isMine;
            if (tile->groupID < 0) continue;
            BoardCounts::Group& group = counts.groups.at(tile->groupID);
            group.hidden += tile->Hides(CatFoot);
            group.mine += isMine;
            group.boss += isBoss;
        }
    }
    if (curLevelData.seesaw)
        for (const BaseNewTile* foot : Hidden(CatFoot)) ++(SeesawMethon::IsFirstHalf(curLevelData, *foot) ? counts.firstHalf : counts.secondHalf);
    return counts;
}
void BaseCollectPlayManager::ShowCounts() {
    if (!curLevelData.IsGroupLevel() && !curLevelData.IsBossLevel() && !curLevelData.seesaw) return;
    BoardCounts now = Count();
    if (now == shown_) return;
    shown_ = std::move(now);
    Show({.kind = Counts, .counts = std::make_shared<const BoardCounts>(shown_)});
}

// --- the player's moves ---

bool BaseCollectPlayManager::CanTap(const BaseNewTile& tile) const {
    return !tile.isOpen && !CheckGameOver() && CheckStep() && !CheckTileInWater(tile) && !tile.IsGuarded();
}

void BaseCollectPlayManager::Poke(BaseNewTile& tile) {
    if (!tile.isOpen && tile.IsGuarded() && !CheckGameOver() && !CheckTileInWater(tile)) Show({.kind = BoardEventKind::Poke, .tile = tile.id});
}
bool BaseCollectPlayManager::OnClickTile(BaseNewTile& tile) {
    if (!CanTap(tile)) {
        Poke(tile);
        return false;
    }
    Draws().AddPlayer(0, tile.col, tile.row, "");
    --leftStep;
    ++run.tileCount;
    Show({.kind = Info, .number = leftStep});
    Open({{&tile, 1, OpenTileEnum::Click}});
    LogTurn("EndPlayerTurn");
    EnterTilesTurn(&tile);
    if (!CheckGameOver()) EndTilesTurn();
    if (!CheckGameOver()) LogTurn("EnterPlayerTurn");
    return true;
}

BaseCollectPlayManager::TileList BaseCollectPlayManager::BoomTiles(BaseNewTile& tile, BoomType type) const {
    TileList list;
    if (type == BoomType::Cross) {
        list = Neighbours(tile, Shape::Cross);
        list.insert(list.begin(), &tile);
    } else {
        list = LinesOf(tile, type == BoomType::Ver ? TwoWayDirEnum::UP_Down : TwoWayDirEnum::Left_Right);
    }
    return list;
}
void BaseCollectPlayManager::UseBoom(BaseNewTile& tile, BoomType type) {
    Show({.kind = Bomb, .tile = tile.id});
    NextBeat();
    std::vector<Opening> wave;
    for (BaseNewTile* hit : BoomTiles(tile, type)) wave.push_back({hit, anyPower, OpenTileEnum::Boom, false});
    Open(std::move(wave));
    FreeTheWay();
}
void BaseCollectPlayManager::AddStep(int number) {
    leftStep = std::max(0, leftStep + number);
    Show({.kind = Info, .number = leftStep});
    CheckGameState();
}
void BaseCollectPlayManager::UseItem(const std::string& itemID, BaseNewTile* tile) {
    constexpr int stepsOfItem = 3;
    Draws().AddPlayer(1, tile ? tile->col : -1, tile ? tile->row : -1, itemID);
    if (itemID == StepItem) AddStep(stepsOfItem);
    if (itemID == BoomItem && tile) UseBoom(*tile, BoomType::Cross);
    if (itemID == XRayItem && tile) Show({.kind = XRay, .tile = tile->id});
}

namespace {
constexpr const char* revive = "revive";              // in a record: the steps and hit points stand in the place of a tile
}
void BaseCollectPlayManager::Continue(int steps, int hp) {
    Draws().AddPlayer(1, steps, hp, revive);
    nowGameEndState = CollectGameEndStateEnum::Normal;
    ++run.resurgenceCount;
    if (hp) UpdatePlayerHP(hp);
    AddStep(steps);
    FreeTheWay();
}

bool BaseCollectPlayManager::PlayBack() {
    const CGRecord* move = Draws().PopTopCGRecodingData(CGRecodingTypeEnum::Player);
    if (!move) return false;
    const Cell cell{static_cast<int>(move->values.at(1)), static_cast<int>(move->values.at(2))};
    const std::string itemID = move->texts.at(0);
    if (itemID == revive) Continue(cell.x, cell.y);
    else if (BaseNewTile* tile = GetTile(cell); move->values[0] == 1) UseItem(itemID, tile);
    else if (tile) OnClickTile(*tile);
    return true;
}

// --- opening tiles ---

void BaseCollectPlayManager::Show(BoardEvent event) {
    event.beat = beat_;
    events_.push_back(std::move(event));
}

void BaseCollectPlayManager::Open(std::vector<Opening> wave) {
    while (!wave.empty()) {
        std::vector<Opening> opened, next;
        for (const Opening& opening : wave)
            if (Hit(opening)) opened.push_back(opening);
        NextBeat();
        for (const Opening& opening : opened) {
            if (opening.tile->Result() == CatFoot)
                for (BaseNewTile* hint : OpenHints())
                    if (std::ranges::find(hint->resultData->hint.dirTileList, opening.tile) != hint->resultData->hint.dirTileList.end())
                        UpdateHint(*hint, opening.cause, next);
            if (groupMethon) groupMethon->UpdateGroup(*opening.tile, next);
        }
        wave = std::move(next);
    }
    CheckGameState();
}

// One hit: what covers the tile takes of its power first.
bool BaseCollectPlayManager::Hit(const Opening& opening) {
    BaseNewTile& tile = *opening.tile;
    if (tile.isOpen) return false;
    int power = opening.power;
    if (tile.IsGuarded()) {
        const bool isDeadly = opening.cause == OpenTileEnum::Boom || opening.cause == OpenTileEnum::Win || opening.cause == OpenTileEnum::FailOpen;
        if (!isDeadly) return false;
        Kill(tile);
    }
    if (TileTypeData* ball = tile.Type(TileTypeEnum::Ball)) {
        const int taken = std::min(power, ball->layer);
        ball->layer -= taken;
        power -= taken;
        Show({.kind = BallHit, .tile = tile.id, .number = ball->layer, .cause = opening.cause});
        if (ball->layer == 0) {
            run.ballCount += opening.cause == OpenTileEnum::Click;
            RemoveType(tile, TileTypeEnum::Ball);
        }
    }
    if (power < 1) return false;
    tile.tileLayer -= power;
    if (tile.tileLayer > 0) return false;
    tile.tileLayer = 0;
    Uncover(opening);
    return true;
}

void BaseCollectPlayManager::Uncover(const Opening& opening) {
    BaseNewTile& tile = *opening.tile;
    const OpenTileEnum cause = opening.cause;
    tile.openTileEnum = cause;
    if (opening.create && !tile.resultData) TryCreateHint(tile);
    if (opening.create && !tile.resultData && cause != OpenTileEnum::Boss && !run.isTutorial && run.menuType == CollectGameMenuType::Normal &&
        Draws().DrawChance(curLevelData.tileToItemRarity, "生成道具"))
        SetResult(tile, {Item, Const::GoldId});
    tile.isOpen = true;
    const TileResultEnum result = tile.Result();
    if (cause == OpenTileEnum::Click) {
        comboCount = result == CatFoot ? comboCount + 1 : 0;
        run.maxCombo = std::max(run.maxCombo, comboCount);
        run.catFootCount += result == CatFoot;
    }
    const bool isGiven = cause != OpenTileEnum::FailOpen && cause != OpenTileEnum::Boss;
    if (result == CatFoot && (isGiven || (cause == OpenTileEnum::Boss && curLevelData.mouse))) run.CollectMaterial(tile.resultData->itemID = run.ClickFPExploreRwds());
    if (result == Item && isGiven && cause != OpenTileEnum::Win) run.CollectMaterial(tile.resultData->itemID);
    if (result == Chest && isGiven) ++run.FoundSecretInMap;
    Show(LookOf(tile, BoardEventKind::Open));
    if (cause == OpenTileEnum::Click) Show({.kind = Combo, .tile = tile.id, .number = comboCount});
    if (result == Ghost) OnGhost(tile, cause);
}

void BaseCollectPlayManager::OnGhost(const BaseNewTile& tile, OpenTileEnum cause) {
    if (cause == OpenTileEnum::Click) {
        ++run.ghostCount;
        UpdatePlayerHP(-1);
    }
    if (cause != OpenTileEnum::Win && cause != OpenTileEnum::FailOpen)
        Show({.kind = Ghosts, .tile = tile.id, .number = static_cast<int>(Hidden(Ghost).size())});
}
void BaseCollectPlayManager::UpdatePlayerHP(int change) {
    playerHP += change;
    Show({.kind = PlayerHp, .number = playerHP});
}

BoardEvent BaseCollectPlayManager::LookOf(const BaseNewTile& tile, BoardEventKind kind) const {
    BoardEvent event{.kind = kind, .tile = tile.id, .cause = tile.openTileEnum, .result = tile.Result()};
    if (!tile.resultData) return event;
    event.itemID = tile.resultData->itemID;
    if (event.result != Hint) return event;
    const TwoWayHint& hint = tile.resultData->hint;
    event.number = hint.left;
    event.axis = static_cast<int>(hint.twoWayDirEnum);
    if (hint.specialTile) {
        event.to = hint.specialTile->id;
        event.way = static_cast<int>(hint.oneWayDirEnum);
    }
    return event;
}

// --- hints ---

// The very first board hides one foot; once the player has understood it, another one appears beside the tile.
void BaseCollectPlayManager::GuideTutorial(const BaseNewTile& tile) {
    if (tile.row == 0 || Tiles([](const BaseNewTile& other) { return other.Result() == CatFoot; }).size() != 1) return;
    TileList free = Neighbours(tile, Shape::Cross);
    std::erase_if(free, [](const BaseNewTile* other) { return other->isOpen || other->resultData; });
    if (!free.empty()) SetResult(*Random::Any(free), {CatFoot});
}

void BaseCollectPlayManager::TryCreateHint(BaseNewTile& tile) {
    if (run.isTutorial) GuideTutorial(tile);
    const TwoWayHintData& rule = curLevelData.hintType_TwoWay;
    if (!Draws().DrawChance(curLevelData.tileToHintRarity, "生成提示格子")) return;
    if (!rule.open || (rule.maxCount != -1 && hintCount_ >= rule.maxCount)) return;
    std::vector<TwoWayDirEnum> axes;
    for (int axis = 0; axis < 4; ++axis) {
        if (!(axis < 2 ? rule.openCross : rule.openSlant)) continue;
        const TileList lines = LinesOf(tile, static_cast<TwoWayDirEnum>(axis));
        const bool isPointed = std::ranges::any_of(lines, [&](const BaseNewTile* other) {  // there is such a hint on this line
            return other->Result() == Hint && static_cast<int>(other->resultData->hint.twoWayDirEnum) == axis;
        });
        if (!isPointed && std::ranges::any_of(lines, [](const BaseNewTile* other) { return other->Hides(CatFoot); })) axes.push_back(static_cast<TwoWayDirEnum>(axis));
    }
    if (axes.empty()) return;
    SetResult(tile, {Hint});
    tile.resultData->hint.twoWayDirEnum = axes[Draws().DrawInt(static_cast<int>(axes.size()), "随机决定提示类型")];
    ++hintCount_;
    Aim(tile);
}

void BaseCollectPlayManager::Aim(BaseNewTile& tile) {
    TwoWayHint& hint = tile.resultData->hint;
    hint.dirTileList = LinesOf(tile, hint.twoWayDirEnum);
    hint.specialTile = nullptr;
    TileList feet;
    std::ranges::copy_if(hint.dirTileList, std::back_inserter(feet), [](const BaseNewTile* other) { return other->Hides(CatFoot); });
    hint.left = static_cast<int>(feet.size());
    const bool isOneWay = Draws().DrawChance(curLevelData.hintType_TwoWay.openCrossOne, "生成单向提示");
    if (!isOneWay || feet.size() != 1 || hint.twoWayDirEnum > TwoWayDirEnum::Left_Right) return;
    for (int way = 0; way < 4; ++way)
        if (tile.At() + wayStep[way] == feet[0]->At()) {
            hint.specialTile = feet[0];
            hint.oneWayDirEnum = static_cast<OneWayDirEnum>(way);
        }
}

// A foot on its lines was found. After the last one it opens them.
void BaseCollectPlayManager::UpdateHint(BaseNewTile& tile, OpenTileEnum cause, std::vector<Opening>& next) {
    TwoWayHint& hint = tile.resultData->hint;
    const auto left = std::ranges::count_if(hint.dirTileList, [](const BaseNewTile* other) { return other->Hides(CatFoot); });
    const bool wasLit = hint.left > 0;
    hint.left = static_cast<int>(left);
    if (left > 0) return Show(LookOf(tile, HintCount));
    if (!wasLit) return;                              // two feet of it were found together
    Show({.kind = HintEmpty, .tile = tile.id});
    if (!curLevelData.hintType_TwoWay.isBoom || cause == OpenTileEnum::Win || cause == OpenTileEnum::FailOpen) return;
    for (BaseNewTile* other : hint.dirTileList)
        if (!other->isOpen && !other->isGhostTile) next.push_back({other, anyPower, IsBossOpen(cause) ? OpenTileEnum::Boss_Hint : OpenTileEnum::Hint});
}

void BaseCollectPlayManager::RefreshAllHint() {
    for (BaseNewTile* tile : OpenHints()) {
        const TileList lines = LinesOf(*tile, tile->resultData->hint.twoWayDirEnum);
        if (std::ranges::none_of(lines, [](const BaseNewTile* other) { return other->Hides(CatFoot); })) {
            tile->resultData = nullptr;
            Show({.kind = HintGone, .tile = tile->id});
        } else {
            Aim(*tile);
            Show(LookOf(*tile, HintCount));
        }
    }
}

// --- what sits on tiles ---

bool BaseCollectPlayManager::TryAddTileType(BaseNewTile& tile, std::unique_ptr<TileTypeData> type) {
    const bool isCreature = type->kind == TileTypeEnum::Monster || type->kind == TileTypeEnum::Mummy;
    if (tile.Type(type->kind) || (isCreature && tile.IsGuarded())) return false;
    tile.tileTypeList.push_back(std::move(type));
    return true;
}
void BaseCollectPlayManager::RemoveType(BaseNewTile& tile, TileTypeEnum kind) {
    std::erase_if(tile.tileTypeList, [=](const auto& type) { return type->kind == kind; });
}
void BaseCollectPlayManager::Kill(BaseNewTile& tile) {
    for (const TileTypeEnum kind : {TileTypeEnum::Monster, TileTypeEnum::Mummy})
        if (const TileTypeData* type = tile.Type(kind)) {
            Show({.kind = CreatureDie, .tile = tile.id, .id = type->id});
            RemoveType(tile, kind);
        }
}
void BaseCollectPlayManager::CheckMonsterKill() {
    if (!monsterMethon) return;
    for (BaseNewTile* tile : Closed())
        if (tile->Type(TileTypeEnum::Monster)) monsterMethon->CheckAutoKill(*tile);
}
void BaseCollectPlayManager::FilpTile(BaseNewTile& tile) {
    tile.resultData = nullptr;
    tile.isOpen = false;
    tile.openTileEnum = OpenTileEnum::None;
    tile.tileLayer = 1;
    Show({.kind = Cover, .tile = tile.id});
}

// --- the board's turn, and the end ---

void BaseCollectPlayManager::LogTurn(const std::string& phase) const {
    if (isShowTurnLog) Log::Info(phase);
}
void BaseCollectPlayManager::EnterTilesTurn(BaseNewTile* tile) {
    LogTurn(tile ? "EnterTilesTurn col:" + std::to_string(tile->col) + " row:" + std::to_string(tile->row) : "EnterTilesTurn  baseNewTile is null");
    for (const auto& held : allMethons) {
        BaseCollectPlayMethon& methon = *held;
        if (isShowTurnLog) LogTurn("Enter" + ClassName(typeid(methon)));
        methon.EnterMethon(tile);
        NextBeat();
    }
    FreeTheWay();
    LogTurn("EndTilesTurn");
}

// The player must always have a tile to tap: else the seesaw tips, the guards leave, or it is over.
void BaseCollectPlayManager::FreeTheWay() {
    if (CheckGameOver()) return;
    const auto isFree = [this](const BaseNewTile* tile) { return !tile->IsGuarded() && !CheckTileInWater(*tile); };
    const TileList closed = Closed();
    if (std::ranges::any_of(closed, isFree)) return;
    if (closed.empty()) {
        nowGameEndState = curLevelData.IsBossLevel() ? Judge() : CollectGameEndStateEnum::Lose;
        return Show({.kind = End, .number = static_cast<int>(nowGameEndState)});
    }
    const auto wet = std::ranges::count_if(closed, [this](const BaseNewTile* tile) { return CheckTileInWater(*tile); });
    if (wet > 0 && (wet == std::ssize(closed) || !seesawMethon->IsFrozen())) seesawMethon->Tip(false);
    if (std::ranges::any_of(closed, isFree)) return;
    for (BaseNewTile* tile : closed)
        if (!CheckTileInWater(*tile)) Kill(*tile);
}

void BaseCollectPlayManager::CheckGameState() {
    leftCatFoot = curLevelData.aimCount - FoundFeet(false) - FoundFeet(true);
    if (CheckGameOver()) return;
    nowGameEndState = Judge();
    if (!CheckGameOver()) return;
    comboCount = 0;
    Show({.kind = End, .number = static_cast<int>(nowGameEndState)});
}

CollectGameEndStateEnum BaseCollectPlayManager::Judge() {
    using enum CollectGameEndStateEnum;
    if (curLevelData.IsGroupLevel()) return GetLeftOccupationNum() <= 0 ? Win : CheckStep() ? Normal : Lose;
    return leftCatFoot <= 0 && playerHP >= 1 ? Win : CheckStep() ? Normal : Lose;
}

BaseCollectPlayManager::TileList BaseCollectPlayManager::WinCollectBonusMoney() {
    TileList closed = Closed(), chosen;
    const auto take = [&](TileList& from, const char* source) {
        BaseNewTile* tile = DrawTile(from, source);
        std::erase(from, tile);
        chosen.push_back(tile);
    };
    while (static_cast<int>(chosen.size()) < leftStep && !closed.empty()) take(closed, "GetRandomTileList");
    TileList open = Tiles([](const BaseNewTile& tile) { return tile.isOpen && (!tile.resultData || tile.Result() == Hint); });
    while (static_cast<int>(chosen.size()) < leftStep && !open.empty()) {
        take(open, "胜利脚步转换成金币");
        SetResult(*chosen.back(), {Item, Const::GoldId});
    }
    for (BaseNewTile* tile : chosen)
        if (!tile->resultData) SetResult(*tile, {Item, Const::GoldId});
    // Each step counts once: opening these tiles gives nothing more.
    run.BonusReward.AddToPrice({Const::BonusMoneyForStep.type, Const::BonusMoneyForStep.amount * static_cast<int>(chosen.size())});
    return chosen;
}
void BaseCollectPlayManager::OpenAll(const TileList& list, OpenTileEnum cause) {
    std::vector<Opening> wave;
    for (BaseNewTile* tile : list) wave.push_back({tile, anyPower, cause, false});
    Open(std::move(wave));
}
