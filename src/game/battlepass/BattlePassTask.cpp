/*
 * Turns the server's text record of a pass task into fields, and answers from them how far the
 * task is, what an event adds, how it reads on screen and where to play for it. The constructor
 * settles by type what target, chapter and maxProcess mean, and the other methods rely on that.
 * Wording and score come from the loader's table by taskType, the progress of goods to hand in
 * from the shopping manager.
 */
#include "game/battlepass/BattlePassTask.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/battlepass/BattlePassLoader.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/AdvBonusLoader.h"
#include "ui/menus/UIConstant.h"

namespace {
int Goal(const std::string& text) { return MyStringUtil::IsStrPositiveInteger(text) ? MyJsonUtils::ParseInt(text) : BattlePassTask::V_Imposable; }
}  // namespace

BattlePassTask::BattlePassTask(const std::string& record) {
    std::vector<std::string> fields = MyStringUtil::Split(record, '%');
    // Any other number of fields leaves the task empty. Two fields are type and content, three
    // lack only the progress; both are filled up with "0" so that the indices below hold.
    if (fields.size() < 2 || fields.size() > 4) return;
    if (fields.size() == 2) fields.insert(fields.begin(), "0");
    if (fields.size() == 3) fields.push_back("0");
    taskId = MyJsonUtils::ParseInt(fields[0]);
    taskType = MyJsonUtils::ParseInt(fields[1]);
    process = MyJsonUtils::ParseInt(fields[3]);
    isEmpty = false;
    std::vector<std::string> content = MyStringUtil::Split(fields[2], '#');
    content.resize(3);
    maxProcess = Goal(content[0]);
    // The content is gold for one promotion, not a count: "5000" gives target 5000 and maxProcess
    // 1.
    if (taskType == PromotionEarn) target = std::exchange(maxProcess, 1);
    if (NeedCommit()) itemId = content[1];
    if (taskType != WinBoss) return;
    // The goal read first was the chapter: "5#2#3" ends as chapter 5, lead 2 and three wins.
    chapter = std::exchange(maxProcess, Goal(content[2]));
    target = Goal(content[1]);
}

int BattlePassTask::GetProcess() const {
    // Without a shopping manager the server's count is used.
    const auto* sales = FindManager<ShoppingManager>();
    return NeedCommit() && sales ? sales->GetLeftItemAmount(itemId) : process;
}
int BattlePassTask::ProcessAdd(int first, int second) const {
    if (taskType == PromotionEarn) return first >= target ? 1 : 0;
    if (taskType == WinBoss) return first >= chapter && second >= target ? 1 : 0;
    return first;
}

// Marks stand between backslashes: "\N\" the goal, "\I\" the item, for a boss its chapter, the lead and the times.
std::string BattlePassTask::GetLanguage() const {
    const BattlePassTaskRef* ref = Table<BattlePassLoader>().GetTaskRef(taskType);
    std::string text = ref ? ref->desc : "";
    const Item* item = Table<AdvBonusLoader>().Find(itemId);
    // A promotion's maxProcess is 1, so the goal shown is its gold.
    const std::pair<const char*, std::string> marks[] = {{"\\N\\", std::to_string(taskType == PromotionEarn ? target : maxProcess)}, {"\\I\\", item ? item->name : ""},
                                                         {"\\C\\", CommonUtils::TurnNum(chapter)}, {"\\O\\", std::to_string(target)}, {"\\T\\", std::to_string(maxProcess)}};
    for (const auto& [mark, value] : marks) MyStringUtil::ReplaceAll(text, mark, value);
    return text;
}
int BattlePassTask::GetScore() const {
    const BattlePassTaskRef* ref = Table<BattlePassLoader>().GetTaskRef(taskType);
    return ref ? ref->score : 0;
}

void BattlePassTask::DoJump() const {
    SceneManager& scene = SceneManager::GetInstance();
    const char* menu = [this] {
        switch (taskType) {
            case FeedCat: return UIConstant::UI_Menu_CatsNoteBook;
            case PromotionEarn:
            case CommitProduct: return "NewIndoor/NewUIIndoorMenu";
            case CatMiniGame:
            case CatMiniGameWins: return UIConstant::UI_Menu_Garden;
            case CommitMateria: return "FarmVer2/FarmMenuVer2";
            case PopBalloon:
            case CollectGameHardWin:
            case WinBoss: return "MinesLevelMenu";
            default: return "";
        }
    }();
    // A type that is not listed ends at the hotel.
    scene.PopUntilPanel(UIConstant::UI_Menu_Hotel, false);
    if (*menu) scene.PushUIPanel(menu);
}
