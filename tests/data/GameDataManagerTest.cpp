#include "data/GameDataManager.h"

#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "support/TestGame.h"

namespace {
std::string loaded;

class Shop : public CommonLoader {
public:
    int price = 0;
    void LoadGameObjectData(const Json& data) override {
        loaded += "shop ";
        price = MyJsonUtils::readInt(Rows(data, "Goods")["1"], "price");
    }
};
class Items : public CommonLoader {
public:
    void LoadGameObjectData(const Json&) override { loaded += "items "; }
};
}  // namespace

class TablesTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        GameDataManager::Install<Shop>(LoaderType::Activity_33);
        GameDataManager::Install<Items>(LoaderType::AdvBonus);
        loaded.clear();
        Files::Write(Files::Persistent() + "AdvBonus.json", R"({"data":{}})");
    }
    void TearDown() override {
        TestGame::TearDown();
        GameDataManager::Uninstall(LoaderType::Activity_33);
        GameDataManager::Uninstall(LoaderType::AdvBonus);
    }
    GameDataManager tables;
};

TEST_F(TablesTest, LoadInTheirFixedOrderFromTheDownloadedCopy) {
    Files::Write(Files::Persistent() + "Activity_33.json", R"({"data":{"Goods":{"configData":{"1":{"price":"30"}}}}})");
    tables.LoadAll();
    EXPECT_EQ(loaded, "items shop ");
    EXPECT_EQ(tables.GetLoader<Shop>(LoaderType::Activity_33)->price, 30);
    EXPECT_EQ(tables.GetLoader<Items>(LoaderType::Activity_33), nullptr);
}

TEST_F(TablesTest, ADamagedOrMissingOneStopsNoOther) {
    ExpectError("table Activity_33: ");
    ExpectError("json 文件不存在 ，错误的 fileName = Activity_33.json");
    for (const char* text : {"", "{", "[]", R"({"data":{"Goods":{"configData":{"1":{"price":"much"}}}}})"}) {
        Files::Write(Files::Persistent() + "Activity_33.json", text);
        tables.LoadAll();
        EXPECT_EQ(tables.GetLoader<Shop>(LoaderType::Activity_33)->price, 0);
        EXPECT_TRUE(tables.GetLoader<Items>(LoaderType::AdvBonus));
    }
}
