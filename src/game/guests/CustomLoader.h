// The table of the hotel's customers.
#pragma once
#include <string>

#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

namespace CommonUtils {
inline int MaxCustomTypeNum = 0;  // every kind of customer is below it
}

struct CustomData {
    int customType = 0;
    int resID = 0;  // of its pictures
    std::string name;
};

class CustomLoader : public CommonLoader {
public:
    static const CustomData* Find(int type);  // in the loaded table; null when there is none
    void LoadGameObjectData(const Json& data) override;
    const CustomData* GetCustomData(int type) const { return customDataDic.Find(type); }

private:
    OrderedMap<int, CustomData> customDataDic;
};
