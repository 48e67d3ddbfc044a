// Small pop-ups that sell one thing outside the store.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

// Grows out of a button of the hotel, and shrinks back into it.
class OfferMenu : public UIBase {
public:
    void DoOnExiting() override;

protected:
    void GrowOutOf(const char* hotelButton);
    void PlayMusic(const std::string& event);          // until it closes: it may stand above a level as well

private:
    std::string formerMusic_;
};

// The card that the store recommends, while new players get more with it; later the way to it. Opened with why: 0 the hotel's button, 1 a
// shortage or the story, 2 after the cats' lottery.
class QuickSubscribeStoreMenu : public OfferMenu {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override;

private:
    void OnClickBuyBtn();
    int mode = 0;
};
bool OpenQuickSubscribe(int mode);                     // false, and says so, when there is nothing to recommend

// Whatever the store recommends.
class QuickStoreMenu : public OfferMenu {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
};

// No ticket to skip an advert: some, or the card that brings them.
class GetAdTicketMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;

private:
    void Buy(const char* product, int mostDays);
};
