// Animated figures: a rig of parts with named animations, skins and slots. On a canvas or in a scene alike.
//
// A rig is data: content/art/figures/<name>.json, or one built by code for a kind that has no file (a cat with its own coat).
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Graphic.h"
#include "lib/Json.h"
#include "lib/Signal.h"

class Rig;  // shared, unchanging
using RigPtr = std::shared_ptr<const Rig>;

namespace Rigs {
RigPtr Find(const std::string& name);          // nothing, and a log line, where there is none
RigPtr FromJson(const Json& data, std::string name);
}  // namespace Rigs

struct RigAnimation {
    std::string name;
    float length = 1;
};

class Figure : public Graphic {
public:
    Signal<int> onComplete;                    // the track; each time an animation, or one of its loops, is through
    float timeScale = 1;
    float mix = 0.15f;                         // seconds of cross-fade between animations
    std::string rig, skin, animation;          // what the template starts with
    bool flip = false;

    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnFrame() override;
    void Draw(Painter& painter) override;
    bool Hit(Vec2 point) const override;

    void SetRig(RigPtr data, const std::string& startSkin = "");  // from scratch: no tracks, set-up pose
    const RigPtr& GetRig() const { return data_; }
    void SetAnimation(int track, const std::string& name, bool loop);   // a missing name throws
    void AddAnimation(int track, const std::string& name, bool loop, float delay = 0);  // after the current one
    void ClearTracks();
    void ClearTrack(int track);
    void SetToSetupPose();
    void SetTrackTime(int track, float seconds);
    float TrackTime(int track) const;
    std::string Playing(int track = 0) const;
    float Duration(const std::string& name) const;                      // a missing name throws
    bool HasAnimation(const std::string& name) const;
    std::vector<std::string> Animations() const;
    std::vector<std::string> Skins() const;
    bool SetSkin(const std::string& name);
    bool SetAttachment(const std::string& slot, const std::string& attachment);  // "" clears; false when unknown
    bool SetSlotSprite(const std::string& slot, SpritePtr sprite);
    void SetReversed(bool reversed) { reversed_ = reversed; }

private:
    struct Entry {
        std::string name;
        bool loop = false;
        float delay = 0;
    };
    struct Track {
        Entry current;
        std::vector<Entry> queue;
        std::string previous;                  // fading out
        float previousTime = 0, time = 0, fade = 0;
        bool done = false;
    };
    void Advance(int number, Track& track, float seconds);
    RigPtr data_;
    std::map<int, Track> tracks_;
    std::map<std::string, SpritePtr> attachments_;
    bool reversed_ = false;
};
