/*
 * Registers the components of the activity extensions, from views and their parts to the menus
 * that open beside them, and gives sample arguments with which some of those menus can be opened
 * on their own.
 */
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/activity/extend/ActivityShops.h"
#include "game/activity/extend/BalloonGame.h"
#include "game/activity/extend/CountControl.h"
#include "game/activity/extend/LevelPages.h"
#include "game/activity/extend/LevelTeam.h"
#include "game/activity/extend/ScoreLineList.h"
#include "game/activity/extend/TurntablePages.h"
#include "game/activity/extend/VotePages.h"

void InstallActivityExtend() {
    // Parts within a template, such as the LevelTeam on a view's Team node, are registered in the
    // same way as whole menus.
    Templates::Register<CountControl>("CountControl");
    Templates::Register<ScoreLineList>("ScoreLineList");
    Templates::Register<LevelTeam>("LevelTeam");
    Templates::Register<ActivityLevel_1>("ActivityLevel_1");
    Templates::Register<ActivityLevelLineRwdMenu>("ActivityLevelLineRwdMenu");
    Templates::Register<ActivitySpecialLineType_0>("ActivitySpecialLineType_0");
    Templates::Register<ActivityMiniGameType_1>("ActivityMiniGameType_1");
    Templates::Register<ActivityMiniGameType1_GiftItem>("ActivityMiniGameType1_GiftItem");
    Templates::Register<ActivityVoteType>("ActivityVoteType");
    Templates::Register<ActivityVoteDoneMenu>("ActivityVoteDoneMenu");
    Templates::Register<ActivityVoteConvertMenu>("ActivityVoteConvertMenu");
    Templates::Register<ActivitySpecialLineConvertMenu>("ActivitySpecialLineConvertMenu");
    Templates::Register<ActivityTurntableType_1>("ActivityTurntableType_1");
    Templates::Register<ActivityTurntableTable>("ActivityTurntableTable");
    Templates::Register<ActivityTurntableDescribeMenu>("ActivityTurntableDescribeMenu");
    Templates::Register<ActivityTurntableExchangeMenu>("ActivityTurntableExchangeMenu");
    Templates::Register<ActivityTurntableResultMenu>("ActivityTurntableResultMenu");

    // Samples go by the full path, where registrations use the bare name. The 1 is an id read as a
    // number: this menu looks it up among the level activities and closes itself if there is no
    // such row.
    Steps::Sample("Activity/ActivityLevel/ActivityLevelLineRwdMenu", [] { return Args{1}; });
    Steps::Sample("Activity/ActivityTurntable/ActivityTurntableDescribeMenu", [] { return Args{1}; });
    Steps::Sample("Activity/ActivityTurntable/ActivityTurntableExchangeMenu", [] { return Args{1}; });
    // Here the 1 names a vote, and in the next line a special line; both menus close when their
    // table lacks it.
    Steps::Sample("Activity/ActivityVote/ActivityVoteConvertMenu", [] { return Args{1}; });
    Steps::Sample("Activity/ActivitySpecialLine/ActivitySpecialLineConvertMenu", [] { return Args{1}; });
    Steps::Sample("Activity/ActivityVote/ActivityVoteDoneMenu", [] { return Args{1, 1}; });
    // A second path for the done menu takes its own pair of numbers.
    Steps::Sample("Activity/ActivityVote/ActivityVoteDoneMenu_2", [] { return Args{2, 2}; });
}
