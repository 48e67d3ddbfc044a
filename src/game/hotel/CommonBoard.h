// News of the hotel, one after the other on a board: rent that gathered meanwhile, what cats have brought, or plain words. A tap
// pays out and goes on.
//
//     if (!board.IsAlreadyActived()) board.InitBoard(Object(), std::exchange(waiting, {}));
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/JsonReaders.h"
#include "engine/Tween.h"
#include "lib/Signal.h"

class CommonMoneyAnitip;

enum class CommonBoardType { Info = 0, Place = 1, Award = 2 };

struct CommonBoardTypeRef {
    std::string TitleName;               // the key of its picture
    bool IsImportant = false;
    std::string Description;
    Signal<> ClickButton;                // raised by the tap, before the board goes on
    virtual ~CommonBoardTypeRef() = default;
    virtual CommonBoardType GetBoardType() const { return CommonBoardType::Info; }
    virtual const char* GetButtonGoName() const { return "Get"; }
};

struct CommonBoard_Award : CommonBoardTypeRef {
    MyJsonUtils::ItemCounts AwardsList;
    CommonBoardType GetBoardType() const override { return CommonBoardType::Award; }
};
struct CommonBoard_AutoAdvAwd : CommonBoard_Award {
    CommonBoard_AutoAdvAwd(MyJsonUtils::ItemCounts awards, const Owner& owner, std::function<void()> onClick);
};

struct CommonBoard_Place : CommonBoardTypeRef {
    std::int64_t PlacedTime = 0;         // seconds
    int Money = 0;
    CommonBoardType GetBoardType() const override { return CommonBoardType::Place; }
    const char* GetButtonGoName() const override { return "Ok"; }
};
struct CommonBoard_Rent : CommonBoard_Place {
    CommonBoard_Rent(std::int64_t startTime, int rent, const Owner& owner, std::function<void()> onClick);
};

class CommonBoard : public Living {
public:
    using Entries = std::vector<std::shared_ptr<CommonBoardTypeRef>>;
    bool IsAlreadyActived() const { return CommonBoardGO && CommonBoardGO->ActiveSelf(); }
    void InitBoard(GameObject& parentMenu, Entries entries);

private:
    GameObject& Board() const { return CommonBoardGO->Need("Board"); }
    void InitGo();
    void LoadInfoByCurrent();
    void LoadPlace(const CommonBoard_Place& entry);
    void LoadAward(const CommonBoard_Award& entry);
    void ClickAndGoNext();
    void GoNext();
    void Enter();
    Ref<GameObject> CommonBoardGO;
    Entries infoToShow;
    std::size_t currentIdx = 0;
    bool onPlayingAnim = false;          // taps wait for the next entry
    int moneyNum = 0;                    // gold that the entry pays
    Sequence onPlayingSeq;
};
