// The device's key-value store: texts and 32-bit integers, kept in one private file that is replaced whole.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace Preferences {
std::string GetText(const std::string& key, const std::string& fallback = "");
std::int32_t GetInt(const std::string& key, std::int32_t fallback = 0);
void SetText(const std::string& key, const std::string& value);
void SetInt(const std::string& key, std::int32_t value);
bool Has(const std::string& key);
void Delete(const std::string& key);
void DeleteAll(const std::function<bool(const std::string& key)>& butFor = nullptr);
void Save();                // now: for what money hangs on, and at the end of the run
void Frame();               // by the application's loop: what has changed is written a second later
void Reload();              // tests: as after a start
}  // namespace Preferences
