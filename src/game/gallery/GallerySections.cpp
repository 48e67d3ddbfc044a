// What the gallery shows. Each section lists itself from where the game has its things.
#include <algorithm>

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResType.h"
#include "engine/Canvas.h"
#include "engine/Effects.h"
#include "engine/Files.h"
#include "engine/Layout.h"
#include "engine/Template.h"
#include "game/building/HotelLevelLoader.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonCatLevelUpMenu.h"
#include "game/cats/CommonCatTagMenu.h"
#include "game/collect/chest/CommonOpenChest.h"
#include "game/gallery/GalleryMenu.h"
#include "game/hotel/CommonBoard.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonAniMenu.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/CommonMoneyAnitip.h"
#include "game/items/CommonRwdTip.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/menus/CurrencyInfoBar.h"
#include "game/messages/HorBarUtil.h"
#include "game/messages/MessageManager.h"
#include "game/pictures/FigureLooks.h"
#include "game/sharing/ShareUtils.h"
#include "game/tasks/CommonLoveTip.h"
#include "game/tasks/TasksMenu.h"
#include "ui/animation/AnimationPresets.h"
#include "ui/animation/CommonAwdAnim.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIBranchBox.h"
#include "ui/popups/BugView.h"
#include "ui/popups/CommonErrorMenu.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonShutdownTip.h"
#include "ui/popups/CommonThreeSelectMenu.h"
#include "ui/popups/UINewsBox.h"

