// The console's ready-made commands: rows of buttons, switches and fields.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Controls.h"

class CommandManager : public Component {
public:
    using Fields = std::vector<Ref<InputField>>;
    struct BaseCommand {
        std::string title;
        std::function<void(const Fields&)> Execute;
        std::vector<std::pair<std::string, int>> fields = {};        // what stands in them at first, and how much they take
        std::function<std::optional<bool>()> isOn = nullptr;         // of a switch, which shows the present state; nothing: it has none here
    };
    void OnStart() override;
    void OnFrame() override;

private:
    void AddRow(const std::vector<BaseCommand>& commands, bool isNewGroup);
    std::vector<std::pair<Ref<Toggle>, std::function<std::optional<bool>()>>> switches_;
};
