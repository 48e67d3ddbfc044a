/*
 * Writes down random results and player moves as records, and on playback hands the recorded
 * results back in place of new ones. Records lie in one track per type, each with its own read
 * position, so their order matters within a type and not between types. A level starts with
 * ReInit, or with DoReplay, which fills the tracks from text. The draws ask PopTopCGRecodingData
 * first, and draw and Add when it gives null. DoSave turns the tracks into one line of the
 * reporting list and rewrites the file, which InitData reads back.
 */
#include "game/collect/board/CGRecodingManager.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "engine/Web.h"
#include "lib/Log.h"
#include "net/KbeConfigConst.h"
#include "sdk/ServiceHost.h"

namespace {
std::string Number(float value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.7g", static_cast<double>(value));
    return text;
}
bool IsYes(const std::string& text) { return text.size() == 4 && (text[0] == 'T' || text[0] == 't'); }
constexpr std::size_t shortestLine = 6;
constexpr const char* betweenLines = "\n\n\n\n\n\n";
std::string OneLine(std::string text) {  // a second line would come back as a level
    std::ranges::replace(text, '\n', ' ');
    std::ranges::replace(text, '\r', ' ');
    return text;
}
}  // namespace

// Type, step and source come first, then a payload whose form depends on the type. A click on
// column 3, row 2 as the first move becomes 7#0#玩家点击格子#0!3!2! with an empty item after the last
// mark.
std::string CGRecord::Text() const {
    std::string text = std::to_string(static_cast<int>(type)) + "#" + std::to_string(step) + "#" + source + "#";
    if (type == CGRecodingTypeEnum::InitRewardPool) {
        Json list = Json::array();
        for (const std::string& entry : texts) list.push(entry);
        return text + Json::object({{"ValList", list}}).dump();
    }
    if (type == CGRecodingTypeEnum::RandomBool) return text + (values.at(0) != 0 ? "True" : "False");
    for (std::size_t i = 0; i < values.size(); ++i) text += (i ? "!" : "") + Number(values[i]);
    for (const std::string& part : texts) text += "!" + part;
    return text;
}

CGRecord CGRecord::Read(const std::string& text) {
    const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
    CGRecord record{static_cast<CGRecodingTypeEnum>(MyJsonUtils::ParseInt(fields[0])), MyJsonUtils::ParseInt(fields.at(1)), fields.at(2), {}, {}};
    if (record.type < CGRecodingTypeEnum::SelectTile || record.type > CGRecodingTypeEnum::RandomBool) throw std::runtime_error("发现未知的纪录类型！type:" + fields[0]);
    std::size_t payload = 0;                 // after the third "#": rewards have some of their own
    // Each round moves payload past one more "#": in 1#0#a#3!2!5 it goes 2, 4, 6, which leaves
    // 3!2!5.
    for (int i = 0; i < 3; ++i) payload = text.find('#', payload) + 1;
    const std::string rest = text.substr(payload);
    if (record.type == CGRecodingTypeEnum::InitRewardPool) {
        record.texts = MyJsonUtils::ReadStringList(Json::parse(rest), "ValList");
        return record;
    }
    if (record.type == CGRecodingTypeEnum::RandomBool) {
        record.values = {IsYes(rest) ? 1.0f : 0.0f};
        return record;
    }
    std::vector<std::string> parts = MyStringUtil::Split(rest, '!');
    // The fourth part of a player's move is the item id, which is text, so it has to leave the
    // list before the rest is parsed as numbers.
    if (record.type == CGRecodingTypeEnum::Player) {
        record.texts = {parts.at(3)};
        parts.resize(3);
    }
    for (const std::string& part : parts) record.values.push_back(MyJsonUtils::ParseFloat(part));
    return record;
}

CGRecodingManager& CGRecodingManager::Instance() {
    static CGRecodingManager instance;
    return instance;
}

