#pragma once

#include "net/default_msg.h"

// Replies that say no more than how a request went. What the numbers mean, the request knows.

// The player and the levels
class SubmitDataRsp : public DefaultMsg {};
class PassUpRsp : public DefaultMsg {};
class RenameRsp : public DefaultMsg {};
class BindWxSuccRsp : public DefaultMsg {};
class CleanUserDataRsp : public DefaultMsg {};
class LoginAwardContinueRsp : public DefaultMsg {};

// Friends
class AddFriendRsp : public DefaultMsg {};
class DelFriendRsp : public DefaultMsg {};
class EnegyHelpRsp : public DefaultMsg {};
class SendEnegyRsp : public DefaultMsg {};
class TreeupHelpRsp : public DefaultMsg {};

// The tree and its fruit
class TreeFriendAddRsp : public DefaultMsg {};
class TreeFriendAddCancelRsp : public DefaultMsg {};
class TreeFriendDelRsp : public DefaultMsg {};
class TreeFriendCallRsp : public DefaultMsg {};
class TreeUpRsp : public DefaultMsg {};
class TreeFruitGrabRsp : public DefaultMsg {};
class ShouFruitSureRsp : public DefaultMsg {};

// The reward of the juice event
class ActivityTrueRsp : public DefaultMsg {};
