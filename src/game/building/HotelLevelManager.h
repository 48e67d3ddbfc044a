// What the hotel's next level needs, asking for it, and the red dot for the furniture that each level brings. HotelFacade shows it all.
#pragma once
#include <string>

#include "core/BaseManager.h"
#include "lib/Lock.h"

struct HotelLvUpReqTip {                        // from a level to the next one; nothing at the last
    explicit HotelLvUpReqTip(int level);
    int currentLv = 0;
    bool isMaxLv = false;
    std::string materialId;
    int materialTarget = 0, materialAmount = 0; // needed, and in the bag
    int catTarget = 0, catAmount = 0;           // pieces of the suit of furniture, and those owned
    bool isMateriaFinished = false, isCatFinished = false, isReqFinished = false;
};

class HotelLevelManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::HotelLevel;
    static HotelLevelManager& GetInstance();
    void InitData() override;
    static HotelLvUpReqTip GetReqTip();         // of the level that the hotel has
    static bool CanLevelUp();                   // all is there, and the player knows how
    void ReqUpHotelLv();                        // once at a time; whoever listens to OnLvChange of HotelLevelPlayerData hears of it

    void AddAndSendRDMessage();                 // there is new furniture, until RemoveRDMessage: also after a restart
    void RemoveRDMessage();                     // a furniture store has been opened

    // What the player has seen of the present level: each part is celebrated once.
    struct Seen {
        bool known = false;                     // nothing is celebrated at the first look after a login
        bool material = false, suit = false, all = false;
    } seen;

private:
    Lock asking_;
};
