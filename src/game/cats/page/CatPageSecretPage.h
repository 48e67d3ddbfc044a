// The secret file on a cat's page: since when it has lived here, what it wrote into its diary, and whom it knows.
#pragma once
#include <string>

#include "engine/GameObject.h"

struct CatInfo_BaseInfo;

class CatPageSecretPage : public Component {
public:
    void InitPanel(const CatInfo_BaseInfo& cat, const std::string& catInfo);  // "1614556800#3#7": moved in, gifts, adventures
    static std::string readDate(std::int64_t date);

private:
    void LoadDiary(int catId);
    void LoadRelationship(const CatInfo_BaseInfo& cat);
    Life shown_;                                   // of this cat
};
