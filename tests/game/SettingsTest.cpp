// The settings by a player's taps: what they keep, what they ask twice, what reaches the support.
#include <filesystem>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "data/FmodSoundManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

// Every test starts logged in with the settings open. The two paths are the beginning of what lies
// on that page and the confirming button of the common message box.
class SettingsTest : public ServerGame {
protected:
    const std::string board = "AchievementMenu/SettingContent/Content/", yes = "CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone";
    void SetUp() override {
        ServerGame::SetUp();
        Login();
        OpenSettings();
    }
    // Also called by a test after a restart. When the panel can't be opened during SetUp, the
    // fatal failure keeps the test body from running at all.
    void OpenSettings() {
        ASSERT_TRUE(SceneManager::GetInstance().PushUIPanel("Achievement/AchievementMenu", {true}));
        Advance(1);
    }
    // The pause lets a tap take effect before the next step looks for its result. Where a test
    // must act or look sooner, it uses Tap itself.
    void Press(const std::string& button) {
        Tap(button);
        Advance(0.6);
    }
    void Type(const std::string& field, const std::string& text) { Need(field).Need<InputField>().SetText(text); }
    std::string Says(const std::string& label) { return Need(label).Need<Text>().GetText(); }
    // Gives an empty object while no file exists, so that the result can be parsed either way.
    std::string Codes() { return Files::Read(Files::Persistent() + "phones.json").value_or("{}"); }
};

TEST_F(SettingsTest, ThePhoneIsBoundThroughTheScreenAndLeadsToTheSameHotel) {
    // The player's id is copied here because playerID is read again after the second login, and
    // the two are compared at the end.
    const std::string phone = "13800138000", menu = "BindPhoneMenu/Content/", send = menu + "Captcha/SendCaptcha", player = KbeConfigConst::playerID;
    EXPECT_EQ(Says(board + "Info/Right/Word_2"), "未绑定");
    // An empty code means: have one sent and read it from the file, where it is kept under the
    // phone number. Any other code is typed as it is, without sending.
    const auto bind = [&](const std::string& code) {
        Press(board + "Info/Bind");
        Press(yes);
        Type(menu + "Phone/Input", phone);
        if (code.empty()) Press(send);
        Type(menu + "Captcha/Input", code.empty() ? Json::parse(Codes())[phone].str() : code);
        Press(menu + "Regist");
        Advance(1);
    };
    // Tried before any code was sent for this number, so it can't be the right one by chance.
    bind("123456");
    EXPECT_EQ(LineTip(), "绑定手机号失败: 短信验证出现问题");
    bind("");
    // The first three and the last four of the eleven digits stay: 13800138000 becomes 138, four
    // stars, 8000.
    EXPECT_EQ(Says(board + "Info/Right/Word_2"), "138****8000");
    EXPECT_FALSE(Shown(board + "Info/Bind"));
    const int tickets = Data<ItemPlayerData>().GetItemAmount("1_1");
    Press(board + "Info/BindRwd");
    Advance(1);
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("1_1"), tickets + 10);
    // The button goes once the ten tickets are given, so the reward can't be taken again from
    // here.
    EXPECT_FALSE(Shown(board + "Info/BindRwd"));

    RelaunchAtServer();                           // a device that has not heard of it
    Login("tuan");
    EXPECT_EQ(KbeConfigConst::playerID, player) << "no new hotel";
}

TEST_F(SettingsTest, ACodeIsAskedForOnceAMinute) {
    Press(board + "Info/Bind");
    Press(yes);
    const std::string send = "BindPhoneMenu/Content/Captcha/SendCaptcha";
    // Nothing at all, eleven digits that begin with 12, and only ten digits. None of them may
    // start the minute of waiting, for the good number after them is sent with the same button.
    const struct { const char *phone, *tip; } cases[] = {{"", "请输入手机号"}, {"12800138000", "手机号格式错误"}, {"1380013800", "手机号格式错误"}};
    for (const auto& one : cases) {
        Type("BindPhoneMenu/Content/Phone/Input", one.phone);
        Press(send);
        EXPECT_EQ(LineTip(), one.tip) << one.phone;
    }
    Type("BindPhoneMenu/Content/Phone/Input", "13800138000");
    Press(send);
    EXPECT_FALSE(Shown(send));
    Press("BindPhoneMenu/Content/Close");
    // 61 steps of one second, one more than the minute, so the check doesn't stand on the very
    // edge.
    for (int i = 0; i < 61; ++i) Advance(1);      // the time passes while it is closed
    Press(board + "Info/Bind");
    Press(yes);
    EXPECT_TRUE(Shown(send));
}

