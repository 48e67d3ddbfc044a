/*
 * Keeps the bundles in step with a patch list fetched from the server, and copies the shipped ones
 * to the folder they are read from. Init must come first, since it reads the version that picks a
 * set out of a list. CheckVersion then fills m_DownLoadList; StartDownLoadAB fetches what is on
 * it, checks each file and ends in Adopt, where the new set replaces the current one. Unpacking is
 * a separate pair: ComputeUnPackFile builds the list that StartUnackFile works through. The
 * waiting is done in routines started on this component, so the StopAll in Init ends them.
 */
#include "data/HotPatchManager.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <pugixml.hpp>
#include <set>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/AssetBundleManager.h"
#include "data/HotFixConstant.h"
#include "engine/Files.h"
#include "lib/Digest.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"
#include "sdk/ServiceHost.h"

namespace {
constexpr int listTries = 10, retryCount = 3;  // the first ones at the first address
constexpr int DOWNLOADCOUNT = 4;

std::string& Package() {
    static std::string folder;
    return folder;
}
// A folder set by SetPackage is joined to the name as it is, so it must end with a slash.
std::optional<std::string> InPackage(const std::string& name) { return Package().empty() ? Files::ReadShipped("bundles/" + name) : Files::Read(Package() + name); }

// Each store has patches of its own.
const char* ChannelFolder() {
    switch (GameSDKManager::curSDKChannel) {
        case SDKChannel::Android_Bili: return "Bilibili";
        case SDKChannel::Android_Tencent: return "Tencent";
        case SDKChannel::Android_Douyin: return "Douyin";
        case SDKChannel::Android_HYKB: return "HYKB";
        case SDKChannel::Android_Huawei: return "Huawei";
        case SDKChannel::Android_OPPO: return "OPPO";
        case SDKChannel::Android_Vivo: return "Vivo";
        case SDKChannel::Android_233: return "Leyuan233";
        default: return "Taptap";
    }
}
std::string ListUrl(const std::string& base) { return base + "/Android/" + ChannelFolder() + "/ServerInfo.xml"; }
std::string BaseUrl(bool backup) {
    // Without a backup address the later tries go to the first one again.
    if (backup && !HotFixConstant::Downloader_URL_badkup.empty()) return HotFixConstant::Downloader_URL_badkup;
    return HotFixConstant::Downloader_URL.empty() ? ServiceAddress("CATHOTEL_PATCHES") + "/patches" : HotFixConstant::Downloader_URL;
}

std::string KeptList() { return Files::Persistent() + "LocalInfo.xml"; }

bool IsWhole(const std::string& bytes, const Patch& patch) {
    return Digest::Md5(bytes) == patch.Md5 && (patch.Sha256.empty() || Digest::Sha256(bytes) == patch.Sha256);
}
// Its place tells which one it is: the files of two sets never mix.
std::string PathOf(const Patch& patch) { return HotPatchManager::m_DownLoadPath() + patch.Md5 + "-" + patch.Name; }
// Reads and hashes the whole file, so its cost grows with the bundle; a file that can't be read
// counts as not here.
bool IsHere(const std::string& path, const std::string& md5) {
    const auto bytes = Files::Read(path);
    return bytes && Digest::Md5(*bytes) == md5;
}
}  // namespace

std::optional<ServerInfo> ServerInfo::Read(const std::string& xml) {
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size()) || !document.child("ServerInfo")) return std::nullopt;
    ServerInfo info;
    for (const auto& version : document.child("ServerInfo").children("GameVersion")) {
        // The reference stays valid because nothing is added to GameVersion until the sets of this
        // entry are read.
        VersionInfo& entry = info.GameVersion.emplace_back(VersionInfo{version.attribute("Version").value(), {}});
        for (const auto& set : version.children("Pathces")) {
            Pathces& patches = entry.Sets.emplace_back(Pathces{set.attribute("Version").as_int(), set.attribute("Des").value(), {}});
            for (const auto& file : set.children("Files")) {
                // A negative size counts as 0, so it can't pull the sums behind the progress down.
                const Patch patch{file.attribute("Name").value(), file.attribute("Url").value(), file.attribute("Md5").value(), file.attribute("Sha256").value(),
                                  std::max(0.f, file.attribute("Size").as_float())};
                if (!Files::PlainName(patch.Name) || !Files::PlainName(patch.Md5)) return std::nullopt;  // it would leave the folder
                patches.Files.push_back(patch);
            }
        }
    }
    return info;
}

