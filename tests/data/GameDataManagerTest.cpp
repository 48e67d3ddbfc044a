/*
 * Installs two small loaders, lets GameDataManager load their tables from the persistent folder
 * and checks order, values and the handling of damaged files. The loaders write their names into a
 * shared string as they run, which shows the order of loading.
 */
#include "data/GameDataManager.h"

#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "support/TestGame.h"

namespace {
// Lives outside the fixture because the manager creates the loaders itself and they have no link
// to the test; SetUp clears it for each test.
std::string loaded;

class Shop : public CommonLoader {
public:
    int price = 0;
    void LoadGameObjectData(const Json& data) override {
        loaded += "shop ";
        price = MyJsonUtils::readInt(Rows(data, "Goods")["1"], "price");
        // The result is not kept; the call is here so that an unfit isNew makes this loader throw.
        MyJsonUtils::readBool(Rows(data, "Goods")["1"], "isNew");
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
        GameDataManager::Install<Shop>(LoaderType::Story_Func);
        GameDataManager::Install<Items>(LoaderType::AdvBonus);
        loaded.clear();
        Files::Write(Files::Persistent() + "AdvBonus.json", R"({"data":{}})");
    }
    // Install and Uninstall act on the class, not on the member tables, so the loaders would
    // otherwise remain for later tests.
    void TearDown() override {
        TestGame::TearDown();
        GameDataManager::Uninstall(LoaderType::Story_Func);
        GameDataManager::Uninstall(LoaderType::AdvBonus);
    }
    GameDataManager tables;
};

TEST_F(TablesTest, LoadInTheirFixedOrderFromTheDownloadedCopy) {
    Files::Write(Files::Persistent() + "Story_Func.json", R"({"data":{"Goods":{"configData":{"1":{"price":"30"}}}}})");
    tables.LoadAll();
    // Shop was installed first, yet Items loads first: the order does not follow the calls of
    // Install.
    EXPECT_EQ(loaded, "items shop ");
    EXPECT_EQ(tables.GetLoader<Shop>(LoaderType::Story_Func)->price, 30);
    EXPECT_EQ(tables.GetLoader<Items>(LoaderType::Story_Func), nullptr);
}

TEST_F(TablesTest, ADamagedOrMissingOneStopsNoOther) {
    ExpectError("json 文件不存在 ，错误的 fileName = Story_Func.json");
    // Empty, cut off, not an object, then a price and a flag that cannot be read: faults of the
    // file and faults met inside a loader are handled alike.
    for (const char* text : {"", "{", "[]", R"({"data":{"Goods":{"configData":{"1":{"price":"much"}}}}})", R"({"data":{"Goods":{"configData":{"1":{"isNew":2}}}}})"}) {
        Files::Write(Files::Persistent() + "Story_Func.json", text);
        tables.LoadAll();
        EXPECT_EQ(tables.GetLoader<Shop>(LoaderType::Story_Func)->price, 0);
        EXPECT_FALSE(Files::Read(Files::Persistent() + "Story_Func.json")) << text;  // the shipped one counts, from now on
        EXPECT_TRUE(tables.GetLoader<Items>(LoaderType::AdvBonus));
    }
}