// Creates the track on first use. That can move the other tracks in the vector, so a Track
// reference must not be kept across a call with another type.
CGRecodingManager::Track& CGRecodingManager::Of(CGRecodingTypeEnum type) {
    const auto found = std::ranges::find(tracks_, type, &std::pair<CGRecodingTypeEnum, Track>::first);
    return found != tracks_.end() ? found->second : tracks_.emplace_back(type, Track()).second;
}
void CGRecodingManager::Add(CGRecord record) {
    Track& track = Of(record.type);
    record.step = static_cast<int>(track.records.size());
    track.records.push_back(std::move(record));
}
// Null means that the caller has to draw for itself. The pointer leads into the track's vector, so
// it must be used before the next Add of that type or ReInit.
const CGRecord* CGRecodingManager::PopTopCGRecodingData(CGRecodingTypeEnum type) {
    if (!isPlayBacking) return nullptr;
    Track& track = Of(type);
    if (track.next < track.records.size()) return &track.records[track.next++];
    Log::Info("回放结束，找不到后续数据了！");
    // One exhausted track ends the playback for all types, even if others have records left. New
    // draws are then appended behind the loaded ones, and the saved text holds both.
    isPlayBacking = false;
    return nullptr;
}

// A count below 1 returns before a record is taken, so an empty choice uses up nothing. The index
// is the last value with or without tileAt, and it is clamped on playback: a recorded 7 among 5
// choices gives 4.
int CGRecodingManager::DrawIndex(int count, const char* source, CGRecodingTypeEnum type, const std::function<std::pair<int, int>(int)>& tileAt) {
    if (count < 1) return -1;
    if (const CGRecord* then = PopTopCGRecodingData(type))
        return std::clamp(static_cast<int>(then->values.back()), 0, count - 1);
    const int index = Random::Range(0, count);
    if (tileAt) {
        const auto [column, row] = tileAt(index);
        Add({type, 0, source, {static_cast<float>(column), static_cast<float>(row), static_cast<float>(index)}, {}});
    } else {
        Add({type, 0, source, {static_cast<float>(index)}, {}});
    }
    return index;
}
bool CGRecodingManager::DrawChance(int percent, const char* source) {
    if (const CGRecord* then = PopTopCGRecodingData(CGRecodingTypeEnum::RandomBool)) return then->values.at(0) != 0;
    // 0 or less and 100 or more are settled without a random number, yet they are recorded too,
    // since playback takes one record per call. For 30, the numbers 0 to 29 mean yes.
    const bool isTrue = percent >= 100 || (percent > 0 && Random::Range(0, 100) < percent);
    Add({CGRecodingTypeEnum::RandomBool, 0, source, {isTrue ? 1.0f : 0.0f}, {}});
    return isTrue;
}
// The caller has drawn before it gets here, even on playback, and must go on with the returned
// values, not its own.
std::vector<float> CGRecodingManager::Keep(CGRecodingTypeEnum type, std::vector<float> drawn, const char* source) {
    if (const CGRecord* then = PopTopCGRecodingData(type)) return then->values;
    Add({type, 0, source, drawn, {}});
    return drawn;
}
std::vector<std::string> CGRecodingManager::KeepPool(std::vector<std::string> drawn) {
    if (const CGRecord* then = PopTopCGRecodingData(CGRecodingTypeEnum::InitRewardPool)) return then->texts;
    Add({CGRecodingTypeEnum::InitRewardPool, 0, "初始化奖励", {}, drawn});
    return drawn;
}
void CGRecodingManager::AddPlayer(int kind, int column, int row, const std::string& itemID) {
    // On playback the loaded Player track already holds the moves; adding them again would double
    // them in the saved text.
    if (isPlayBacking) return;
    Add({CGRecodingTypeEnum::Player, 0, kind ? "玩家使用道具" : "玩家点击格子", {static_cast<float>(kind), static_cast<float>(column), static_cast<float>(row)}, {itemID}});
}

