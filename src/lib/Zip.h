// A zip file in memory. Its entries are unpacked one by one, when they are read.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Zip {
public:
    explicit Zip(std::string bytes);                            // throws when they are no zip file
    Zip(const Zip&) = delete;
    std::vector<std::string> Names() const;
    std::optional<std::string> Read(const std::string& name) const;  // nothing when it is missing or damaged
    static std::string Pack(const std::map<std::string, std::string>& files);

private:
    std::string bytes_;
    std::unique_ptr<struct zip, void (*)(struct zip*)> zip_;
};