namespace {
using Items = std::vector<GalleryItem>;
using Groups = std::vector<GalleryGroup>;

// Cuts at the last dot. Without a dot rfind gives npos, and substr then returns the name whole.
std::string WithoutEnding(const std::string& file) { return file.substr(0, file.rfind('.')); }

// The fixed name is a contract: presses and the red dot find the node again with stage.Need("It").
GameObject& Add(GameObject& stage, Vec2 size) {
    GameObject& node = GameObject::Create("It", &stage);
    node.SetSize(size);
    return node;
}
Image& AddPicture(GameObject& stage, const SpritePtr& sprite) {
    // Shrinks to fit but does not enlarge: on a stage of 100 x 100 a sprite of 200 x 50 gets the
    // factor 0.5 and becomes 100 x 25, while one of 40 x 40 keeps its size. Without a sprite the
    // image takes the whole stage.
    const Vec2 room = stage.Size(), own = sprite ? sprite->size : room;
    Image& image = Add(stage, own * std::min({1.0f, room.x / own.x, room.y / own.y})).Add<Image>();
    // The picture lies on a cell that is itself a button, so it must not catch the pointer.
    image.raycast = false;
    image.SetSprite(sprite);
    return image;
}
// The fixed size replaces the fitted one, so each sample that animates or labels the head starts
// from the same 64 x 64.
void ShowCatHead(GameObject& stage) { AddPicture(stage, Pictures::Find("ui/cat_head")).Object().SetSize({64, 64}); }

// --- controls: the pages below content/ui/Gallery ---
Groups Widgets() {
    Groups groups;
    // These groups have no items function but a page, so ShowGroup leaves items_ empty and
    // ShowPage puts the template itself in the cells' place.
    for (const std::string& file : Files::ListContent("ui/Gallery")) groups.push_back({WithoutEnding(file), nullptr, "Gallery/" + WithoutEnding(file)});
    return groups;
}

// A small picture of a template: what it shows, and nothing that would act.
void ShowSmall(GameObject& stage, const std::string& path) {
    const GameObject* original = Templates::Load(path);
    if (!original) return;
    // Anchors that differ mean the template stretches with its parent. Its SizeDelta is then a
    // difference from the parent and not a size, so the design size stands in for it.
    const bool whole = original->AnchorMin() != original->AnchorMax();
    const Vec2 room = stage.Size(), size = whole ? Vec2{Design::Width, Design::Height} : original->SizeDelta();
    // The copy gets a parent of full size and only that parent is scaled, so stretched parts lay
    // themselves out as on a real screen before they shrink. A size of 400 x 200 on a stage of 100
    // x 100 gets the factor 0.25.
    GameObject& screen = Add(stage, size);
    screen.SetLocalScale(std::min({1.0f, room.x / size.x, room.y / size.y}));
    // The filter names the kinds of component that are cloned: those that draw, clip, fade or lay
    // out. A menu's own class or a button is left out, so the small picture runs none of their
    // code. A new kind of component that matters for the look must be added here.
    GameObject& copy = GameObject::Clone(*original, &screen, [](const Component& one) {
        return dynamic_cast<const Graphic*>(&one) || dynamic_cast<const Clip*>(&one) || dynamic_cast<const CanvasGroup*>(&one) || dynamic_cast<const Layout*>(&one);
    });
    // Moves a template of fixed size so that its middle, not its pivot, lies at the centre: with
    // pivot (0, 0) and size 200 x 100 the shift is (-100, -50), with pivot (0.5, 0.5) it is zero.
    if (!whole) copy.SetLocalPosition((copy.Pivot() - Vec2{0.5f, 0.5f}) * size);
    copy.SetActive(true);
}

std::function<void(GameObject&)> Small(const std::string& path) {
    // The path is kept by value and the template is loaded when the cell is shown, so building a
    // long list loads none of them.
    return [path](GameObject& stage) { ShowSmall(stage, path); };
}

// --- menus open as in the game; other templates are looked at ---
Groups Screens() {
    // A vector and not a map, so the groups keep the order in which the files are listed.
    std::vector<std::pair<std::string, Items>> folders;
    for (const std::string& file : Files::ListContent("ui")) {
        // The folder is the part before the first slash. With no slash, find gives npos, min turns
        // it into the full length, and folder equals path, which the next line uses to skip files
        // at the top.
        const std::string path = WithoutEnding(file), folder = path.substr(0, std::min(path.find('/'), path.size()));
        if (folder == path || folder == "Gallery" || path == "UI/gallery") continue;  // whole scenes begin to play; the pages are the widgets
        // Compares with the last folder only, so it counts on files of one folder being listed
        // together; otherwise the same folder would appear as several groups.
        if (folders.empty() || folders.back().first != folder) folders.emplace_back(folder, Items());
        // Deeper folders stay in the name: Common/CommonShowReward/CommonShowRwdMenu goes into the
        // group Common as CommonShowReward/CommonShowRwdMenu.
        const std::string name = path.substr(folder.size() + 1);
        folders.back().second.push_back({name, Small(path), [=](GalleryMenu& gallery, GameObject&) {
                                             const GameObject* original = Templates::Load(path);
                                             // A template with a UIBase at its root is pushed as a
                                             // panel, by its name without the folder. The rest
                                             // have no menu to run them and go into the preview by
                                             // full path.
                                             if (original && original->Get<UIBase>()) SceneManager::GetInstance().PushUIPanel(name);
                                             else gallery.Look(path);
                                         }});
    }
    Groups groups;
    // Each group keeps its own copy of the items, since folders ends with this function while the
    // groups live on in the gallery.
    for (const auto& [folder, items] : folders) groups.push_back({folder, [items] { return items; }, ""});
    return groups;
}

// --- what comes up over a screen ---
std::vector<RewardItem> SomeRewards() {
    // The order matters to others: the hint and the cost samples take the first reward, and the
    // item's label takes the second. Add new ones at the end.
    std::vector<RewardItem> rewards;
    for (const char* text : {"1#2_1#1200", "1#5_12#3", "4#1", "4#2#5", "6#18_1", "5#12", "2"}) rewards.emplace_back(text);
    return rewards;
}
Items PopUpItems() {
    // The path only serves the small picture, and call does the opening. The calls are plain
    // function pointers, so these lambdas can capture nothing; what they need from outside comes
    // in as the owner.
    static constexpr struct {
        const char *name, *path;
        void (*call)(const Owner&);
    } popUps[] = {
        {"line tip", "Common/CommonLineTip", [](const Owner&) { SceneManager::ShowCommonLineTip("小鱼干不够啦，去街上逛逛吧~"); }},
        {"line tip, picture", "Common/CommonLineTip", [](const Owner&) { SceneManager::ShowCommonLineTip("获得一只爪印", Pictures::Find("ui/paw")); }},
        {"line tip, no cat", "Common/CommonLineTip", [](const Owner&) { PopUp<CommonLineTip>().DoShow("已经保存好了", true, false); }},
        {"gold comes", "Common/CurrencyInfoBar", [](const Owner&) { PopUp<CurrencyInfoBar>().GetMoney(500); }},
        {"message, one button", "CommonMSGBox", [](const Owner&) { SceneManager::ShowCommonMSGBox("开门啦", "第一位客人已经在门口等着了。"); }},
        {"message, three buttons", "CommonMSGBox",
         [](const Owner& owner) {
             BaseCommonMSGType options(owner);
             // The three callbacks are set but do nothing, so this sample can be pressed through
             // without any effect on the game.
             options.cancleCall = options.reportCall = options.bgCall = [] {};
             std::string story;
             // Twelve times the same sentence, together with the long title, shows how the box
             // copes with more text than usual.
             for (int i = 0; i < 12; ++i) story += "一只又一只猫咪走进旅馆，每一只都有自己的故事。";
             SceneManager::ShowCommonMSGBox("名字特别特别长的猫咪来信了", story, options);
         }},
        {"warning", "Common/CommonWarningTip", [](const Owner& owner) { SceneManager::ShowCommonWarningTip("确定吗？", "卖掉的家具不会再回来哦。", owner, [] {}); }},
        {"rewards", "Common/CommonShowReward/CommonShowRwdMenu", [](const Owner&) { PopUp<CommonShowRewardMenu>().DoShowAni(SomeRewards()); }},
        {"rewards, with a hint", "Common/CommonShowReward/CommonShowRwdMenu",
         [](const Owner&) { PopUp<CommonShowRewardMenu>().DoShowAni({SomeRewards().front()}, {.titleIndex = 1, .subTipIndex = 1, .showLightSpine = false}); }},
        {"use an item", "Common/CommonUseItemMenu", [](const Owner& owner) { PopUp<CommonUseItemMenu>().DoShow("1_7", owner, nullptr); }},
        {"share", "Common/SharePage", [](const Owner&) { PopUp<SharePageMenu>().ReqShare({"Gallery", "猫咪旅馆", "来我的旅馆坐坐吧", ""}); }},
        {"buy many", "Common/CommonBuyItem", [](const Owner& owner) { PopUp<CommonBuyItem>().ShowMultiBuy({"5_12", 5, "2_1", 100}, 20, owner, {}); }},
        {"cost", "UI/CommonCostConfirmMenu", [](const Owner&) { SceneManager::GetInstance().PushUIPanel("CommonCostConfirmMenu", {SomeRewards().front(), std::string("重新装修大堂")}); }},
        {"item", "UI/CommonItemInfoView", [](const Owner&) { SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {std::string("5_12")}); }},
        {"choice of two", "UI/BranchBox",
         [](const Owner& owner) {
             // The cast gives null both for no panel and for a panel of another class, and the box
             // is then left as it is.
             if (auto* box = dynamic_cast<UIBranchBox*>(SceneManager::GetInstance().PushUIPanel("BranchBox")))
                 box->InitBox("升级完成啦！", "是否要进行装修？", owner, {BranchWord::Ok}, {BranchWord::SeeSeeMore});
         }},
        {"a cat's trait", "Common/CommonCatTagMenu",
         [](const Owner&) { PopUp<CommonCatTagMenu>().DoShow("招财", CatCharacterTagType::Buff, "有它在的时候，客人会多留下一些鱼饼干。"); }},
        {"error, trouble", "Common/CommonErrorMenu",
         [](const Owner&) {
             CommonErrorMenu::View view{"网络开小差了", "请检查网络后再试一次。", "重试", [] {}, "10086", GameTimeManager::Now()};
             view.needSupport = true;
             PopUp<CommonErrorMenu>().DoShow(view);
         }},
        {"error, good news", "Common/CommonErrorMenu",
         [](const Owner&) {
             CommonErrorMenu::View view{"有新版本啦", "旅馆重新装修好了。", "去更新", [] {}, "", 0};
             view.mark = view.icon = 1;
             PopUp<CommonErrorMenu>().DoShow(view);
         }},
        {"report page", "Common/BugView", [](const Owner&) { PopUp<BugView>().ShowPage(nullptr); }},
        {"news", "NewsBox", [](const Owner&) { PopUp<UINewsBox>().DoShow("旅馆今晚八点打扫卫生。"); }},
        {"news, yes or no", "NewsBox",
         [](const Owner& owner) { PopUp<UINewsBox>().DoShow("现在就出发吗？", owner, [] {}, [] {}); }},
        {"waiting, 2 s", "Common/WaitingMenu",
         [](const Owner& owner) {
             // The waiting event is registered in the capture itself, so at the press and not when
             // the timer ends. The timer needs that key to take back this one event and no other.
             TimeUtils::GetInstance().AddOnceInterval(owner, [key = SceneManager::GetInstance().RegistWaitingEvent()] { SceneManager::GetInstance().UnRegistWaitingEvent(key); }, 2);
         }},
        {"request, 2 s", "Common/UpLoadingMenu",
         [](const Owner& owner) {
             SceneManager::ShowUpLoading(true);
             TimeUtils::GetInstance().AddOnceInterval(owner, [] { SceneManager::GetInstance().ShowUpLoading(false); }, 2);
         }},
        {"shutdown, 5 min", "Common/CommonShutdownTip", [](const Owner&) { PopUp<CommonShutdownTip>().DoShow(GameTimeManager::Now() + 300); }},
        {"shutdown, none", "Common/CommonShutdownTip", [](const Owner&) { PopUp<CommonShutdownTip>().DoHide(); }},
    };
    Items items;
    // These clocks go on when the gallery closes: what they took away must come back.
    for (const auto& [name, path, call] : popUps)
        items.push_back({name, Small(path), [call = call](GalleryMenu&, GameObject&) { call(&SceneManager::GetInstance()); }});
    return items;
}

