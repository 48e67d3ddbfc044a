// Gifts of the store that belong to an activity: as a board each of a carousel, beside a cat that wears what is in them, or one that holds
// ten others.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/activity/centre/BaseActivityPageType.h"
#include "game/activity/gifts/ActivityGiftCard.h"
#include "game/cats/CatsInfoLoader.h"

class Activity_20Loader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Activity_20;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    std::map<int, std::vector<std::string>> storeItem;  // the gifts of each board
};

class ActivityPageType_20;
class BasePage_Activity_20 : public Component {  // a board
public:
    int pageId = 0, OnBuyPage = -1;              // the second: the board whose cat is glad about a purchase
    void Fields(FieldVisitor& field) override;
    void Init(ActivityPageType_20& page);        // once
    virtual void DoShow() = 0;
    virtual void DoOnShowRwdSuccess() {}         // what was bought has been looked at

protected:
    virtual void DoInit() {}
    const std::vector<std::string>& Gifts() const;
    void ShowTime(std::int64_t end) const;       // until then
    ActivityPageType_20& Page() const { return *page_; }

private:
    Ref<ActivityPageType_20> page_;
};
class Page_0_Activity_20 : public BasePage_Activity_20 {  // gifts, and a cat
    void DoShow() override;
    void DoOnShowRwdSuccess() override;
};
class Page_2_Activity_20 : public BasePage_Activity_20 {  // one gift, and the clothes of another
public:
    int catId = 0;
    void Fields(FieldVisitor& field) override;

private:
    void DoShow() override;
};
class Page_3_Activity_20 : public BasePage_Activity_20 {  // clothes for several cats
    void DoShow() override;
};

class ActivityPageType_20 : public BaseActivityPageType {
public:
    void DoOnResume() override {}
    void GoStore(int tab) const { Leave("NewStoreMenu", {tab}); }

private:
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    void SetBgm(int index);
    std::vector<BasePage_Activity_20*> Boards() const;
};

class ActivityPageType_28 : public BaseActivityPageType {
public:
    std::string _id_StoreItem_1 = "475";         // what the cat wears
    int catId = CatsInfoLoader::RedBean;
    void Fields(FieldVisitor& field) override;
    void DoOnResume() override {}

private:
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
};

class ActivityPageType_29 : public BaseActivityPageType {
public:
    int catId = 0;
    void Fields(FieldVisitor& field) override { field("catId", catId); }

private:
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
};

class ActivityPageType_32 : public BaseActivityPageType {
    static constexpr const char* itemId = "440";
    static constexpr int firstOfSubSet = 483, subSet = 10;
    void _InitData() override;
    void _UpdateInfo() override;
    static int HasBoughtSubPack();
    void OnClickBtn_Buy();
};
