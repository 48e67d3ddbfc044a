/*
 * Runs the resource loading on bundles written afresh for each test. SetUp writes an encrypted
 * list of paths and the bundles it points to, then starts the managers, which find an asset by its
 * path through that list. The tests follow an asset from a request, direct or queued, through its
 * reference count to its release, and do the same for pooled objects built from templates. Queued
 * requests are answered only as Advance runs frames.
 */
#include "data/ResourceManager.h"

#include "data/HotFixConstant.h"
#include "data/ObjectManager.h"
#include "data/ResourcesUtils.h"
#include "engine/Files.h"
#include "lib/Crc32.h"
#include "lib/Json.h"
#include "lib/Zip.h"
#include "sdk/AES.h"
#include "support/TestGame.h"
#include "ui/widgets/OfflineData.h"

// Two bundles, as they come with the game: texts "a" and "b" and a screen in the first, a broken second.
class ResourceManagerTest : public TestGame {
protected:
    // What the callbacks of Ask have received, in order of arrival, as "name=text " for each; a
    // failed load leaves the text empty.
    std::string heard;

    // Packs the files into a zip, encrypts it and puts the plain AES head in front, which is the
    // form the loader reads.
    static void Bundle(const std::string& name, const std::map<std::string, std::string>& files) {
        Files::Write(AssetBundleManager::ABLoadPath() + name, std::string(AES::AESHead) + AES::EncryptBytes(Zip::Pack(files), HotFixConstant::AES_Encrpty_Key()));
    }
    // The checksum is taken from the path, not from the content, and is the key by which the tests
    // ask for reference counts.
    static Json Row(const std::string& path, const std::string& bundle, const std::string& file) {
        return Json::object({{"Path", path}, {"Crc", Crc32::GetCrc32(path)}, {"ABName", bundle}, {"AssetName", file}, {"ABDependce", Json::array()}});
    }
    void SetUp() override {
        TestGame::SetUp();
        // Two rows are there to fail: "lost" names a file that the first bundle does not hold, and
        // "cut" lies in the broken second one. The list has to be written before
        // LoadAssetBundleConfig reads it.
        const Json list = Json::array({Row("a", "first", "a.txt"), Row("b", "first", "b.txt"), Row("lost", "first", "lost.txt"), Row("cut", "second", "a.txt"),
                                       Row("Assets/Res/Prefabs/Sign.prefab", "first", "ui/Sign.xml"), Row("Assets/Res/Art/ui/logo.png", "first", "art/ui/logo.svg")});
        Bundle("assetbundleconfig", {{"assetbundleconfig", Json::object({{"ABList", list}}).dump()}});
        Bundle("first", {{"a.txt", "A"}, {"b.txt", "B"}, {"ui/Sign.xml", "<Node size=\"7 7\"/>"},
                         {"art/ui/logo.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="30" height="20"/>)"}});
        Files::Write(AssetBundleManager::ABLoadPath() + "second", "Vesparo cut off");
        Resources().Init();
        ObjectManager::GetInstance().Init();
        EXPECT_TRUE(AssetBundleManager::GetInstance().LoadAssetBundleConfig());
        // The list is loaded once; a second call is refused.
        EXPECT_FALSE(AssetBundleManager::GetInstance().LoadAssetBundleConfig());
    }
    static ResourceManager& Resources() { return ResourceManager::GetInstance(); }
    void Ask(const std::string& path, LoadResPriority priority = LoadResPriority::RES_SLOW) {
        Resources().AsyncLoadResource(&Resources(), path, [this](const std::string& name, const Asset& asset) { heard += name + "=" + AssetAs<std::string>(asset) + " "; }, priority);
    }
};

TEST_F(ResourceManagerTest, AFailedLoadHarmsNoOther) {
    // Three requests fail and each logs its path. The broken bundle adds a decryption error of its
    // own.
    for (const char* error : {"ResouceLoad Fail :  lost", "ResouceLoad Fail :  cut", "ResouceLoad Fail :  unknown", "AESFileByteDecrypt"}) ExpectError(error);
    // The good path comes last, so it is heard only if the failures before it did not stop the
    // queue.
    for (const char* path : {"lost", "cut", "unknown", "a"}) Ask(path);
    Advance(0.2);
    EXPECT_EQ(heard, "lost= cut= unknown= a=A ");
    EXPECT_EQ(Resources().LoadResource<std::string>("cut"), "");
}

TEST_F(ResourceManagerTest, TheUrgentComesFirstAndOneLoadServesAll) {
    Ask("a");
    Ask("a");
    // Asked for last but heard first: no frame has run since the other requests, so the queue can
    // still put the higher priority in front.
    Ask("b", LoadResPriority::RES_HIGHT);
    Advance(0.2);
    EXPECT_EQ(heard, "b=B a=A a=A ");
    // Adding 0 only reads the count. It is 2 because each of the two requests for "a" holds a
    // reference, though they share one load.
    EXPECT_EQ(Resources().IncreaseResouceRef(Crc32::GetCrc32("a"), 0), 2);
}

