// How far the player's collection is: the percentages of the book's chapters, and the chests for full suits of cats.
#pragma once
#include <array>
#include <map>
#include <vector>

#include "core/Const.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"

// A suit's three missions: all cats are here, close to the player, and complete with stars.
struct SuitProgress {
    static constexpr int missions = 3, closeness = 15;
    static constexpr std::size_t size = 5;
    std::vector<bool> owned;                       // by cat
    std::array<int, missions> counts{};            // cats that fulfil each
    explicit SuitProgress(const std::vector<int>& cats);
    bool IsDone(int mission) const { return counts.at(mission) == static_cast<int>(size); }
    int GetPercent() const;
};

class CollectionPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Collection;
    enum class ChestState { Closed = -1, Ready = 0, Received = 1 };

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Collection; }
    void InitData() override {}
    void InitOver() override { ReqAllRoomList(); }
    void ReconnectionRead(const Json&) override { ReqAllRoomList(); }

    ChestState StateOf(int suitId, int mission) const;
    void ReqAssignRoomList(const std::vector<int>& suitIds, OwnedCall<const Json&> answered) const;  // as the server keeps them: "12#1_0_0"
    void ReceiveAwd(int suitId, int mission, OwnedCall<> received, OwnedCall<> fail);
    void CheckRD() const;                          // a dot for each chest that is ready

    static int GetCollectionProcess_Hotel();       // percentages of the chapters
    static int GetCollectionProcess_Guest();
    static int GetCollectionProcess_Event();
    static int GetCollectionProcess_Story();

private:
    void ReqAllRoomList();
    std::map<int, std::vector<int>> _SuitChestDic; // by suit: not 0 is received
};
