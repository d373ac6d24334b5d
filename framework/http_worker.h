#pragma once

#include <string>
#include <string_view>

// The plainest HTTP: both calls block the calling thread for up to 60 seconds and give the body
// of the answer, whatever its status; "" when there was none. Redirects are followed.
class HttpWorker {
 public:
  static std::string http_get(const std::string& url);
  static std::string http_post(const std::string& url, std::string_view body);
};
