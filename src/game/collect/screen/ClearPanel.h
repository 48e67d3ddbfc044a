// How a board ended. Between two boards: how much of the level is explored, and what was found so far. After the last one, or a loss:
// all of it, granted and laid out on cards, and the way on.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "game/collect/CollectGameLevel.h"
#include "lib/Lock.h"

class NewUICollectGrid;
struct BaseCollectLevelData;
struct RewardItem;
struct RewardLook;
enum class CommonLevel;

class ClearPanel : public Component {
public:
    static constexpr int FAIL = -1;
    void InitData(NewUICollectGrid& grid);
    void ClearMenuOpen(int aimChaLv);                 // the board that was won, or FAIL

private:
    Routine ShowProgress();                           // until the player taps on
    Routine ShowResult(bool isWin);
    void SetGoNextLevelBtn();
    void SetTips(bool isWin);
    void ShowTickets();
    void SetAdvert();                                 // how many tickets there are, and whether another one can be had
    void SetGoal(bool isWin);
    Routine DealCards(GameObject& list);
    void AddCards(GameObject& list);
    void AddCard(GameObject& list, const RewardItem& reward, const std::string& mark);
    GameObject& AddCard(GameObject& list, const std::string& name, const RewardLook& look, CommonLevel grade, const std::string& mark);
    Routine OpenSecrets();
    Routine CelebrateChapter();
    Routine ShowStoryItem(std::string itemID);
    Routine ShowOrders();
    void FlyToOrder(const std::string& itemID, GameObject& order);
    Routine OfferTicketsBack();
    void Pay(const BaseCollectLevelData& level, const char* button);
    void WatchAdvert();

    Ref<NewUICollectGrid> grid_;
    bool isTapped_ = false;
    const BaseCollectLevelData* nextCollectLevelData = nullptr;
    Lock row_;                                        // of buttons: somebody pays, or something is still shown
};