// --- and what celebrates ---
// Needs a player with gold: the coins fly, and what was bought is shown.
void BuyForCoins(GalleryMenu& gallery, GameObject&) {
    // One constant for the price shown and the price taken, so the two cannot drift apart.
    constexpr int price = 100;
    // From here each step starts in the callback of the one before: the player confirms, the gold
    // is used, the coins fly, the item is added, the reward is shown. Taking a step out of its
    // callback would start it before the earlier one has reported back.
    PopUp<CommonBuyItem>().ShowView({"1_1", 1, Const::GoldId, price}, &gallery, {[&gallery](int) {
        auto& bag = Data<ItemPlayerData>();
        bag.UseItem(Const::GoldId, price, ItemUsage::Shopping, &gallery, [&gallery, &bag](const Json&) {
            // The flight needs two nodes for its start and end, and the gallery lends its own page
            // and group buttons.
            PopUp<CommonAniMenu>().DoFlyItemAni(gallery.Need("Foot/Before"), gallery.Need("Head/After"), Const::GoldId, 8, &gallery, [&gallery, &bag] {
                bag.AddItem("1_1", 1, ItemUsage::Shopping, &gallery, [](const Json&) {
                    PopUp<CommonShowRewardMenu>().DoShowAni({RewardItem(RewardType::Item, "1_1", 1)});
                });
            });
        });
    }});
}
// For templates whose class has an InitData without arguments. Look only instantiates the
// template, so InitData is called here, before the caller fills in any content. Samples whose
// InitData takes arguments use Look and call it themselves.
template <class T>
T& Raise(GalleryMenu& gallery, const char* path) {
    T& shown = gallery.Look(path).Need<T>();
    shown.InitData();
    return shown;
}
Items ShowItems() {
    // The board is made once per list and shared with the press below, so a second press meets the
    // same board and can see that it is still active. Made inside the press, it would be new each
    // time and the check would find nothing.
    const auto board = std::make_shared<CommonBoard>();
    return {
        {"buy", Small("Common/CommonBuyItem"), BuyForCoins},
        {"rewards", Small("Common/CommonRwdTip"), [](GalleryMenu& gallery, GameObject&) {
             auto& tip = Raise<CommonRwdTip>(gallery, "Common/CommonRwdTip");
             tip.ReSetContent({RewardItem("1#2_1#500"), RewardItem("1#5_12#3"), RewardItem("4#2#0")}, {});
             tip.PlayInAnime();
         }},
        {"reveal", Small("Common/CommonAwdAnim"), [](GalleryMenu& gallery, GameObject&) {
             auto& reveal = gallery.Look("Common/CommonAwdAnim").Need<CommonAwdAnim>();
             // The prize goes into Content before ShowPage starts the reveal, and it is fitted to
             // the size of that node.
             AddPicture(reveal.Need("Content"), Pictures::Find("Cat_Face/4"));
             reveal.ShowPage(&reveal, nullptr);
         }},
        {"chest, item", Small("Common/CommonOpenChest"), [](GalleryMenu& gallery, GameObject&) {
             auto& chest = Raise<CommonOpenChest>(gallery, "Common/CommonOpenChest");
             chest.DoSuccessEffect("4_6", true, "是一份新鲜的食材！", nullptr, &chest, nullptr, nullptr);
         }},
        {"chest, cat", Small("Common/CommonOpenChest"), [](GalleryMenu& gallery, GameObject&) {
             auto& chest = Raise<CommonOpenChest>(gallery, "Common/CommonOpenChest");
             chest.DoSuccessEffect("5", false, "它说下一班车还有四分钟。", nullptr, &chest, nullptr, nullptr);
         }},
        {"gain of money", Small("Common/CommonMoneyAnitip"), [](GalleryMenu& gallery, GameObject&) {
             auto& tip = Raise<CommonMoneyAnitip>(gallery, "Common/CommonMoneyAnitip");
             tip.SetRewardInfo("1_250", {-200, -150}, false);
             tip.DoAni(&tip, nullptr);
         }},
        {"flying items", [](GameObject& stage) { AddPicture(stage, Pictures::Find("Item_AdvBonus/1_1")); }, [](GalleryMenu& gallery, GameObject&) {
             PopUp<CommonAniMenu>().DoFlyItemAni(gallery.Need("Foot/Before"), gallery.Need("Head/After"), "1_1", 8, &gallery, nullptr);
         }},
        {"items into the bag", Small("Common/CommonItemAniTip"), [](GalleryMenu& gallery, GameObject&) {
             Raise<CommonItemAniTip>(gallery, "Common/CommonItemAniTip").SetRewardInfoAndDoAnim(SomeRewards(), {-200, -100});
         }},
        {"item's label", ShowCatHead, [](GalleryMenu&, GameObject& stage) {
             // The label gets the stage of the pressed cell along with the reward, which is why
             // this press uses its second argument.
             SceneManager::GetInstance().PushUIPanel("CommonItemInfoMini", {SomeRewards()[1], &stage});
         }},
        {"choice of three", Small("Common/CommonThreeSelectMenu"), [](GalleryMenu& gallery, GameObject&) {
             auto& menu = gallery.Look("Common/CommonThreeSelectMenu").Need<CommonThreeSelectMenu>();
             menu.InitData(&menu, {[] {}, [] {}, [] {}});
             menu.ShowView("还没有保存", "这间房间的新布置还没有保存，要保存吗？");
         }},
        {"closer cat", Small("Common/CommonEventBoard/CommonLoveTip"), [](GalleryMenu& gallery, GameObject&) {
             auto& tip = gallery.Look("Common/CommonEventBoard/CommonLoveTip").Need<CommonLoveTip>();
             // This InitData wants a TasksMenu, which the gallery does not have, so one is put on
             // the preview's screen. ClosePreview destroys the children of that node and not its
             // components, so a later press finds the same one again.
             tip.InitData(gallery.Need("Preview/Screen").GetOrAdd<TasksMenu>());
             tip.SetCatInfo(7, 70);
             tip.DoShowAni();
         }},
        {"cat's new level", Small("Common/CommonCatLevelUp/CommonCatLevelUp"), [](GalleryMenu&, GameObject&) {
             PopUp<CommonCatLevelUpMenu>().DoShow(5, 2, 4);
         }},
        {"board", Small("Common/CommonEventBoard/CommonEventRwd"), [board](GalleryMenu& gallery, GameObject&) {
             // One board at a time: while it is active, another press does nothing.
             if (board->IsAlreadyActived()) return;
             MyJsonUtils::ItemCounts found;
             // Three of each item, so the board has several kinds to list and a count above one.
             for (const char* item : {"4_1", "5_2", "15_1"}) found.Set(item, 3);
             // The rent is dated 7200 seconds back, which is two hours, so the board has a span of
             // time to show.
             board->InitBoard(gallery.Object(), {std::make_shared<CommonBoard_Rent>(GameTimeManager::Now() - 7200, 320, &gallery, nullptr),
                                                 std::make_shared<CommonBoard_AutoAdvAwd>(found, &gallery, nullptr)});
         }},
    };
}

