/*
 * Fills the bar of actions for one tapped cat and keeps it current. ShowCat sets the cat, Refresh
 * decides which buttons fit the place and the visitor, and OnFrame follows the resident's commands
 * and needs while a cat house is shown. One table of tasks drives the bowl buttons throughout:
 * their taps, pictures, fill animations, rates and state texts. Feeding, the cat's page and the
 * mini games are handed on to other menus and panels.
 */
#include "game/garden/panels/GardenProfilePanel.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "game/building/IndoorManager.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/page/CatPageMenu.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/GardenStateWidgets.h"
#include "game/garden/panels/GardenGamePanel.h"
#include "game/items/ItemPictures.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "ui/menus/UIConstant.h"

// Where the resident of a house can be sent.
struct CatTask {
    CathouseCat::CommandType command;
    CHactionType kind;
    GardenPlace place;
    const char* button;
    // Indexed by the number behind GardenData::GetCatType, so the order of the three must match
    // that enum.
    struct Look {
        const char *goes, *does, *icon;
    } looks[3];                                    // of a cat, and of the two that are none
};

namespace {
constexpr CatTask::Look eats{" 正在前往饭碗", " 正在吃饭", "cathouse/food_2"}, drinks{" 正在前往水碗", " 正在喝水", "cathouse/water_2"};
// A new errand needs a row here and a button of that name in the grid; the loops below do the
// rest. Only the last row differs by the kind of cat, so the first two repeat one look.
const CatTask tasks[] = {
    {CathouseCat::CommandType::eat, CHactionType::饭碗, GardenPlace::house_foodBowl, "ButtonItem_eat", {eats, eats, eats}},
    {CathouseCat::CommandType::drink, CHactionType::水碗, GardenPlace::house_waterBowl, "ButtonItem_drink", {drinks, drinks, drinks}},
    {CathouseCat::CommandType::shit, CHactionType::猫砂, GardenPlace::house_shitBowl, "ButtonItem_shit",
     {{" 正在前往猫砂盆", " 正在上厕所", "cathouse/litterbox_1"}, {" 正在前往电视", " 正在看电视", "cathouse/tv_1"}, {" 正在前往跑步机", " 正在锻炼", "cathouse/treadmill_1"}}}};

const CatTask::Look& LookOf(const CatTask& task, int catId) { return task.looks[static_cast<int>(GardenData::GetCatType(catId))]; }
}  // namespace

SpritePtr GardenProfilePanel::ToolOf(Tool tool, int catId) {
    const bool isCat = CatsInfoLoader::IsCat(catId);
    if (tool == Tool::brush) return Pictures::Find(isCat ? "indoor/brush" : "garden/towel");
    return Pictures::Find(isCat ? "indoor/toy" : "garden/bean_toy");
}
CatInteractBtnItem& GardenProfilePanel::Btn(const char* name) const { return Need<CatInteractBtnItem>("DownBar/CatProfileBtnGrid/" + std::string(name)); }

void GardenProfilePanel::Init() {
    const std::string path = "Panels/" + Name() + "/", grid = path + "DownBar/CatProfileBtnGrid/";
    Menu().OnTap(path + "LeftBar/Btn_Back2View", [this] { Menu().GoCatProfile(false); });
    Menu().OnTap(grid + "ButtonItem_info", [this] {
        // Both are set before the page is pushed, so that they are in place when it opens.
        CatPageMenu::enterFromGarden = true;
        CatPageMenu::gardenCatId = catId_;
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatPage);
    });
    Menu().OnTap(grid + "ButtonItem_feed", [this] { GoFeed(); });
    for (const auto& [button, tool] : {std::pair{"ButtonItem_play", Tool::play}, std::pair{"ButtonItem_brush", Tool::brush}})
        Btn(button).Btn().OnClick(this, [this, tool = tool] { Menu().Need<GardenCatFocus>("CatHand").SetCatPlayType(tool); });
    Menu().OnTap(grid + "ButtonItem_rps", [this] { Menu().Get<GardenGamePanel>().GoMiniGame(GardenGamePanel::Game::Rps); });
    Menu().OnTap(grid + "ButtonItem_music", [this] { Menu().Get<GardenGamePanel>().GoMiniGame(GardenGamePanel::Game::Music); });
    // The place is copied into each handler, so a tap needs nothing more from the table.
    for (const CatTask& task : tasks) Menu().OnTap(grid + task.button, [this, place = task.place] { World().Room().CatGoPlaceCommand(place, true); });
    // The room tells the value from before the meal, and the button's fill animation starts from
    // that share of CatValueMax. The cast comes first, as whole-number division would give 0 for
    // every value below the maximum. A hidden panel lets the event pass.
    World().Room().CatEats.Add(this, [this](CHactionType kind, const CatHouseData::StateValue& before) {
        for (const CatTask& task : tasks)
            if (task.kind == kind && IsShown()) Btn(task.button).StartFillAni(static_cast<float>(before.value_Cat) / CatHouseData::CatValueMax);
    });
}

