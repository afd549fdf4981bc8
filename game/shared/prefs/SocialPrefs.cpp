#include "shared/prefs/SocialPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, socialRows,
    (std::string, MY_FB_Friends, "my_fb_friends", "", {.perServer = true})
    (std::string, My_Buddies, "mybuddies", "", {.perServer = true})
    (std::string, Buddy_Friends_Request, "buddy_friends_userid", "", {.perServer = true})
    (std::string, Recent_Players, "recentPlayers", "", {.perServer = true})
    (std::string, FB_Friends, "fb_friends")
    (std::string, FB_IDs, "fbidlist", "", {.perServer = true})
    (std::string, Friends_FcmToken, "friendFcmToken", "", {.secret = true})
    (std::string, RequestSentList, "requestSentList")
    (int, Total_Buddy, "totalbuddy", 50)
    (std::string, BlockedUserId, "blockedUserId")
    (std::string, BlockedUserDetails, "blockedUser_detail")
    (std::string, Issue_overall, "Issue_overall_u")
    (std::string, match_issues, "match_issues")
    (std::string, EmojiCongig, "emojiConfig1",
     R"({"c1":"300~c","c2":"300~c","c3":"300~c","c4":"3~g","c5":"300~c","c6":"300~c"})")
    (std::string, gameover_emojiConfig, "gameover_emojiConfig",
     R"({"c1":"3000~c","c2":"300~c","c3":"300~c","c4":"3~g","c5":"300~c","c6":"300~c"})")
    (bool, EmojiGo, "emojis_go", true)
    (std::string, Gifts, "giftConfig_u1",
     R"({"c1":"500","c2":"500","c3":"500","c4":"500","c5":"500","c6":"500","c7":"500","c8":"500","c9":"500",)"
     R"("c10":"500","c11":"500","c12":"500","c13":"500","c14":"500","c15":"500","c16":"500","c17":"500","c18":"500"})")
    (std::string, giftP1, "gf1")
    (std::string, giftP2, "gf2")
    (std::string, giftP3, "gf3")
    (std::string, giftP4, "gf4")
)

PREF_TABLE(SocialClass, rows,
    (int, Max_Buddy_Count, "max_buddy_count_new", 10)
    (int, Max_Recent_Count, "max_recent_count_new", 10)
    (int, CanAdd_Buddy_Count, "updated_max_buddy_count_new", 0, {.perServer = true})
    (int, CanAdd_Recent_Count, "updated_max_recent_new", 0, {.perServer = true})
    (int, Fb_LastFriendCount, "fb_lastfriendcount", 0)
    (int, Buddy_LastFriendCount, "buddy_lastfriendcount", 0)
)
// clang-format on