// --- the bar that announces, in its three layouts, and a red dot that comes and goes ---
Items MessageItems() {
    // Takes the content of the bar and returns a press that holds a copy of it.
    const auto announce = [](HorMsgCommonRef said) {
        return [said](GalleryMenu&, GameObject&) {
            // A new message for each press, because InitHorBar takes ownership of it; one made
            // outside would be gone after the first.
            auto message = std::make_unique<H_4>();
            message->horMsgCommonRef = said;
            HorBarUtil::Open().InitHorBar(std::move(message));
        };
    };
    // Each layout is given its own fields: the hint a text alone, the stars two numbers (2 and 4)
    // with no text, the count a text with 12 and 30.
    return {{"bar, hint", ShowCatHead, announce({HorBarMode::HintMode, "大成功！“收集花园里的蝴蝶标本30”成就达成！"})},
            {"bar, stars", ShowCatHead, announce({HorBarMode::StarMode, "", 2, 4})},
            {"bar, count", ShowCatHead, announce({HorBarMode::TextMode, "收集花园里的蝴蝶标本", 12, 30})},
            {"red dot",
             [](GameObject& stage) {
                 // The picture must come first, since the dot is hung below the node that it
                 // creates.
                 ShowCatHead(stage);
                 Templates::Instantiate("Common/FameRD", &stage.Need("It"));
             },
             [](GalleryMenu&, GameObject&) {
                 MessageManager& messages = MessageManager::GetInstance();
                 // The key itself is the state: present means remove it, absent means add it. It
                 // lives in the message manager and not in the cell, so closing the gallery does
                 // not clear it here.
                 if (messages.CheckRedDotMessageKey(RD_7())) messages.RemoveRedDotMessageKey(RD_7());
                 else messages.AddRedDotMessageKey(RD_7(), 0);
             }}};
}
// Only the functions are named here. ShowGroup calls one when its group is opened, so the lists
// are built anew each time.
Groups PopUps() { return {{"pop-ups", PopUpItems, ""}, {"shows", ShowItems, ""}, {"messages", MessageItems, ""}}; }

