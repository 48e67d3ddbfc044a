// A lost board may go on, three times: for crystals, or an advert.
//
// Opened with: how often it still may, whether it lacks hit points rather than steps, and what follows either answer.
#pragma once
#include "lib/Lock.h"
#include "lib/OwnedCall.h"
#include "ui/menus/UIBase.h"

class CollectGameContinueMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoExit() override { Answer(cancle_); }

private:
    void ShowCrystals();                    // and whether they will do
    void Pay();
    void WatchAdvert();
    void Answer(const OwnedCall<>& call);   // the first one counts
    OwnedCall<> done_, cancle_;
    int price_ = 0;
};
