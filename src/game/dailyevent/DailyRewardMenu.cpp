/*
 * Gives both event screens their way out and their picture. TakeRewardAndExit asks the server for
 * the reward, shows it and closes; without a due reward or after a refusal it closes directly, and
 * DoExit then lets a tutorial go on. ShowScene puts the event's actors on stage, cats by their id
 * and the others as randomly chosen guests.
 */
#include "game/dailyevent/DailyRewardMenu.h"

#include <array>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/RandomDraws.h"
#include "engine/Figure.h"
#include "game/cats/CatSpine.h"
#include "game/items/CommonShowRewardMenu.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/UITools.h"

DailyEventPlayerData& DailyRewardMenu::Day() { return Data<DailyEventPlayerData>(); }

void DailyRewardMenu::DoExit() {
    DoExit_WithAction([] { QEventSystem::GetInstance().Send(ClientMessageConst::GoNextTutorial, Json::object()); });
}
void DailyRewardMenu::TakeRewardAndExit() {
    const DailyEventRef* event = Day().GetTodaysEvent();
    if (!event || !Day().OpenDailyEvent()) return DoExit();
    const Lock::Hold work = Work();
    // The entry was looked up before the request, so the pop-up shows this event even if a new day
    // clears EventToday before the reply.
    Day().reqEventEnd(Showing(), [this, work, event](const Json&) {
        PopUp<CommonShowRewardMenu>().DoShowAni(event->awdList, Showing(), [this, work] { DoExit(); });
    }, [this, work](const Json&) { DoExit(); });
}

// Guests who may stand in the crowd, no two alike.
std::vector<std::string> DailyRewardMenu::GetNPCSkinName(std::size_t typeCount) {
    std::vector<std::string> skins;
    for (int number = 1; number <= 24; ++number) skins.push_back("C" + std::to_string(number));
    CommonUtils::MyShuffleList(skins);
    // There are 24 names to choose from; a larger typeCount would fill the rest with empty ones.
    skins.resize(typeCount);
    return skins;
}
void DailyRewardMenu::ShowGuest(SkeletonGraphic& figure, const std::string& skin, const std::string& animation) {
    figure.skeleton = Figures::Find("NPC/" + skin);
    figure.Rebuild();
    // A random start keeps guests with the same animation from moving in step.
    figure.Play(0, animation, true).start = Random::Range(0.0f, 1.0f);
}

// One stands in the middle, two beside it.
void DailyRewardMenu::ShowScene(GameObject& picture, const DailyEventRef& event) {
    CommonUtils::SetSprite(picture, ResType::Event, std::to_string(event.picResId));
    // The row is the number of actors, and -1 leaves a place empty: two actors take places 0 and
    // 2, a single one takes place 1. No actors, or more than three, use row 0 and clear the stage.
    // The picture may have at most three places, as each row has three entries.
    static constexpr std::array<std::array<int, 3>, 4> places{{{-1, -1, -1}, {-1, 0, -1}, {0, -1, 1}, {0, 1, 2}}};  // which actor takes each
    const auto& actors = places[event.roleList.size() < places.size() ? event.roleList.size() : 0];
    const std::vector<GameObject*> stage = picture.Need("Cat").Children();
    for (std::size_t i = 0; i < stage.size(); ++i) {
        stage[i]->SetActive(actors[i] >= 0);
        if (actors[i] < 0) continue;
        const DailyEventRole& role = event.roleList[actors[i]];
        SkeletonGraphic& figure = stage[i]->Need<SkeletonGraphic>();
        if (!role.isCat) {
            ShowGuest(figure, GetNPCSkinName(1)[0], role.animation);
            continue;
        }
        CommonUtils::SetCatSpine(figure, role.catId, false);
        figure.Play(0, role.animation, true);
    }
}