// --- animation presets: one press, one play ---
Items PresetItems() {
    Items items{{"ShowPanel, HidePanel", ShowCatHead, [](GalleryMenu&, GameObject& stage) {
                     GameObject& panel = stage.Need("It");
                     // ShowPanel runs as the end callback of HidePanel, so the two do not overlap
                     // and the head is back on its stage for the next press.
                     CommonAnimation::HidePanel(panel, {&panel, [&panel] { CommonAnimation::ShowPanel(panel); }});
                 }}};
    // Each preset plays once when its cell appears and again at every press. The function is
    // copied into both closures, so they do not depend on the preset's entry.
    for (const AnimationPreset& preset : AnimationPresets())
        items.push_back({preset.name,
                         [play = preset.play](GameObject& stage) {
                             ShowCatHead(stage);
                             play(stage.Need("It"), nullptr);
                         },
                         [play = preset.play](GalleryMenu&, GameObject& stage) {
                             // Removal must be immediate here: the new head has the same name, and
                             // Need must not come upon the old one.
                             stage.Need("It").DestroyNow();  // it may be hidden by now
                             ShowCatHead(stage);
                             play(stage.Need("It"), nullptr);
                         }});
    return items;
}
Groups Presets() { return {{"presets", PresetItems, ""}}; }

