// What the support gets when a player sends a report, and what it never gets.
#include <filesystem>
#include <set>
#include <thread>

#include "core/SceneManager.h"
#include "diag/StatusMonitor.h"
#include "engine/Controls.h"
#include "engine/DesktopInput.h"
#include "engine/Files.h"
#include "lib/Zip.h"
#include "support/ServerGame.h"
#include "ui/popups/BugView.h"

// Plays against the test's server, logged in, with helpers that wait for a report and find it
// among the files that arrived.
class ReportTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    bool Until(const std::function<bool()>& done) {     // the packing takes real time
        for (int i = 0; i < 1000 && !done(); ++i) {
            Advance(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return done();
    }
    // Waits until the page offers either button. Only the done button means success; the other one
    // offers a new try, and if neither comes the answer is also no.
    bool Sent(BugView& page) {
        return Until([&page] { return page.Need("View/DoneBtn").ActiveSelf() || page.Need("View/UpBtn").ActiveSelf(); }) && page.Need("View/DoneBtn").ActiveSelf();
    }
    std::vector<std::string> Reports() {
        std::vector<std::string> names;
        // The folder exists only once a report has arrived, and iterating a missing one would
        // throw.
        if (std::filesystem::exists(Files::Persistent() + "reports"))
            for (const auto& file : std::filesystem::directory_iterator(Files::Persistent() + "reports")) names.push_back(file.path().filename());
        return names;
    }
};

TEST_F(ReportTest, ArrivesWholeAndTellsNoSecret) {
    const std::string phone = "13800138000", menu = "BindPhoneMenu/Content/";
    // Binds a phone first, so that number and code have passed through the game before the report
    // is made.
    SceneManager::GetInstance().PushUIPanel("Achievement/AchievementMenu", {true});
    Advance(1);
    for (const char* button : {"AchievementMenu/SettingContent/Content/Info/Bind", "CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone"}) {
        Tap(button);
        Advance(0.6);
    }
    Need(menu + "Phone/Input").Need<InputField>().SetText(phone);
    Tap(menu + "Captcha/SendCaptcha");
    Advance(1);
    // The code is read from what the test server stored; the player would get it by message.
    const std::string code = Json::parse(Files::Read(Files::Persistent() + "phones.json").value_or("{}"))[phone].str();
    ASSERT_EQ(code.size(), 6u);
    Need(menu + "Captcha/Input").Need<InputField>().SetText(code);
    Tap(menu + "Regist");
    Advance(2);
    // Remembers the names already found, so that each call of report picks out the file that is
    // new.
    std::set<std::string> seen;
    const auto report = [&] {
        Log::Warning("HotelMenu: something to find");
        BugView& page = PopUp<BugView>();
        page.QuickUp(nullptr, "2");
        EXPECT_TRUE(Sent(page));
        std::string name;
        for (const std::string& file : Reports())
            if (seen.insert(file).second) name = file;
        EXPECT_TRUE(name.starts_with("3_2_" + KbeConfigConst::playerID + "_CV")) << name;
        const std::string archive = Files::Read(Files::Persistent() + "reports/" + name).value_or("");
        const Zip others(archive);
        EXPECT_EQ(others.Names().size(), 5u);
        std::string all;
        // An entry that cannot be read adds the word "damaged" instead of ending the test here.
        for (const std::string& entry : others.Names()) all += others.Read(entry).value_or("damaged");
        std::erase(all, '\0');                          // texts are wide there
        // The harmless line has to be found. This shows that the search works on these texts,
        // without which finding no secret would prove nothing.
        EXPECT_NE(all.find("something to find"), std::string::npos);
        for (const std::string& secret : {phone, code, KbeConfigConst::Password()}) EXPECT_EQ(all.find(secret), std::string::npos) << secret;
        return StatusReport::Unpack(archive);
    };
    const StatusReport first = report();
    EXPECT_EQ(first.basicInfo.deviceGuid.size(), 32u);
    // As gives the buffer only if the type matches what was stored; the frame data has to stay
    // second in the list.
    const auto frames = first.statusData.at(1).second.As<RingBuffer<FrameStatus>>();
    ASSERT_TRUE(frames);
    EXPECT_GE(frames->Count(), 5);
    // After a restart the phone number is the login name, so it reaches the game by another way
    // and the second report is searched again.
    RelaunchAtServer();
    Login(phone);                                       // it is the account's name now
    report();
}

TEST_F(ReportTest, CanBeTriedAgainAndIsNeverHalf) {
    world->web.down = true;
    // Lets enough frame data gather for the count of at least 5 checked below.
    Advance(6);
    BugView& page = PopUp<BugView>();
    page.QuickUp(nullptr, "");
    EXPECT_FALSE(Sent(page));
    world->web.down = false;
    // The same page sends again, now that the server answers.
    Tap("BugView/View/UpBtn");
    EXPECT_TRUE(Sent(page));
    const std::string archive = *Files::Read(Files::Persistent() + "reports/" + Reports().at(0));
    EXPECT_GE(StatusReport::Unpack(archive).statusData.at(1).second.As<RingBuffer<FrameStatus>>()->Count(), 5) << "what the first one took along";
    // Damages every seventh byte in turn, and also cuts the archive off at that place, starting
    // with an empty one. Reading may succeed or throw a std::exception; a crash or anything else
    // thrown fails the test.
    for (std::size_t i = 0; i < archive.size(); i += 7) {
        std::string damaged = archive;
        damaged[i] = static_cast<char>(damaged[i] ^ 0x55);
        for (const std::string& bytes : {damaged, archive.substr(0, i)})
            try {
                StatusReport::Unpack(bytes);
            } catch (const std::exception&) {
            }
    }
}

TEST_F(ReportTest, AButtonForItSendsOneWithoutAWord) {
    OpenPage("<Button name='Silent' anchor='center' size='200 60' plain='yes'><With component='LogReporter'/></Button>");
    Tap("Silent");
    // The second tap falls while the first report is on its way and must not start another. The
    // extra second below gives a wrong one time to arrive.
    Tap("Silent");
    EXPECT_TRUE(Until([this] { return !Reports().empty(); }));
    Advance(1);
    EXPECT_EQ(Reports().size(), 1u);
}

TEST_F(ReportTest, AnArchiveIsLookedAtWhileTheLogGoesOn) {
    StatusMonitor& monitor = *StatusMonitor::Get();
    Advance(3);
    const auto frames = [&monitor] { return static_cast<const FrameStatusProvider&>(*monitor.Providers().at(1)).GetStatusBuffer().Count(); };
    const int saved = frames();
    const std::string file = monitor.GenerateAndSaveReportAsync();
    ASSERT_TRUE(Until([&file] { return Files::Exists(file); }));
    Advance(3);
    // The live log goes on after saving, so it now holds more than the archive does.
    EXPECT_GT(frames(), saved);
    // Replaces the live data by the saved data and stops recording: the count falls back to saved
    // and stays there for 3 seconds.
    monitor.LoadStatusReportArchive(file);
    Advance(3);
    EXPECT_EQ(frames(), saved);
    // Recording begins anew without the loaded data, hence only the few entries of the last 1.2
    // seconds.
    monitor.StartRecording();
    Advance(1.2);
    EXPECT_GE(frames(), 2);
    EXPECT_LE(frames(), 4);
}

TEST(LogData, CountsWhatComesAgainAndForgetsTheOldest) {
    LogData data;
    // Room for two records. A repeated "A" only raises a count, but B, C, the late A and "worse"
    // each need a new record, five in all, so three have been pushed out by the end.
    data.logs = RingBuffer<RecordedLog>(2);
    int time = 0;
    for (const char* trace : {"A", "A", "B", "C", "A"}) data.Add(Log::Level::Warning, std::string("from ") + trace, trace, ++time);
    data.Add(Log::Level::Error, "worse", "A", ++time);
    const auto seen = [&data](int line) { return data.InstanceView(line).message + ": " + data.InstanceView(line).log.initialMessage; };
    EXPECT_EQ(seen(0), "from A: (lost)");
    EXPECT_EQ(seen(4), "from A: from A");
    EXPECT_EQ(seen(5), "worse: worse");
    // The oldest record left is that second one for A. Its count began again at 1, and "worse"
    // does not raise it in spite of the same trace.
    EXPECT_EQ(data.CollapsedView(0).log.GetOccurence(), 1);
    EXPECT_EQ(data.logRingBufferOffset, 3);
}

TEST_F(ReportTest, TheFormSendsWhatThePlayerWrites) {
    OpenPage("<StatusReportSender anchor='center' size='1024 576'><With component='NonDrawGraphic'/></StatusReportSender>");
    Advance(0.1);
    const std::string bug = "page -345 -42", audio = "page 249 -42", message = "page 33 84", submit = "page 200 -168", below = "page 0 -11";  // there: cancel, and then ok
    // Submitting only asks first: one tap at the place below cancels, the next confirms that and
    // leads back to the form.
    Tap(submit);
    Tap(below);
    Tap(below);                                         // the form is back
    // The message comes last because the typed text goes to the field that was tapped last.
    for (const std::string& part : {bug, audio, message}) Tap(part);
    desktopInput.Raise({.text = "猫不见了"});
    Advance(0.1);
    Tap(submit);
    EXPECT_TRUE(Until([this] {                          // a cancelled one may have arrived all the same
        // Looks through all the reports, as the folder gives them in no fixed order, and wants the
        // text and the flag in the same one.
        return std::ranges::any_of(Reports(), [](const std::string& name) {
            const auto info = StatusReport::Unpack(Files::Read(Files::Persistent() + "reports/" + name).value()).basicInfo;
            return info.userMessage == "猫不见了" && info.flag == 129;
        });
    }));
}