HotPatchManager& HotPatchManager::GetInstance() { return GameManager::GetInstance().Object().GetOrAdd<HotPatchManager>(); }
void HotPatchManager::SetPackage(std::string folder) { Package() = std::move(folder); }
std::string HotPatchManager::m_DownLoadPath() { return Files::Persistent() + "DownLoad/"; }

void HotPatchManager::Init() {
    Routines::StopAll(this);  // of a start that the player has broken off
    // A stopped DownLoad never reaches its own reset, and StartDownLoadAB would then refuse every
    // later call.
    StartDownload = false;
    ReadVersion();
    const auto kept = Files::Read(KeptList());  // what has been patched before counts until another set is here
    const auto list = kept ? ServerInfo::Read(*kept) : std::nullopt;
    m_CurrentPatches = list ? Newest(*list) : std::nullopt;
    // One missing or changed bundle drops the whole kept set, so ComputeABPath never answers from
    // half a set.
    if (m_CurrentPatches && !Missing(*m_CurrentPatches).empty()) m_CurrentPatches.reset();
    m_PackedMd5.clear();
    const auto text = InPackage("ABMD5.json");
    if (!text) return Log::Error("未读取到本地MD5");
    Guard("ABMD5", [&] {
        const Json list = Json::parse(*text);
        for (const Json& row : list["ABMD5List"].items())
            m_PackedMd5.push_back({MyJsonUtils::readString(row, "Name"), MyJsonUtils::readString(row, "Md5"), MyJsonUtils::readFloat(row, "Size")});
    });
}

// The first line: "version|2.8.7;package|cathotel".
void HotPatchManager::ReadVersion() {
    const auto text = InPackage("Version.txt");
    if (!text) return Log::Error("未读到本地版本！");
    const std::string line = text->substr(0, text->find('\n'));
    const std::size_t middle = line.find(';');
    if (middle == std::string::npos) return;
    // "version|2.8.7" gives "2.8.7". Without a "|", find returns npos, npos + 1 wraps to 0 and the
    // whole field is the value.
    const auto value = [](const std::string& field) { return field.substr(field.find('|') + 1); };
    m_CurVersion = value(line.substr(0, middle));
    m_CurPackName = value(line.substr(middle + 1));
}

Task<Web::Answer> HotPatchManager::Get(std::string url, int timeout, float size) {
    // Shared with the callback, so the place for the answer outlives this routine if it is stopped
    // while the request runs.
    const auto answer = std::make_shared<std::optional<Web::Answer>>();
    Web::Request request;
    request.url = std::move(url);
    request.timeout = timeout;
    // The list is asked for with size 0, so only bundles move the progress.
    request.progress = [this, size](float part) { running_ = part * size; };
    Web::Send(this, request, [answer](const Web::Answer& came) { *answer = came; });
    co_await Until([answer] { return answer->has_value(); });
    co_return **answer;
}

Task<Web::Answer> HotPatchManager::ReadXml() {
    Web::Answer answer;
    for (int i = 0; i < listTries; ++i) {
        // Tries 0 to 2 use the first address, 3 to 9 the backup. useBackUrl stays set for the
        // bundles that follow, while the next reading of the list starts at the first address
        // again.
        useBackUrl = useBackUrl || i >= retryCount;
        answer = co_await Get(ListUrl(BaseUrl(i >= retryCount)), 30);
        if (answer.Good()) break;
        Log::Warning("HotPatchManager: " + answer.error + ", " + std::to_string(answer.status) + ", " + std::to_string(i));
    }
    co_return answer;
}

void HotPatchManager::CheckVersion(std::function<void(bool)> hotCall, OnError errorCall) {
    Routines::Start(this, CheckList(std::move(hotCall), std::move(errorCall)));
}