TEST_F(ResourceManagerTest, AnAssetGoesWhenNobodyUsesItAnyMore) {
    const std::uint32_t crc = Crc32::GetCrc32("a");
    EXPECT_EQ(Resources().LoadResource<std::string>("a"), "A");
    // The two texts are those of the whole bundle "first", where "a" lives; its pictures and
    // screens are not strings and do not count.
    EXPECT_EQ(Resources().LoadAllResource<std::string>("a").size(), 2u);
    Resources().ClearCache();
    // Both loads above hold a reference, so one remains after this, and ClearCache must not have
    // dropped the asset in between.
    EXPECT_EQ(Resources().DecreaseResoucerRef(crc), 1) << "still used";
    EXPECT_TRUE(Resources().ReleaseResouce("a", false));
    EXPECT_TRUE(Resources().LoadResource<std::string>("a") == "A" && Resources().ReleaseResouce("a", true));
    EXPECT_EQ(Resources().IncreaseResouceRef(crc), 0);
    ExpectError("可能释放了多次");
    // The count is already 0, so one more release is refused with an error instead of going below
    // zero.
    EXPECT_FALSE(Resources().ReleaseResouce("a", false));
}

TEST_F(ResourceManagerTest, InstancesAreUsedAgain) {
    const std::string path = "Assets/Res/Prefabs/Sign.prefab";
    ObjectManager& objects = ObjectManager::GetInstance();
    GameObject* sign = objects.InstantiateObject(path);
    ASSERT_TRUE(sign);
    objects.ReleaseObject(sign);
    EXPECT_FALSE(sign->ActiveInHierarchy());
    ExpectError("该对象已经放回对象池了");
    // A second release of the same object is reported and ignored. Were it pooled twice, two later
    // callers would get the same object.
    objects.ReleaseObject(sign);
    EXPECT_EQ(objects.InstantiateObject(path), sign);
    EXPECT_TRUE(sign->ActiveInHierarchy());

    GameObject* second = nullptr;
    const auto keep = [&](const std::string&, GameObject* made) { second = made; };
    const long cancelled = objects.InstantiateObjectAsync(&objects, "Assets/Res/Prefabs/Other.prefab", keep, LoadResPriority::RES_SLOW);
    // Cancelled before a frame has run, so the unlisted path raises no error and keep is not
    // called for it.
    objects.CancleLoad(cancelled);
    EXPECT_FALSE(objects.IsingAsyncLoad(cancelled));
    // The pooled object is in use as sign again, so this request has to build a new one.
    objects.InstantiateObjectAsync(&objects, path, keep, LoadResPriority::RES_SLOW);
    Advance(0.1);
    ASSERT_TRUE(second && second != sign);
    EXPECT_TRUE(objects.IsObjectManagerCreat(*second));
    objects.ReleaseObject(second, 0, true);
    objects.ReleaseObject(sign, 0, true);
    EXPECT_EQ(Resources().IncreaseResouceRef(Crc32::GetCrc32(path)), 0) << "the template went with the last of them";
}

TEST_F(ResourceManagerTest, AUsedObjectStandsAgainAsItsTemplateHasIt) {
    GameObject& board = GameObject::Create("Board", &Need("Canvas"));
    GameObject& sign = GameObject::Create("Sign", &board);
    sign.SetSize({30, 20});
    // The memory is taken here, with the sign 30 by 20, at the origin and active. It must be added
    // before the changes that follow, since it restores what it finds now.
    auto& memory = board.Add<OfflineData>();
    sign.SetSize({99, 99});
    sign.SetLocalPosition({5, 5});
    sign.SetActive(false);
    GameObject::Create("Added", &board);
    GameObject* kept = ObjectManager::GetInstance().InstantiateObject("Assets/Res/Prefabs/Sign.prefab");
    kept->SetParent(&board);
    memory.ResetProp();
    Advance(0.05);
    EXPECT_EQ(sign.Size(), (Vec2{30, 20}));
    EXPECT_EQ(sign.LocalPosition(), (Vec2{0, 0}));
    EXPECT_TRUE(sign.ActiveSelf());
    // ResetProp removes the child that was merely created, but leaves the one that came from
    // ObjectManager, which has its own way back to the pool.
    EXPECT_EQ(board.Children(), (std::vector<GameObject*>{&sign, kept}));
}

TEST_F(ResourceManagerTest, TheGameFindsWhatABundleBringsAndWhatShips) {
    // The short path stands for "Assets/Res/Art/ui/logo.png" in the list, without the front part
    // and the ending. The size 30 by 20 comes from the SVG in the bundle.
    EXPECT_EQ(ResourcesUtils::Load<SpritePtr>("Art/ui/logo")->size, (Vec2{30, 20}));
    EXPECT_EQ(Pictures::Find("ui/logo")->size, (Vec2{30, 20}));
    EXPECT_EQ(ResourcesUtils::Load<ObjectTemplate>("Prefabs/Sign").path, "Sign");
    // UIStart is not in the test's list, so it is found among what ships with the game; a name
    // found in neither place gives an empty path.
    EXPECT_EQ(ResourcesUtils::Load<ObjectTemplate>("Prefabs/UIStart").path, "UIStart");
    EXPECT_EQ(ResourcesUtils::Load<ObjectTemplate>("Prefabs/Nothing").path, "");
    EXPECT_NE(ResourcesUtils::Load<std::string>("JsonData/ExcelToJson/CatsInfo"), "");
    EXPECT_GT(ResourcesUtils::LoadAll("Art/ui").size(), 10u);
}