TEST_F(SettingsTest, SilenceHoldsAfterARestart) {
    Need(board + "Volume/Slider").Need<Slider>().Set(0);
    EXPECT_EQ(FmodSoundManager::BgmVolume, 0);
    Advance(2);
    // The volume is a static value and would outlive the restart within this process. Set to 1, it
    // can be 0 again only if the stored setting was read.
    FmodSoundManager::BgmVolume = 1;
    RelaunchAtServer();
    Login();
    OpenSettings();
    EXPECT_EQ(FmodSoundManager::BgmVolume, 0);
    EXPECT_EQ(Need(board + "Volume/Slider").Need<Slider>().Value(), 0);
    // Silence belongs to the music alone; the slider for the effects keeps a value of its own.
    EXPECT_GT(Need(board + "SoundEffect/Slider").Need<Slider>().Value(), 0);
}

// The message box asks first, the warning second. Cancelling at the warning must leave the account
// at the server, and only confirming both removes it.
TEST_F(SettingsTest, DeletionAsksTwice) {
    const std::string player = KbeConfigConst::playerID, second = "CommonWarningTip/Content/ButtonList/";
    Press(board + "Btn_Logout");
    Press(yes);
    Press(second + "CancleBtn");
    EXPECT_NE(server->Account(player), nullptr);
    Press(board + "Btn_Logout");
    Press(yes);
    Press(second + "DoneBtn");
    Advance(2);
    EXPECT_EQ(server->Account(player), nullptr);
}

TEST_F(SettingsTest, ASecondTapOnOnePlaceNeverDeletesAnAccount) {
    const std::string player = KbeConfigConst::playerID;
    for (const double gap : {0.2, 0.5, 1.0, 3.0}) {
        Press(board + "Btn_Logout");
        // Taken once, while the first question is up. The second tap goes to the same point even
        // though the warning may have come there instead.
        const Vec2 place = Screen::FromWorld(Need(yes).WorldPosition());
        for (int tap = 0; tap < 2; ++tap) {
            for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, place);
            Advance(gap);
        }
        Advance(2);
        // Ends the test at once, since the longer gaps have nothing to show when the account is
        // gone.
        ASSERT_NE(server->Account(player), nullptr) << gap;
        // The warning may or may not still be open after the second tap, and both are allowed. It
        // is closed so that the next gap starts from the settings.
        if (Shown("CommonWarningTip")) Press("CommonWarningTip/Content/ButtonList/CancleBtn");
    }
}

TEST_F(SettingsTest, AReportThatFailedArrivesWithAllThatWasWritten) {
    const std::string menu = "CommonSelectReportMenu/Content/", view = "UploadReportView/";
    Press(board + "BtnList/Btn_1");
    Press(menu + "SelectToggleList/QuestionType_3");
    Type(menu + "InputField", "第一行\n第二行");
    // The connection is cut before the report is sent and restored only when the button for
    // another try has appeared, so the first try is sure to fail.
    world->web.down = true;
    Tap(menu + "ReportBtn");
    // Waits at most 20 seconds in steps of a tenth and goes on as soon as the button is there; the
    // later wait has half that time.
    for (int i = 0; i < 200 && !Shown(view + "View/UpBtn"); ++i) Advance(0.1);
    world->web.down = false;
    Press(view + "View/UpBtn");
    for (int i = 0; i < 100 && !Shown(view + "View/DoneBtn"); ++i) Advance(0.1);
    Press(view + "View/DoneBtn");
    EXPECT_FALSE(Shown("CommonSelectReportMenu"));
    std::string sent;
    for (const auto& file : std::filesystem::directory_iterator(Files::Persistent() + "uploads")) sent = Files::Read(file.path()).value_or("");
    EXPECT_TRUE(sent.starts_with("questionType:道具、奖励没到账\nquestion:第一行")) << sent;
}

TEST_F(SettingsTest, CodesAreRedeemedOnceAndInTheirTime) {
    ASSERT_TRUE(Steps::Run("open RedeemMenu"));
    const int before = Data<ItemPlayerData>().GetItemAmount("8_1");
    // The order counts. The code with a blank behind it is redeemed first, and the same code
    // without it is then already used, so both are one code. An empty tip marks the case that
    // succeeds.
    const struct { const char *code, *tip; } cases[] = {{"", "兑换码不存在。"}, {"胡说", "兑换码不存在。"}, {"开业大吉", "不在兑换期内。"}, {"小橘请客 ", ""}, {"小橘请客", "已兑换。"}};
    for (const auto& one : cases) {
        Type("RedeemMenu/Content/InputField", one.code);
        Press("RedeemMenu/Content/Confirm");
        EXPECT_EQ(LineTip(), one.tip) << one.code;
        if (*one.tip) continue;
        EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("8_1"), before + 10);
        // The reward window is tapped away, in at most 20 tries, because it would otherwise lie
        // over the field for the next code.
        for (int i = 0; i < 20 && Shown("CommonShowRwdMenu"); ++i) {
            Advance(1);
            Tap("CommonShowRwdMenu 0 -250");
        }
    }
}
