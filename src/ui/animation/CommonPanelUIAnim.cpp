/*
 * Drops a menu's board onto its lower edge and passes slide requests on to the groups below an
 * element.
 */
#include "ui/animation/CommonPanelUIAnim.h"

#include "ui/animation/AnimComponents.h"

Sequence CommonPanelUIAnim::DOCommonShow(GameObject& menu, const Owner& owner, std::function<void()> onComplete) {
    GameObject* board = menu.Find("Board");
    if (!board) {
        if (onComplete) onComplete();
        return {};
    }
    // It lands on its lower edge, so that the squash starts there.
    const float x = board->LocalPosition().x, half = board->Size().y / 2;
    const auto rest = [board = Ref<GameObject>(board)] {
        board->SetPivot({0.5f, 0.5f});
        board->SetLocalPosition({0, 0});
    };
    board->SetLocalScale(1);
    board->SetPivot({0.5f, 0});
    // With the pivot on the lower edge, y is the height of that edge: a board 400 high starts with
    // it at 400 and lands at -200, which puts the centre at 0.
    board->SetLocalPosition({x, 600 - half});

    Sequence show(owner);
    show.RealTime().Append(Tween::LocalMoveY(*board, -half, 0.3f).With(Ease::OutCubic));
    const struct {
        float at, scaleX, scaleY, secondsX, secondsY;
    } wobble[] = {{0.15f, 1.163f, 0.92f, 0.15f, 0.15f}, {0.3f, 0.97f, 1, 0.075f, 0.075f}, {0.375f, 1.02f, 0.97f, 0.075f, 0.075f}, {0.45f, 1, 1, 0.075f, 0.15f}};
    for (const auto& step : wobble) {
        show.Insert(step.at, Tween::ScaleX(*board, step.scaleX, step.secondsX));
        show.Insert(step.at, Tween::ScaleY(*board, step.scaleY, step.secondsY));
    }
    // The width is done here, the height only at 0.6 seconds; `rest` sets fixed values, so running
    // it again at the end does no harm.
    show.InsertCall(0.525f, rest);
    show.OnComplete([rest, onComplete = std::move(onComplete)] {
        rest();
        if (onComplete) onComplete();
    });
    return show;
}

void CommonPanelUIAnim::DOUIShowOrHide(GameObject& element, bool isShow, float speed) {
    for (auto* group : element.GetInChildren<DoShowHideAnimUtil>(false)) {
        // A speed given stays in the group for later calls with 0.
        if (speed != 0) group->AnimSpeed = speed;
        group->DOUIShowOrHide(isShow);
    }
}
