// Which server this client plays on, whether it may, and where updates lie: asked for at each start.
#pragma once
#include <functional>
#include <string>

#include "lib/Life.h"

enum class ClientRegion { Mainland = 1, Foreign = 2 };

class GameHttpManager {
public:
    static GameHttpManager& GetInstance() {
        static GameHttpManager manager;
        return manager;
    }
    // `callback`: the start may go on. `httpReqProgress`: percent, and the attempt from 0 on. The server that was chosen at the start stands.
    void StartHttpReq(const std::string& /*clientVersion*/, int /*channel*/, ClientRegion, const Owner&, const std::function<void()>& callback,
                      const std::function<void(float percent, int attempt)>& /*httpReqProgress*/) {
        callback();
    }
};
