// The land that passes by while the cats walk: far hills, the road, and blocks of scenery with things to touch. What has left on the left
// comes again on the right, with other things awake.
#pragma once
#include <optional>
#include <string>

#include "engine/GameObject.h"
#include "engine/Sprite.h"
#include "lib/Signal.h"

class AdvManager;

// Something beside the road. An awake one shows now and then that it can be touched; touched, it sleeps.
class InteractableItem : public Component {
public:
    enum class InteractType { Veriation = 0, Spawn = 1, Consumption = 2, Link = 3, Animal = 4 };  // stays; is emptied; is used up; hides another; hides a friend
    enum class HintAnimType { Duang = 0, Scale = 1, Shake = 2, Rotation = 3, Move = 4, None = 5 };
    enum class OnClickAnimType { None = 0, Scale = 1, Shake = 2, Move = 3, Rotate = 4, MoveAndFade = 5 };
    static constexpr int NONE_POOL = -1, DANGEROUS_POOL = -2, ANIMAL_POOL = -3;                    // gives nothing; hurts; an animal comes along

    Ref<InteractableItem> LinkTo;             // woken by a tap on this one
    int PoolId = NONE_POOL;
    Signal<InteractableItem&> onTap;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void Go(float seconds);
    void OnAwake(bool active);
    bool IsActive() const { return isActive; }

private:
    void Tap();
    void Hint();
    void ClickAnim();
    void Fade(float alpha, float seconds);
    InteractType Interact_Item_Type = InteractType::Veriation;
    HintAnimType Hint_Anim_Type = HintAnimType::Duang;
    OnClickAnimType Click_Anim_Type = OnClickAnimType::None;
    Vec2 ClickAnimVal;
    SpritePtr SpawnHasItem, SpawnHasNoItem;
    std::optional<Vec2> home;                 // of one that a tap has moved
    bool isActive = false;
    float animTimeSpan = 0, sec = 0;
};

class BGPrefabsSpawn : public Component {
public:
    Signal<InteractableItem&> onTap;
    void Show(const AdvManager& data);
    void Go(float distance, float seconds);   // to the left. In no time nothing moves, nor can it be touched

private:
    void Fill(GameObject& row, const std::string& picture) const;
    void Pass(GameObject& row, float distance);
    void RefreshSpawn(GameObject& block);
    const AdvManager* data = nullptr;
};
