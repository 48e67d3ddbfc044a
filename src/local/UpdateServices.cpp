// The table service and the patch download. What lies in the folder `updates` among the player's files reaches the game at its next start:
// updates/tables/Store.json is a changed table, updates/patch/art/HotelStreet/1.svg a file of `content` that a patch changes, and
// updates/notes.txt tells the player about it.
#include <filesystem>
#include <map>

#include "data/HotFixConstant.h"
#include "data/HotPatchManager.h"
#include "engine/Files.h"
#include "lib/Crc32.h"
#include "lib/Digest.h"
#include "lib/Json.h"
#include "lib/Zip.h"
#include "local/Handlers.h"
#include "local/WebServer.h"
#include "sdk/AES.h"

namespace {
using Reply = WebServer::Reply;

std::string Updates() { return Files::Persistent() + "updates/"; }

// The name comes from a request and becomes part of a file path, so it has to pass PlainName
// first. A changed table hides the shipped one of the same name; without either the result is
// empty.
std::optional<std::string> Table(const std::string& name) {
    if (!Files::PlainName(name)) return std::nullopt;
    const auto changed = Files::Read(Updates() + "tables/" + name + ".json");
    return changed ? changed : Files::ReadShipped("tables/" + name + ".json");
}

Reply CheckTables(const WebServer::Request& request) {
    Json changed = Json::object();
    const Json hashes = Json::parse(request.fields.at("hashMap"));
    // The client sends the hash of each table it has and gets back the names whose text differs,
    // with the new hashes. Names that have no table here are left out. SendTable reads through the
    // same Table function, so it serves the text that was hashed, as long as the folder stays
    // unchanged in between.
    for (const auto& [name, hash] : hashes.members())
        if (const auto text = Table(name); text && Digest::Sha256(*text) != hash.str()) changed.set(name, Digest::Sha256(*text));
    return {200, Json::object({{"changeFileDic", changed}}).dump()};
}

Reply SendTable(const WebServer::Request& request) {
    const auto text = Table(request.fields.at("fileKey"));
    return text ? Reply{200, *text} : Reply{404, ""};
}

// The files are zipped first and then encrypted as one block. The head stands in front
// unencrypted.
std::string Enciphered(const std::map<std::string, std::string>& files) {
    return std::string(AES::AESHead) + AES::EncryptBytes(Zip::Pack(files), HotFixConstant::AES_Encrpty_Key());
}

// The path by which the game asks for what a file of the content holds.
std::string AssetPath(const std::string& file) {
    // The first folder and the extension are cut off: "art/HotelStreet/1.svg" leaves
    // "HotelStreet/1" and becomes "Art/HotelStreet/1.png" below the root. Files outside `art/` and
    // `ui/` keep their whole name.
    const std::string middle = file.substr(file.find('/') + 1), name = middle.substr(0, middle.rfind('.'));
    const std::string& root = HotFixConstant::Res_Root_Path;
    return file.starts_with("art/") ? root + "Art/" + name + ".png" : file.starts_with("ui/") ? root + "Prefabs/" + name + ".prefab" : root + file;
}

// One bundle with all changed files, and the configuration that lists them.
std::map<std::string, std::string> Bundles() {
    std::map<std::string, std::string> files;
    Json list = Json::array();
    const std::filesystem::path folder = Updates() + "patch";
    std::error_code none;
    // With the error code, a missing patch folder gives an empty walk where the plain constructor
    // would throw. Having no patch is thus an ordinary case.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, none)) {
        if (!entry.is_regular_file()) continue;
        const std::string name = entry.path().lexically_relative(folder).generic_string(), path = AssetPath(name);
        files[name] = Files::Read(entry.path()).value_or("");
        // The checksum is that of the path, not of the file's bytes. AssetName must equal the key
        // in `files`, since it is the name of the entry inside the zipped bundle.
        list.push(Json::object({{"Path", path}, {"Crc", Crc32::GetCrc32(path)}, {"ABName", "patch"}, {"AssetName", name}, {"ABDependce", Json::array()}}));
    }
    // Without changed files there is no configuration either, and PatchList then leaves the patch
    // element out.
    if (files.empty()) return {};
    return {{"patch", Enciphered(files)}, {"assetbundleconfig", Enciphered({{"assetbundleconfig", Json::object({{"ABList", list}}).dump()}})}};
}

std::string Escaped(const std::string& text) {
    std::string plain;
    // Each letter is replaced once, so the "&" of a new "&lt;" isn't escaped again. The line break
    // needs its code because XML readers turn a raw one inside an attribute into a space.
    for (const char letter : text) plain += letter == '&' ? "&amp;" : letter == '<' ? "&lt;" : letter == '"' ? "&quot;" : letter == '\n' ? "&#10;" : std::string(1, letter);
    return plain;
}

std::string PatchList() {
    std::string files;
    // Hashes and size are taken from the enciphered bytes, as SendPatch sends them. The size is in
    // units of 1024 bytes, so 1536 bytes give "1.500000".
    for (const auto& [name, bytes] : Bundles())
        files += "<Files Name=\"" + name + "\" Url=\"Android/" + name + "\" Platform=\"Android\" Md5=\"" + Digest::Md5(bytes) + "\" Sha256=\"" + Digest::Sha256(bytes) +
                 "\" Size=\"" + std::to_string(static_cast<double>(bytes.size()) / 1024) + "\"/>";
    const std::string notes = Escaped(Files::Read(Updates() + "notes.txt").value_or(""));
    // The notes are an attribute of the patch element, so notes.txt alone, without a patched file,
    // isn't shown.
    return "<ServerInfo><GameVersion Version=\"" + HotPatchManager::GetInstance().CurVersion() + "\">" +
           (files.empty() ? "" : "<Pathces Version=\"1\" Des=\"" + notes + "\">" + files + "</Pathces>") + "</GameVersion></ServerInfo>";
}

Reply SendPatch(const WebServer::Request& request) {
    // Only the part after the last slash counts: "/patches/Android/patch" asks for "patch". It is
    // looked up among the built bundles and never used as a path on the disk.
    const std::string name = request.path.substr(request.path.rfind('/') + 1);
    if (name == "ServerInfo.xml") return {200, PatchList(), "text/xml"};
    const auto bundles = Bundles();
    const auto found = bundles.find(name);
    return found == bundles.end() ? Reply{404, ""} : Reply{200, found->second, "application/octet-stream"};
}
}  // namespace

void InstallUpdateServices() {
    WebServer::On("/checkClientJsonData/", CheckTables);
    WebServer::On("/getClientJsonData/", SendTable);
    WebServer::On("/patches/", SendPatch);
}
