#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <functional>
#include <optional>
#include <string>

#include "source/pelora/core/thread_pool.h"

// What redeem codes and prize claims share.
namespace pelora::claim {

// Sends the text to a path of the configuration server. Gives the reply's document, an empty one
// when the reply is no XML, and nothing when none came within ten seconds.
std::optional<boost::property_tree::ptree> ask(const char* path, const std::string& text);

// Runs the request on a thread of its own, and the callback with its result on the main thread.
template <class Request, class Result>
void start(Request request, const std::function<void(Result)>& callback) {
  runInThread([request, callback] {
    runOnMainThread([callback, result = request()] {
      if (callback) callback(result);
    });
  });
}

}  // namespace pelora::claim
