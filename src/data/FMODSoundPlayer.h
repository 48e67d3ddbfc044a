// Plays the sounds of one object: a screen registers the events that it will use, and they end with it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/FModEvent.h"
#include "engine/GameObject.h"

class FMODSoundPlayer : public Component {
public:
    void Init(const std::vector<std::string>& MusicRes);
    void PlayOneShot(const std::string& path);
    static void JustPlayOneShot(const std::string& path, float vol = 1);  // needs no registration
    void PlaySound(const std::string& path);    // kept, so that it can be stopped; one that plays is left alone
    void StopSound(const std::string& path);
    void StopAllSound();
    std::vector<std::string> StopLoops();       // those that have played: for whoever goes on later
    float GetSizeOfSound(const std::string& path) const;
    void ReleaseAllMusic();
    void OnDestroy() override { ReleaseAllMusic(); }

private:
    std::map<std::string, FModEvent> CurrentSound;
    std::map<std::string, AudioSourcePtr> CurrentSoundInst;
};