Routine HotPatchManager::CheckList(std::function<void(bool)> hotCall, OnError errorCall) {
    const Web::Answer answer = co_await ReadXml();
    if (!answer.Good()) {
        errorCall(std::string(listMissing) + "\n" + answer.error);
        co_return;
    }
    const auto list = ServerInfo::Read(answer.body);
    if (!list) {
        errorCall(listDamaged);
        co_return;
    }
    // Set only once the text has been parsed: after an error the former list and offer still
    // stand. The raw text is what Adopt writes and Init parses at the next start.
    list_ = answer.body;
    m_NewPatches = Newest(*list);
    m_DownLoadList = m_NewPatches ? Missing(*m_NewPatches) : std::vector<Patch>();
    // Nothing to fetch means that the set is complete already, or that there is none for this
    // version, so it is adopted here without a download.
    if (m_DownLoadList.empty() && !Adopt()) Log::Warning("HotPatchManager: the list can't be kept, the former set plays on");
    hotCall(!m_DownLoadList.empty());
}

// The last patch set of the installed version.
std::optional<Pathces> HotPatchManager::Newest(const ServerInfo& list) const {
    const auto version = std::find_if(list.GameVersion.begin(), list.GameVersion.end(), [&](const VersionInfo& one) { return one.Version == m_CurVersion; });
    // The place in the list decides, not the set's number: of sets 3, 5, 4 in that order, 4 is
    // taken.
    return version == list.GameVersion.end() || version->Sets.empty() ? std::nullopt : std::optional(version->Sets.back());
}

std::vector<Patch> HotPatchManager::Missing(const Pathces& set) {
    std::vector<Patch> missing;
    for (const Patch& patch : set.Files)
        if (!IsHere(PathOf(patch), patch.Md5)) missing.push_back(patch);
    return missing;
}

// The new set counts from here on, as a whole; the files of the former one go.
bool HotPatchManager::Adopt() {
    // The list is written before anything is deleted. If that fails, the current set and its files
    // are untouched. An unchanged list isn't written again.
    if (Files::Read(KeptList()) != list_ && !Files::Write(KeptList(), list_)) return false;
    m_CurrentPatches = m_NewPatches;
    std::set<std::string> used;
    if (m_CurrentPatches)
        for (const Patch& patch : m_CurrentPatches->Files) used.insert(PathOf(patch));
    // With an error code, a folder that doesn't exist gives an empty loop in place of an
    // exception.
    std::error_code none;
    // Paths are compared as text, so PathOf and this loop must both build on m_DownLoadPath().
    // Without a set for this version, used is empty and every file goes.
    for (const auto& file : std::filesystem::directory_iterator(m_DownLoadPath(), none))
        if (!used.contains(file.path().string())) Files::Delete(file.path().string());
    return true;
}

// The order of the files counts too: the same bundles listed differently give another key.
std::string HotPatchManager::SetKey() const {
    std::string key;
    if (m_CurrentPatches)
        for (const Patch& patch : m_CurrentPatches->Files) key += patch.Md5 + patch.Name;
    return key;
}

std::string HotPatchManager::ComputeABPath(const std::string& name) const {
    if (!m_CurrentPatches) return "";
    const auto& files = m_CurrentPatches->Files;
    const auto found = std::find_if(files.begin(), files.end(), [&](const Patch& patch) { return patch.Name == name; });
    return found == files.end() ? "" : PathOf(*found);
}

float HotPatchManager::LoadSumSize() const {
    float sum = 0;
    for (const Patch& patch : m_DownLoadList) sum += patch.Size;
    return sum;
}
float HotPatchManager::GetLoadSize() const { return done_ + running_; }
float HotPatchManager::GetProgress() const {
    const float sum = LoadSumSize();
    // With 800 to load, 200 done and 200 of the next one here, this is 0.5. When the sizes add up
    // to 0, it is 0 during a download and 1 otherwise.
    return sum > 0 ? std::min(1.f, GetLoadSize() / sum) : StartDownload ? 0.f : 1.f;
}

void HotPatchManager::StartDownLoadAB(std::function<void()> finish, OnError errorCall) {
    // A second call during a download returns at once, and neither of its callbacks is called.
    if (std::exchange(StartDownload, true)) return;
    Routines::Start(this, DownLoad(std::move(finish), std::move(errorCall)));
}

