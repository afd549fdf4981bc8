#pragma once

#include "shared/prefs/Pref.h"

// Preferences for friends, chat and gifts.
namespace Prefs {

extern const Pref<std::string> MY_FB_Friends; // `FriendsInfoCollector` record
extern const Pref<std::string> My_Buddies;
extern const Pref<std::string> Buddy_Friends_Request;
extern const Pref<std::string> Recent_Players;
extern const Pref<std::string> FB_Friends;
extern const Pref<std::string> FB_IDs;           // `MyFB_ID` record
extern const Pref<std::string> Friends_FcmToken; // `UserFCMToken` record
extern const Pref<std::string> RequestSentList;  // no longer written, only deleted
extern const Pref<int> Total_Buddy;
extern const Pref<std::string> BlockedUserId;      // user ids of blocked players, each followed by a comma
extern const Pref<std::string> BlockedUserDetails; // time of blocking, by user id
extern const Pref<std::string> Issue_overall;
extern const Pref<std::string> match_issues;
extern const Pref<std::string> EmojiCongig; // "price~currency" of each emoji
extern const Pref<std::string> gameover_emojiConfig;
extern const Pref<bool> EmojiGo;
extern const Pref<std::string> Gifts;  // price of each gift in coins
extern const Pref<std::string> giftP1; // last gift message of each seat
extern const Pref<std::string> giftP2;
extern const Pref<std::string> giftP3;
extern const Pref<std::string> giftP4;

extern const PrefTable socialRows;

} // namespace Prefs

// Preferences for the size of the friend lists.
namespace SocialClass {

extern const Pref<int> Max_Buddy_Count; // places for buddies that cost nothing
extern const Pref<int> Max_Recent_Count;
extern const Pref<int> CanAdd_Buddy_Count; // all places for buddies, including bought ones
extern const Pref<int> CanAdd_Recent_Count;
extern const Pref<int> Fb_LastFriendCount; // number of social-network friends that the server last reported
extern const Pref<int> Buddy_LastFriendCount;

extern const PrefTable rows;

} // namespace SocialClass