// --- effects of materials: one picture for each of their switches ---
Material Sample(const PixelEffect& effect, const char* flag) {
    // These values go to the material of every effect, whichever properties it has, so that a
    // switch has something visible to work with once it is on.
    static constexpr std::pair<const char*, float> numbers[] = {
        {"_FillPhase", 0.5f}, {"_OutlineWidth", 3}, {"_OutlineWidth2", 3}, {"_ShadowOffset", 8}, {"_FlashWidth", 0.4f}, {"_FlashY", 0.5f}, {"_Percent", 0.5f},
        {"_Alpha", 0.8f},     {"_lineWidth", 0.08f}, {"_TimeX", 1},        {"_Value", 15},       {"_Value2", 0.05f}};
    // Colors for the properties where the general brown set below would not show the effect well;
    // they are set after it and so replace it.
    static constexpr std::pair<const char*, Color> colors[] = {
        {"_AddColor", {1, 0.9f, 0.5f, 0.3f}},       {"_OutlineColor2", Color::Hex(0x5f9a8a)}, {"_InlineColor", Color::Hex(0xf3c98c)},
        {"_CoverColor", {0.6f, 0.35f, 0.2f, 0.5f}}, {"_ShadowColor", {0.2f, 0.1f, 0, 0.5f}},  {"_FlashColor", {1, 1, 1, 0.8f}}};
    Material material(effect.name);
    // First puts all switches to 0, so that the sample shows one effect alone. The test for a
    // switch comes before the one for a color, so a switch with Color in its name is turned off
    // and not painted. The property called just _Enable keeps the value it has.
    for (const auto& property : effect.properties) {
        const std::string_view name = property.name;
        if (name.starts_with("_Enable") && name != "_Enable") material.Set(name, 0);
        else if (name.find("Color") != std::string_view::npos) material.Set(name, Color::Hex(0x9a5a32));
    }
    for (const auto& [name, value] : numbers) material.Set(name, value);
    for (const auto& [name, value] : colors) material.Set(name, value);
    // This switch is shown together with _EnableFill, which the loop above has put to 0, so that
    // one is turned on again here.
    if (std::string_view(flag) == "_EnableFillAlpha") material.Set("_EnableFill", 1).Set("_FillAreaAlpha", 0.5f);
    // The flag is set last because the loop has cleared it along with the other switches.
    return material.Set("_val", Vec4{6, 2, 0.1f, 0}).Set(flag, 1);
}
Items EffectItems() {
    Items items;
    const auto add = [&](const PixelEffect& effect, const std::string& name, const char* flag) {
        // Holds a reference to the effect and the bare pointer to the property's name, so what
        // Effects() hands out must outlive the items.
        items.push_back({name, [&effect, flag](GameObject& stage) { AddPicture(stage, Pictures::Find("ui/paw")).material = Sample(effect, flag); }});
    };
    for (const PixelEffect& effect : Effects()) {
        // Remembers the length so that the end of the loop can tell whether this effect has added
        // any switch.
        const std::size_t before = items.size();
        for (const auto& property : effect.properties)
            if (std::string_view(property.name).starts_with("_Enable") && std::string_view(property.name) != "_Enable")
                add(effect, std::string(effect.name) + " " + (property.name + std::string_view("_Enable").size()), property.name);
        // An effect without switches still gets one picture, under its own name, or as "plain" if
        // that name is empty.
        if (items.size() == before) add(effect, *effect.name ? effect.name : "plain", "");
    }
    return items;
}
Groups MaterialEffects() { return {{"materials", EffectItems, ""}}; }

