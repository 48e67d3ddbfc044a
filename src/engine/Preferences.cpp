/*
 * Keeps one JSON object in memory, loaded from disk at first use, and writes it back whole.
 * Setters change the memory and note when a write is due. Frame then hands a copy of the text to
 * another thread, while Save writes on the calling thread and so knows at once how it went. Both
 * first take in how the write before has ended, so a failed one is tried again.
 */
#include "engine/Preferences.h"

#include <cstdio>
#include <future>

#include "engine/Files.h"
#include "engine/Time.h"
#include "lib/Json.h"
#include "lib/Log.h"

namespace {
// `changed` means that memory holds something no successful or running write contains; `writing`
// is valid while a result is still to be fetched.
struct Store {
    Json values = Json::object();
    bool changed = false;
    double due = 0;             // not written before
    std::future<bool> writing = {};  // beside the frames
};
constexpr double gather = 1, patience = 30;  // seconds: for more changes; after a failure, the disk may be full
std::string Path() { return Files::Persistent() + "preferences.json"; }

Store Load() {
    Store store;
    const auto text = Files::ReadOwn(Path());
    if (!text && !Files::Exists(Path())) return store;
    try {
        // A file that exists but can't be read is treated like a broken one, so it is moved away
        // and not overwritten.
        if (!text) throw std::runtime_error("it can't be read");
        store.values = Json::parse(*text);
        if (!store.values.isObject()) throw std::runtime_error("no object");
    } catch (const std::exception& error) {  // kept aside for whoever looks into it; the game starts as new
        Log::Error("Preferences: " + Path() + " is damaged: " + error.what());
        std::rename(Path().c_str(), (Path() + ".damaged").c_str());
        store.values = Json::object();
    }
    return store;
}
Store& Opened() {
    static Store store = Load();
    return store;
}
void Change() {
    Store& store = Opened();
    // Further changes don't move the time: with changes at 10.0 and 10.8 seconds, both are written
    // at 11.0.
    if (!std::exchange(store.changed, true)) store.due = Time::SinceStart() + gather;
}
// How the last write has ended: what it couldn't keep is still to be written.
void Finish(Store& store) {
    // get() waits for a write still running and empties the future, so a result is counted once.
    if (!store.writing.valid() || store.writing.get()) return;
    store.changed = true;
    store.due = Time::SinceStart() + patience;
}
void Put(const std::string& key, Json value) {
    Store& store = Opened();
    const Json* known = store.values.find(key);
    if (known && known->type() == value.type() && *known == value) return;
    store.values.set(key, std::move(value));
    Change();
}
}  // namespace

std::string Preferences::GetText(const std::string& key, const std::string& fallback) { return Opened().values[key].str(fallback); }
std::int32_t Preferences::GetInt(const std::string& key, std::int32_t fallback) { return Opened().values[key].i32(fallback); }
void Preferences::SetText(const std::string& key, const std::string& value) { Put(key, value); }
void Preferences::SetInt(const std::string& key, std::int32_t value) { Put(key, value); }
bool Preferences::Has(const std::string& key) { return Opened().values.has(key); }
void Preferences::Delete(const std::string& key) {
    if (Opened().values.erase(key)) Change();
}
void Preferences::DeleteAll(const std::function<bool(const std::string& key)>& butFor) {
    Files::Delete(Path() + ".damaged");  // it holds the login, too
    Json kept = Json::object();
    for (const auto& [key, value] : Opened().values.members())
        if (butFor && butFor(std::string(key))) kept.set(key, value);
    Opened().values = std::move(kept);
    Change();
}
void Preferences::Save() {
    Store& store = Opened();
    // Waits for the write under way; otherwise its older text could land after this one.
    Finish(store);
    if (!store.changed) return;
    store.changed = !Files::WritePrivate(Path(), store.values.dump());
    store.due = Time::SinceStart() + patience;
}
// Nobody waits for this one: a phone's memory may take longer than a frame has.
void Preferences::Frame() {
    Store& store = Opened();
    if (store.writing.valid() && store.writing.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Finish(store);
    if (!store.changed || store.writing.valid() || Time::SinceStart() < store.due) return;
    // Cleared before the write, so that a change made meanwhile marks the store again.
    store.changed = false;
    store.writing = std::async(std::launch::async, [path = Path(), text = store.values.dump()] { return Files::WritePrivate(path, text); });
}
void Preferences::Reload() {
    Finish(Opened());
    // Changes not yet written are dropped here.
    Opened() = Load();
}
