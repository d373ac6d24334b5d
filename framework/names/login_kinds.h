#pragma once

// The social logins, of which each build has one: Logic::defaultSocialType().
namespace LoginKind {
enum : int {
  // To Logic::nt_type_login(): that of this build.
  none = -1,
  weChat = 1,
  english = 3,
  // The platform logs the player in and out by itself.
  ofPlatform = 4,
  // These three are the accounts of sales channels.
  aliGames = 5,
  downjoy = 6,
  vivo = 7,
};
}  // namespace LoginKind
