/*
 * Loads a picture from the server and keeps a copy with its date on disk. SetImage reads the copy,
 * sends its date along, and on the answer shows the new picture, else the copy, else nothing; one
 * of the three calls follows to match.
 */
#include "ui/widgets/HttpImage.h"

#include "engine/Files.h"
#include "engine/Web.h"
#include "lib/Log.h"

namespace {
// Null for what is no picture.
SpritePtr CreateSprite(const std::string& bytes, const std::string& name) {
    try {
        return Pictures::FromBytes(bytes, name);
    } catch (const std::exception& error) {
        Log::Warning("HttpImage: " + name + ": " + error.what());
        return nullptr;
    }
}
}  // namespace

void HttpImage::Fields(FieldVisitor& field) {
    field("url", url);
    field("ExtraFolder", ExtraFolder);
    field("fileName", fileName);
    field("nativeSize", nativeSize);
}

std::string HttpImage::LocalPath() const {
    // starts_with gives 1 or 0, which drops one leading slash: "/Image/ActPic" becomes
    // "Image/ActPic/ActPic_6.png" with the default name.
    const std::string path = ExtraFolder.substr(ExtraFolder.starts_with('/')) + "/" + fileName;
    if (!Files::PlainPath(path)) throw std::runtime_error("no file name: " + path);
    return Files::Persistent() + path;
}

void HttpImage::SetImage(Call showNewCall, Call showExitCall, Call failCall) {
    const std::string path = LocalPath(), datePath = path + ".date";
    const auto kept = Files::Read(path);
    // A copy that can't be read as a picture counts as none, so no date is sent and the server
    // answers with the whole picture.
    const SpritePtr known = kept ? CreateSprite(*kept, fileName) : nullptr;
    Web::Request request;
    request.url = url + ExtraFolder + "/" + fileName;
    // The server's own date of the copy: whatever has changed there since is newer.
    if (const auto date = Files::Read(datePath); known && date) request.headers = {{"If-Modified-Since", *date}};
    download_.Renew();
    Web::Send(download_, request, [=, this](const Web::Answer& answer) {
        // A 304 has no new picture, so it ends with the copy and showExitCall, just as a failed
        // request does when there is a copy.
        const SpritePtr fresh = answer.error.empty() && answer.status == 200 ? CreateSprite(answer.body, fileName) : nullptr;
        if (fresh) {
            Files::Delete(datePath);             // never beside another picture than its own
            // The date is written only after the picture. If that is cut short, the copy has no
            // date and is simply fetched in full next time.
            if (Files::Write(path, answer.body) && !answer.modified.empty()) Files::Write(datePath, answer.modified);
        }
        if (const SpritePtr shown = fresh ? fresh : known) ShowImage(shown);
        else Hide();
        if (const Call& call = fresh ? showNewCall : known ? showExitCall : failCall) call();
    });
}

void HttpImage::ShowImage(SpritePtr sprite) {
    Image& image = Need<Image>("");
    image.SetSprite(std::move(sprite));
    if (nativeSize) image.SetNativeSize();
    UnHide();
}
