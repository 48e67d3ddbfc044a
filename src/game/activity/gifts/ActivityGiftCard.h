// A limited gift of the store on a page of its own: what is in it, and its price, or that it has been bought.
//
//     <Template name="456" use="Activity/GiftCard"/>
//
// One of clothes is an Activity/DressCard, with a cat that wears them.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "lib/OwnedCall.h"

class BaseActivityPageType;
class SkeletonGraphic;
struct LimitShopItemDataRef;

class ActivityGiftCard : public Component {
public:
    using Gift = std::shared_ptr<const LimitShopItemDataRef>;
    void Show(BaseActivityPageType& page, const std::string& id);
    void Show(BaseActivityPageType& page) { Show(page, Object().name); }

    static Gift Find(const std::string& id);     // null: there is none
    static bool IsBought(const std::string& id);
    static std::int64_t EndOf(const std::string& id);  // of what it holds now; 0: it stays
    static void Buy(BaseActivityPageType& page, const std::string& id, OwnedCall<> done = nullptr);  // asks how to pay
    // The cat in what that gift has for it. False: nothing.
    static bool Dress(SkeletonGraphic& view, int catId, const std::string& id);
    static int WhoWears(const std::string& id);  // the first cat that has clothes in it; 0: nobody
};