Routine HotPatchManager::DownLoad(std::function<void()> finish, OnError errorCall) {
    // A copy, since CheckVersion can replace m_DownLoadList while this routine waits.
    std::vector<Patch> waiting = m_DownLoadList;
    done_ = running_ = 0;
    // Pass 0 is the first attempt and passes 1 to 4 are the repeats; each takes only what failed
    // in the one before.
    for (int pass = 0; pass <= DOWNLOADCOUNT && !waiting.empty(); ++pass) {
        std::vector<Patch> failed;
        for (const Patch& patch : waiting) {
            const bool good = co_await DownLoadOne(patch);
            Log::Info(patch.Name + "第" + std::to_string(pass + 1) + (good ? "次下载成功。" : "次下载失败！"));
            if (good) done_ += patch.Size;
            else failed.push_back(patch);
        }
        waiting = std::move(failed);
    }
    // Cleared before the callbacks, so that errorCall may start the download again; files that
    // have arrived are then no longer fetched.
    StartDownload = false;
    std::string names;
    for (const Patch& patch : waiting) names += patch.Name + ";";
    // errorCall also runs when all files are here but Adopt couldn't write the list; the names are
    // then empty.
    if (waiting.empty() && Adopt()) finish();
    else errorCall(names);
}

// The file that was there stays until the new one is known to be whole.
Task<bool> HotPatchManager::DownLoadOne(Patch patch) {
    const std::string path = PathOf(patch);
    // Spares a second fetch after a broken-off download, or when a set lists the same bundle
    // twice.
    if (IsHere(path, patch.Md5)) co_return true;
    const Web::Answer answer = co_await Get(BaseUrl(useBackUrl) + "/" + patch.Url, 0, patch.Size);
    // DownLoad adds the full size to done_ on success; what was left here would count twice. After
    // a failure the progress falls back.
    running_ = 0;
    if (!answer.Good()) Log::Warning("Download Error: " + answer.error);
    else if (!IsWhole(answer.body, patch)) Log::Warning("此文件" + patch.Name + "MD5校验失败，即将重新下载");
    else co_return Files::Write(path, answer.body);
    co_return false;
}

bool HotPatchManager::ComputeUnPackFile() {
    m_UnPackedList.clear();
    // Compares with the hashes that Init has read, so before Init there is nothing to unpack. A
    // game update that changes a bundle's hash brings it up here again.
    for (const Packed& packed : m_PackedMd5)
        if (!IsHere(AssetBundleManager::ABLoadPath() + packed.Name, packed.Md5)) m_UnPackedList.push_back(packed);
    return !m_UnPackedList.empty();
}

void HotPatchManager::StartUnackFile(std::function<void()> finish, std::function<void(float, const std::string&)> progress) {
    Routines::Start(this, UnPack(std::move(finish), std::move(progress)));
}

Routine HotPatchManager::UnPack(std::function<void()> finish, std::function<void(float, const std::string&)> progress) {
    float sum = 0, done = 0;
    for (const Packed& packed : m_UnPackedList) sum += packed.Size;
    // The routine pauses between bundles, and ComputeUnPackFile may rebuild the member list
    // meanwhile.
    const std::vector<Packed> list = m_UnPackedList;
    for (const Packed& packed : list) {
        const auto bytes = InPackage(packed.Name);
        // A bundle that fails here is logged and passed over: its size is not added to done, so
        // the progress ends below 1, yet finish is still called.
        if (!Files::PlainName(packed.Name) || !bytes || Digest::Md5(*bytes) != packed.Md5) Log::Error("UnPack Error " + packed.Name);
        else if (Files::Write(AssetBundleManager::ABLoadPath() + packed.Name, *bytes)) done += packed.Size;
        char sizes[64];
        // Sizes are in kilobytes: 512 of 2048 reads "0.5MB/2.0MB".
        std::snprintf(sizes, sizeof sizes, "%.1fMB/%.1fMB", static_cast<double>(done / 1024), static_cast<double>(sum / 1024));
        progress(sum > 0 ? done / sum : 1, sizes);
        // One bundle a frame, so that the progress can be drawn between them.
        co_await NextFrame();
    }
    finish();
}