void CGRecodingManager::ReInit() {
    tracks_.clear();
    isPlayBacking = false;
}
void CGRecodingManager::DoReplay(const std::string& records) {
    ReInit();
    for (const std::string& text : MyStringUtil::Split(records, '^')) {
        try {
            CGRecord record = CGRecord::Read(text);
            // Pushed directly and not through Add, so the step keeps its written number. Playback
            // goes by position: a record that can't be read is left out, and the later ones of its
            // type move up.
            Of(record.type).records.push_back(std::move(record));
        } catch (const std::exception& error) {  // lines are copied by hand
            Log::Warning("CGRecodingManager: " + std::string(error.what()));
        }
    }
    isPlayBacking = true;
}

std::string CGRecodingManager::GetSaveStr() const {
    std::string text;
    for (const auto& [type, track] : tracks_)
        for (const CGRecord& record : track.records) text += (text.empty() ? "" : "^") + record.Text();
    return text;
}
std::string CGRecodingManager::Folder() { return Files::Persistent() + "CollectRecoding/"; }
std::string CGRecodingManager::FileName() const {
    const auto* player = FindData<GamePlayerData>();
    std::string name = "2_" + KbeConfigConst::playerID + "_CV" + GamePlayerData::GetClientVersion() + "_SV" + (player ? player->GetServerVersion() : "") + ".log";
    std::ranges::replace(name, '/', '_');  // what a server calls itself must not lead out of the folder
    return Folder() + name;
}
std::string CGRecodingManager::AllLines() const {
    std::string text;
    for (const std::string& line : reportingDataList) text += line + betweenLines;
    return text + "\n";
}
// With ten lines kept, the oldest goes before the new one is added. The file is rewritten whole
// each time, which also removes the header that an upload put there.
void CGRecodingManager::DoSave(const std::string& level) {
    if (reportingDataList.size() >= maxFileCount) reportingDataList.erase(reportingDataList.begin());
    reportingDataList.push_back(level + ":" + GetSaveStr());
    if (!Files::Write(FileName(), AllLines())) Log::Warning("CGRecodingManager: the recordings can't be kept");
}
void CGRecodingManager::InitData() {
    ReInit();
    reportingDataList.clear();
    for (const std::string& line : MyStringUtil::Split(Files::Read(FileName()).value_or(""), '\n'))
        if (line.size() >= shortestLine && !line.starts_with("question")) reportingDataList.push_back(line);
}
bool CGRecodingManager::DoReplayFile(const std::string& level, int board) {
    const auto records = Files::Read(Folder() + level + "_" + std::to_string(board) + ".txt");
    if (records && !records->empty()) DoReplay(*records);
    return records && !records->empty();
}
void CGRecodingManager::DoClearFile() {
    std::error_code none;
    int files = 0;
    // The error code keeps a missing folder from throwing: the loop then has nothing to visit.
    // Folders inside stay, and so does the list in memory, which the next DoSave writes out again.
    for (const auto& file : std::filesystem::directory_iterator(Folder(), none))
        files += file.is_regular_file(none) && std::filesystem::remove(file.path(), none);
    Log::Info("CGRecodingManager: files removed: " + std::to_string(files));
}

void CGRecodingManager::DoUploadFileToServer(const std::string& questionType, const std::string& question, const Owner& owner,
                                             std::function<void(float)> progress, std::function<void()> done,
                                             std::function<void(const std::string&)> fail) {
    const std::string header = "questionType:" + OneLine(questionType) + "\nquestion:" + OneLine(question) + "\n\n\n";
    if (!Files::Write(FileName(), header + AllLines())) return fail("扫雷文件不存在");
    Web::Request request;
    request.url = ServiceAddress("CATHOTEL_UPLOADS") + "/upload";
    request.file = FileName();
    request.timeout = 0;
    // A 1 from the transfer is held back, so that the caller gets it after done or fail has run.
    request.progress = [progress](float part) {
        if (part < 1) progress(part);
    };
    Web::Send(owner, request, [progress, done = std::move(done), fail = std::move(fail)](const Web::Answer& answer) {
        if (answer.Good()) done();
        else fail(answer.error.empty() ? "HTTP " + std::to_string(answer.status) : answer.error);
        progress(1);
    });
}
