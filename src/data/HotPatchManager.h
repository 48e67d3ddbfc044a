// Brings the asset bundles up to date: the patch list of this version, what is missing or changed of it, and its download.
//
// A patch set counts only once all its bundles are here and whole; until then the former one does.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "engine/Web.h"

struct Patch {                     // one bundle
    std::string Name, Url, Md5, Sha256;  // the last one only where the list has it
    float Size = 0;                // kilobytes
};
struct Pathces {                   // one patch set: all that its version needs
    int Version = 0;
    std::string Des;               // for the player
    std::vector<Patch> Files;
};
struct VersionInfo {
    std::string Version;           // of the application
    std::vector<Pathces> Sets;     // the last one counts
};
struct ServerInfo {
    std::vector<VersionInfo> GameVersion;
    static std::optional<ServerInfo> Read(const std::string& xml);  // nothing when it is damaged
};

class HotPatchManager : public Component {
public:
    static constexpr const char* listMissing = "检查更新信息失败，请检查网络连接或尝试切换网络。";
    static constexpr const char* listDamaged = "更新信息配置文件解析失败";
    using OnError = std::function<void(const std::string&)>;

    static HotPatchManager& GetInstance();
    void Init();                   // reads which bundles came with the game

    // `hotCall`: is there something to download?
    void CheckVersion(std::function<void(bool)> hotCall, OnError errorCall);
    // All that CheckVersion has found. What fails is tried again, up to four times; `errorCall` gets the names, each with ";".
    void StartDownLoadAB(std::function<void()> finish, OnError errorCall);
    float GetProgress() const;     // 0 to 1
    float GetLoadSize() const;     // kilobytes
    bool IsDownloading() const { return StartDownload; }

    // The bundles that came with the game are copied to where they are read from.
    bool ComputeUnPackFile();
    void StartUnackFile(std::function<void()> finish, std::function<void(float part, const std::string& sizes)> progress);

    std::string ComputeABPath(const std::string& name) const;  // of a patched bundle; empty when it is none
    const std::string& CurVersion() const { return m_CurVersion; }
    const Pathces* CurrentPatches() const { return m_CurrentPatches ? &*m_CurrentPatches : nullptr; }  // all of it is here
    std::string SetKey() const;                                // of their bundles: another one, another content
    const Pathces* NewPatches() const { return m_NewPatches ? &*m_NewPatches : nullptr; }              // what the service offers
    int LoadFileCount() const { return static_cast<int>(m_DownLoadList.size()); }
    float LoadSumSize() const;

    static std::string m_DownLoadPath();                       // the patched bundles
    static void SetPackage(std::string folder);                // tests: where the version and the game's own bundles lie

private:
    struct Packed {
        std::string Name, Md5;
        float Size = 0;
    };
    void ReadVersion();
    std::optional<Pathces> Newest(const ServerInfo& list) const;
    static std::vector<Patch> Missing(const Pathces& set);
    bool Adopt();
    Routine CheckList(std::function<void(bool)> hotCall, OnError errorCall);
    Task<Web::Answer> ReadXml();
    Routine DownLoad(std::function<void()> finish, OnError errorCall);
    Task<bool> DownLoadOne(Patch patch);
    Routine UnPack(std::function<void()> finish, std::function<void(float, const std::string&)> progress);
    Task<Web::Answer> Get(std::string url, int timeout, float size = 0);  // kilobytes, for the progress

    std::string m_CurVersion, m_CurPackName;
    std::optional<Pathces> m_CurrentPatches, m_NewPatches;
    std::string list_;             // that offers the new ones
    std::vector<Patch> m_DownLoadList;
    std::vector<Packed> m_PackedMd5, m_UnPackedList;
    bool useBackUrl = false;       // the first address has failed; from then on all comes from the other
    bool StartDownload = false;
    float done_ = 0, running_ = 0; // kilobytes: files that are here, and what has come of the next
};