// --- pictures, each kind with the keys that the tables give it ---
std::vector<std::string> KeysOf(const std::string& kind) {
    std::vector<std::string> keys;
    const auto add = [&](const std::string& key) {
        // Keeps the first of equal keys and drops empty ones. Several cats may share a resID, and
        // a drawn file may repeat a key from a table; both then give one cell.
        if (!key.empty() && std::find(keys.begin(), keys.end(), key) == keys.end()) keys.push_back(key);
    };
    const auto* items = FindTable<AdvBonusLoader>();
    const auto* cats = FindTable<CatsInfoLoader>();
    // A missing table does not end the search: the condition fails and the later branches are
    // tried, so a kind listed in resTypeNames still gets the keys 1 to 12. The order counts too,
    // since the test for "Cat" matches any kind with that text in its name.
    if (kind == "Item_AdvBonus" && items)
        for (int type = 1; type <= static_cast<int>(ItemType::GardenBg); ++type)
            for (const std::string& id : items->GetAllOfType(static_cast<ItemType>(type))) add(items->GetAdvBResID(id));
    else if (kind == "Part_Furniture" && items)
        for (const std::string& id : items->GetAllOfType(ItemType::Furniture)) add(std::to_string(items->GetItem(id)->id));
    else if (kind == "StoryFace" && items)
        for (const std::string& id : items->GetAllOfType(ItemType::Avatar)) add(items->GetItem<AvatarItem>(id)->GetSpriteName());
    else if (kind.find("Cat") != std::string::npos && cats)
        for (const auto& [id, cat] : cats->GetGetBaseInfoDic()) add(std::to_string(cat.resID));
    else if (std::find(resTypeNames.begin(), resTypeNames.end(), kind) != resTypeNames.end())
        for (int key = 1; key <= 12; ++key) add(std::to_string(key));
    for (const std::string& file : Files::ListContent("art/" + kind)) add(WithoutEnding(file));  // drawn ones that no table names
    return keys;
}
Groups PictureKinds() {
    std::vector<std::string> kinds;
    // The kinds with drawn files come first. Cat_Face/4.png gives Cat_Face, and only the last kind
    // is compared, so files of one kind must be listed together.
    for (const std::string& file : Files::ListContent("art"))
        if (const std::string kind = file.substr(0, file.find('/')); kinds.empty() || kinds.back() != kind) kinds.push_back(kind);
    // Then the kinds known by name alone, with a search through all the kinds so far, because
    // these may come in any order.
    for (const std::string_view kind : resTypeNames)
        if (std::find(kinds.begin(), kinds.end(), kind) == kinds.end()) kinds.emplace_back(kind);
    Groups groups;
    // KeysOf reads tables and folders, so it waits inside the closure until its group is opened;
    // listing the kinds stays cheap.
    for (const std::string& kind : kinds)
        groups.push_back({kind, [kind] {
                              Items items;
                              for (const std::string& key : KeysOf(kind))
                                  items.push_back({key, [name = kind + "/" + key](GameObject& stage) { AddPicture(stage, Pictures::Find(name)); }});
                              return items;
                          }, ""});
    return groups;
}