// Sets only what depends on the cat itself; which buttons are shown, and the task icons, come from
// Refresh, which reads catId_ and so needs this call first.
void GardenProfilePanel::ShowCat(int catId) {
    catId_ = catId;
    Need<Image>("DownBar/CatProfile/CatImage").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(catId)));
    Need<Text>("DownBar/CatProfile/NameText").SetText(CatCards::NameOf(catId));
    for (const auto& [button, tool] : {std::pair{"ButtonItem_play", Tool::play}, std::pair{"ButtonItem_brush", Tool::brush}})
        Btn(button).Need<Image>("ItemImage").SetSprite(ToolOf(tool, catId));
}
void GardenProfilePanel::Refresh() {
    const bool visit = Menu().enterType == GardenMenu::EnterType::visit, house = World().IsCatHouseMode();
    Btn("ButtonItem_feed").SetActive(!visit && Data<PlayerCatsData>().CheckCat(catId_));
    constexpr float shortBar = 778, longBar = 966;
    // In a house three task buttons come in and the two games go, hence the longer bar. Only the
    // width changes.
    Need("DownBar").SetSize({house ? longBar : shortBar, Need("DownBar").Size().y});
    for (const char* game : {"ButtonItem_rps", "ButtonItem_music"}) Btn(game).SetActive(!house);
    for (const CatTask& task : tasks) {
        Btn(task.button).SetActive(house);
        Btn(task.button).Need<Image>("ItemImage").SetSprite(Pictures::Find(LookOf(task, catId_).icon));
    }
    // Hidden until OnFrame finds a command that is being carried out.
    Need("DownBar/CatState").SetActive(false);
    RefreshCatPlayNumText();
}
void GardenProfilePanel::RefreshCatPlayNumText() const {
    const auto& limits = Table<CatInteractionLoader>();
    const bool counts = Menu().enterType != GardenMenu::EnterType::visit && Data<PlayerCatsData>().CheckCat(catId_);
    // Shows what is left, not what is done: a limit of 5 with 2 done gives "3/5". When visiting,
    // or for a cat the player doesn't have, the text is empty.
    const auto show = [&](const char* button, int limit, int done) { Btn(button).SetAmount(counts ? std::to_string(limit - done) + "/" + std::to_string(limit) : ""); };
    show("ButtonItem_play", limits.touchLimit, Data<PlayerCatsData>().GetTouchCatCount());
    show("ButtonItem_brush", limits.hairLimit, Data<PlayerCatsData>().GetHairCatCount());
    const int games = Table<MiniGameLoader>().miniGameBaseData().eventCount;
    // The games' data holds what is left, while show wants what is done. With 3 a day and 1 left,
    // 3 - 1 = 2 are passed as done, and show turns them back into "1/3".
    for (const char* game : {"ButtonItem_rps", "ButtonItem_music"}) show(game, games, games - Data<MiniGamePlayerData>().leftGameCount);
}
void GardenProfilePanel::RefreshCatPlayButtonVisual(Tool inHand) {
    for (const auto& [button, tool] : {std::pair{"ButtonItem_play", Tool::play}, std::pair{"ButtonItem_brush", Tool::brush}}) {
        Btn(button).Need("using").SetActive(tool == inHand);
        // The callback does nothing when called; it holds the value of Work() for as long as the
        // callback itself is kept.
        if (tool == inHand) CommonAnimation::DoJumpAni(Btn(button).Object(), {this, [work = Menu().Work()] {}});
    }
}

// Each refusal shows its own tip and leaves CatToInviteOrFeed untouched; it is set only when the
// menu is about to open.
void GardenProfilePanel::GoFeed() const {
    if (!Data<PlayerCatsData>().CheckCat(catId_)) return SceneManager::ShowCommonLineTip("该角色未解锁，无法喂养。");
    if (!SceneManager::HasMenu(UIConstant::UI_Menu_CatLevelUp)) return SceneManager::ShowCommonLineTip("礼物还没有准备好，过些日子再来吧~");
    IndoorManager::CatToInviteOrFeed = catId_;
    FMODSoundPlayer::JustPlayOneShot("event:/Common/commonBiu");
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatLevelUp);
}

// --- in its house: what it is about to do ---

void GardenProfilePanel::OnFrame() {
    // catId_ is 0 until the first ShowCat.
    if (!catId_) return;
    const CathouseCat* cat = World().IsCatHouseMode() ? World().Room().CatHouseCat() : nullptr;
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    if (!cat || !house) return;
    // Hidden anew on each frame and shown again by the task under way, so the tip goes away by
    // itself once the command ends.
    Need("DownBar/CatState").SetActive(false);
    for (const CatTask& task : tasks) {
        CatInteractBtnItem& button = Btn(task.button);
        // The type is asked for only when there is a command. The running task wins over a waiting
        // one of the same kind in the text below.
        const bool isNow = cat->HasCommand() && cat->NowCommandType() == task.command;
        button.SetRate(static_cast<float>(house->GetStateValue(task.kind).value_Cat), CatHouseData::CatValueMax);
        button.SetStateText(isNow ? "进行中" : cat->Awaits(task.command) ? "等待中" : "");
        if (isNow) ShowStateTip(task);
    }
}
// Reads the resident without a test; OnFrame has made sure that there is one.
void GardenProfilePanel::ShowStateTip(const CatTask& task) const {
    const CatTask::Look& look = LookOf(task, catId_);
    const bool walks = World().Room().CatHouseCat()->NowCommandState() == CathouseCat::CommandState::walk;
    Need("DownBar/CatState").SetActive(true);
    Need<Text>("DownBar/CatState/text").SetText(CatCards::NameOf(catId_) + (walks ? look.goes : look.does));
    Need<Image>("DownBar/CatState/icon").SetSprite(Pictures::Find(look.icon));
}
