#pragma once

#include <string>
#include <utility>

// The user of a social platform, as its login told us.
class PlatformInfoDate {
 public:
  std::string getUid() const { return uid; }
  void setUid(std::string value) { uid = std::move(value); }
  std::string getUname() const { return uname; }
  void setUname(std::string value) { uname = std::move(value); }
  std::string getUheadimg() const { return uheadimg; }  // address of the picture
  void setUheadimg(std::string value) { uheadimg = std::move(value); }
  std::string getGid() const { return gid; }  // the player's id in the game
  void setGid(std::string value) { gid = std::move(value); }

 private:
  std::string uid, uname, uheadimg, gid;
};