// --- figures: each kind by its looks, and by all that it does ---
void ShowFigure(GameObject& stage, const std::string& name, const std::string& animation) {
    // The skeleton must be set and built and the animation started before the size is asked for
    // below, because the scale depends on it.
    const FigurePtr skeleton = Figures::Find(name);
    GameObject& node = Add(stage, {100, 100});
    auto& figure = node.Add<SkeletonGraphic>();
    figure.raycast = false;
    figure.skeleton = skeleton;
    figure.Rebuild();
    figure.Play(0, animation, true);
    const Vec2 room = stage.Size(), own = figure.PreferredSize();
    // With the pivot at the middle of its lower edge and the position at the lower edge of the
    // stage, the figure stands on the floor and grows upwards when scaled.
    node.SetPivot({0.5f, 0});
    node.SetLocalPosition({0, -room.y / 2});
    // Unlike a picture, a small figure is enlarged. On a stage of 100 x 100 a figure of 200 x 400
    // gets 0.25 * 0.9 = 0.225 and stands 90 high, which leaves a margin.
    node.SetLocalScale(std::min(room.x / own.x, room.y / own.y) * 0.9f);
}
Groups FigureGroups() {
    Groups groups;
    for (const std::string_view one : FigureKinds()) {
        const std::string kind(one);
        groups.push_back({kind, [kind] {
                              Items items;
                              // Figures have no key list of their own. CatSpine borrows the keys
                              // of the cats' faces, and the other kinds borrow those of Customer.
                              for (const std::string& key : kind == "CatSpine" ? KeysOf("Cat_Face") : KeysOf("Customer"))
                                  items.push_back({key, [name = kind + "/" + key](GameObject& stage) { ShowFigure(stage, name, "Idle"); }});
                              return items;
                          }, ""});
        groups.push_back({kind + ", animations", [kind] {
                              Items items;
                              // The figure with key 1 stands for its whole kind: its animations
                              // make the list and it performs each of them. If it is not found,
                              // the group is empty.
                              const FigurePtr first = Figures::Find(kind + "/1");
                              for (const std::string& animation : first ? Figures::Animations(*first) : std::vector<std::string>())
                                  items.push_back({animation, [=](GameObject& stage) { ShowFigure(stage, kind + "/1", animation); }});
                              return items;
                          }, ""});
    }
    return groups;
}

// --- sounds, by their folder ---
Groups Sounds() {
    std::vector<std::pair<std::string, Items>> folders;
    // The list is flat: an entry that ends in a slash opens a folder, and the sounds after it
    // belong to that folder. It must therefore begin with a folder, because back() on an empty
    // vector is undefined.
    for (const std::string path : FmodSoundPathConst::all) {
        if (path.ends_with('/')) {
            folders.emplace_back(path, Items());
            continue;
        }
        folders.back().second.push_back({path.substr(path.rfind('/') + 1), [](GameObject& stage) { AddPicture(stage, Pictures::Find("ui/icon_bell")); },
                                         [path](GalleryMenu& gallery, GameObject&) { gallery.Play(path); }});
    }
    Groups groups;
    // Drops folders with no sounds of their own, such as one that is followed at once by a folder
    // inside it.
    for (const auto& [folder, items] : folders)
        if (!items.empty()) groups.push_back({folder, [items] { return items; }, ""});
    return groups;
}
}  // namespace

std::span<const GallerySection> GallerySections() {
    // Static, because the span that is returned only points to it. The order is that of the
    // buttons, and the first section is the one shown on entering. The first string names the
    // button's node and marks the chosen section, so it must be unique; the second is the text to
    // read.
    static constexpr GallerySection sections[] = {{"Widgets", "控件", Widgets},       {"PopUps", "弹窗", PopUps},   {"Screens", "界面", Screens},
                                                  {"Presets", "动效", Presets},       {"Effects", "材质", MaterialEffects}, {"Pictures", "图片", PictureKinds},
                                                  {"Figures", "角色", FigureGroups}, {"Sounds", "声音", Sounds}};
    return sections;
}
