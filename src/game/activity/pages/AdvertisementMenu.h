// The game's own advert, for when the phone has no video: boards of what goes on, one after the other. Who stays to the end is rewarded.
#pragma once
#include <cstdint>
#include <map>

#include "core/BaseManager.h"
#include "lib/OwnedCall.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/UIBase.h"

struct ActivityData;

class AdvertisementMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;  // who hears 1 when the advert was watched, else 0; for what it is shown
    void DoExit() override { Leave(nullptr); }

private:
    void ShowBoard(GameObject& board, const ActivityData& activity, AdsEnterKind source);
    void Leave(std::function<void()> then);
    static constexpr float totalPlayTime = 30;
    OwnedCall<int> OnComplate;
    bool isWatched_ = false;
};

// How long the next advert of a kind has to wait.
class AdvertisementManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Advertisement;
    void InitData() override { advPlayTime.clear(); }
    void OnPlayAdvSuccess(AdsEnterKind kind);
    int GetLeftSpace(AdsEnterKind kind) const;       // seconds

private:
    static constexpr int adsPlaySpace = 30;
    std::map<AdsEnterKind, std::int64_t> advPlayTime;  // when the last one ended
};
