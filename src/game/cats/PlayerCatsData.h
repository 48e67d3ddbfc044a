// The player's cats: who has come to stay, the pieces of all others, who lives where, and what they wear.
//
// The server owns all of it: a change is a request, and this module has read the reply before the callbacks of the request run. A
// request that can't be sent, or is refused, always runs `fail`.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/Figure.h"
#include "lib/Lock.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct CatDecoItem;
struct CatInfo_Relationship;
struct RewardItem;
enum class CatSkin;

struct ACatTempData {
    int catId = 0;
    int closenessLv = 0;
    float closeness = 0;                         // points within the level
    int catStar = 0;                             // 1 to 5
    std::string roomData = "0_0";                // where it lives; "0_0": in no room
    std::string catName{};                       // given by the player; empty: none
    bool isLike = false;
    int catUnlockDesIndex = 0;                   // the descriptions that are known
    bool isUnlockFlavor = false;                 // what it likes to eat is known
    static ACatTempData Read(const std::string& text);  // as the server writes it; throws
};

enum class CatClosenessSrc { Console = 0, Feed = 1, Hair = 2, Adventure = 3 };
enum class CatInfo_SecretDataType { Interact = 1, Adv = 2 };

class PlayerCatsData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Cats;
    static constexpr int MaxStar = 5, Pieces_StarUpReq = 3;  // the second for each star
    static constexpr int RoomSize = 5;
    static constexpr const char* NoRoom = "0_0";

    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override;
    void ResetDayilyData() override;

    // --- who is here ---
    std::map<int, ACatTempData> AllCatsData;
    bool CheckCat(int catID) const { return AllCatsData.contains(catID); }
    bool UnlockedCatContainCat(int catId) const { return CheckCat(catId); }
    const ACatTempData& GetCatTempData(int catId) const;    // an empty record, level and star 0, for a cat that isn't the player's
    int GetUnlockedCatsCount() const { return static_cast<int>(AllCatsData.size()); }
    std::vector<int> GetUnlockedCatList() const;
    std::vector<int> GetLockedCatList() const;              // the rarest first; without those that only events bring
    std::vector<int> GetAllLockedCats() const;              // all of the table
    int GetALockedCat() const;                              // a rare one; -1: none
    std::vector<int> GetRandomCat(int randomNum) const;     // the player's; -1: 5 to 10 of them
    bool IsConstellationUnlock(int idx) const;              // sign 1 to 12
    void SortCatForNoteBook(std::vector<int>& cats, bool isReverse) const;  // those that can gain a star, and new ones, last

    // New ones that nobody has looked at, kept on this device.
    bool GetFlag_NewUnlock(int catId) const;
    void SetFlag_NewUnlock(int catId, bool flag);

    // --- pieces and stars ---
    int GetPiecesCount(int catId) const;
    int GetNeedPiecesCount(int catId) const;                // that make the whole cat
    std::vector<int> GetCatsWithPieces() const;
    bool IsCatPiecesEnough(int catId) const;
    bool IsCatCanStarUp(int catId) const;
    bool IsCatCanFullStar(int catId) const;                 // more pieces are of no use
    // What these rewards bring, or have brought, to whoever had these cats: one of them comes again as pieces.
    static std::vector<RewardItem> AsTheyCome(std::vector<RewardItem> rewards, const std::vector<int>& cats);
    int GetMissingPieces(int catId) const;                  // that bring a cat, then those that its stars take: shops sell no more
    bool IsGetWholeCat(int catId, float getCatRate) const;  // a cat that was caught comes whole; draws, rate in percent
    bool CheckRD_CatNoteBook() const;
    void CheckCanInviteCat(int catId = -1) const;           // tells the player who could come; -1: of all

    void UnlockACat(int id, bool fromCollect, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    MergetMessageData* ReceiveCatPieces(int catId, int pAmount, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                                        bool isMergetMessage = false);
    void ReqUpCatStar(int catID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);    // one star
    void ReqMaxStarUp(int catId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);    // as far as its pieces go
    void ReqQuickStarUp(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);             // all of rarity D, C and B

    // --- closeness and care ---
    MergetMessageData* CatClosenessUpdate(int catid, int gain, CatClosenessSrc src, const Owner& owner, ReplyCall success = nullptr,
                                          ReplyCall fail = nullptr, bool isMergetMessage = false);
    bool IsClosest(int catId) const;                        // nothing brings it closer
    bool CheckCatTouch(int catID) const;                    // true: not today any more
    bool CheckCatHair(int catID) const;
    int GetTouchCatCount() const { return static_cast<int>(catTouchDic.size()); }
    int GetHairCatCount() const { return static_cast<int>(catHairDic.size()); }
    void ReqCatTouch(int catID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqCatHair(int catID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    // Raised with the request: what is asked for then counts only when that is carried out.
    Signal<> onFed;                                         // a cat gets a meal or a present of the player's
    Signal<int, int> onGift;                                // which cat, how many
    int bathUseCount = 0;
    void ReqUseBath(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    // --- what is known of a cat ---
    bool CheckUpdateCatDes(int catID, int index) const { return CheckCat(catID) && index > GetCatTempData(catID).catUnlockDesIndex; }
    bool CheckUnLockCatFP(int catID) const { return CheckCat(catID) && !GetCatTempData(catID).isUnlockFlavor; }
    void ReqUpdateCatDes(int catID, int index, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqUnLockCatFP(int catID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    // The reply's "catInfo": when it moved in (Unix seconds), times together, trips: "1700000000#1#2".
    void ReqCatSocial(int catId, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);
    void ReqUpdateCatSecret(int catId, CatInfo_SecretDataType secretDataType);

    // --- good meals of cats that can get fat, kept on this device ---
    bool CountGoodMeal(int catId);                          // true: this one has made it fat
    bool IsFat(int catId) const;

    // --- rooms "1_2" and their seats, from 0 ---
    std::map<int, std::string> GetRoomIdByCat;              // without those that live nowhere
    std::map<int, int> GetSeatIdByCat;                      // in the house that was seated last
    std::string GetARoomToLiveIn() const;                   // with a free place; "0_0": all are full
    void CatMove(int catid, const std::string& roomId);     // asks the server
    void SetCatToRoom(int catId, const std::string& roomId);
    void InitAllCatsRoom(int buildId = -1);                 // once the rooms are known; then seats that house, -1: the selected one
    void InitAllCatsSeatsInBuilding(int buildId);

    // --- relations ---
    std::vector<std::string> AllUnlockedRelationship;       // keys of the table's
    bool IsLocked(const CatInfo_Relationship& relationship) const;
    void UnlockRelationship(const std::string& relationshipKey);

    // --- clothes ---
    std::map<int, std::vector<int>> CatSkins;               // what each cat wears: items of the dress table
    std::vector<int> GetCatSkin(int catId) const;
    std::vector<const CatDecoItem*> GetCatDressingList(int catId) const;
    bool IsCatHaveDeco(int catId) const;                    // there are clothes for it
    bool IsHaveDeco(int catId) const;                       // and the player owns some
    bool IsHaveNewDeco(int catId) const;
    bool ShowCatDressBtnRd(int catId) const;                // new clothes, or new sets on sale
    void ConfirmedNowCatDressSetPlayerData(int catId) const;  // the player has seen them
    std::string ShowingCatStr(int catId) const;             // for profiles: "8#80001_80004"
    void CatDress(Figure& view, int catId) const;           // as it is dressed now
    void CatDress(Figure& view, int catId, const std::vector<int>& dress) const;
    static bool ChangePart(Figure& view, int catId, CatSkin catSkin, int decoId);  // false: its figure has no such piece
    void Req_SaveCatSkin(int catId, const std::vector<int>& decos, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_BuyCatSkinSet(int id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    // Those on the player's profile, by place; 0: it is empty.
    void Req_SetIdleCat(const std::vector<int>& catList, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

private:
    void OnUnlock(const Json& reply);
    void OnPieces(const Json& reply);
    void OnCloseness(const Json& reply);
    void OnCare(const Json& reply, bool isTouch);
    void OnBath(const Json& reply);
    void SetPieces(int catId, int count);
    void SetStar(const std::string& data);                  // "12#3#0": the cat, its star, its pieces
    bool CanCatStarUp(int catId) const;                     // else the player is told why
    void ReqCare(int catID, bool isTouch, const Owner& owner, ReplyCall success, ReplyCall fail);
    void Req_ReadCatSkin();
    std::string NowCatDressSetPlayerData(int catId) const;

    std::map<int, int> CatsPieces;
    std::map<int, Lock> arriving;                           // by itself, with its last piece
    std::vector<int> catTouchDic, catHairDic;               // of today
    std::map<int, int> FatableCatsFeedCount;
    std::vector<std::uint32_t> bitA_NewUnlockData;          // a bit a cat
};
