#include "host/server/wire.h"

#include <openssl/crypto.h>
#include <zlib.h>

#include "source/pelora/core/encoding.h"

namespace host::wire {

namespace {

// The signature covers the body as it was sent, to the byte. No text before the body can look like its
// key, since quotation marks in texts have a backslash; the signature is the last member.
std::string signedPart(const std::string& envelope) {
  constexpr std::string_view kBody = ",\"body\":", kSign = ",\"sign\":";
  const size_t body = envelope.find(kBody);
  const size_t sign = envelope.rfind(kSign);
  if (body == envelope.npos || sign == envelope.npos || sign < body) return "{}";
  return envelope.substr(body + kBody.size(), sign - body - kBody.size());
}

std::string md5(const std::string& text) { return pelora::md5Hex(text.c_str()); }

// No object for what is nested deeper than any request: copying and writing a value take stack for
// each level.
json parse(const std::string& text) {
  constexpr int kDeepest = 8;
  struct TooDeep {};
  const auto checkDepth = [](int depth, json::parse_event_t, json&) {
    return depth <= kDeepest ? true : throw TooDeep{};
  };
  try {
    return json::parse(text, checkDepth, false);
  } catch (const TooDeep&) {
    return nullptr;
  }
}

}  // namespace

ServerRequest Request::describe() const {
  return {static_cast<int>(numberIn(envelope, "cmd")), textIn(envelope, "id"), textOf(body),
          textOf(envelope)};
}

std::optional<Request> openRequest(const std::string& received, const std::string& salt) {
  const std::string text = pelora::base64Decode(received);
  const std::string body = signedPart(text);
  Request request{parse(text), parse(body)};
  if (!request.envelope.is_object() || !request.body.is_object()) return std::nullopt;
  const std::string given = textIn(request.envelope, "sign"), right = md5(md5(salt) + md5(body));
  if (given.size() != right.size() || CRYPTO_memcmp(given.data(), right.data(), right.size()) != 0)
    return std::nullopt;
  return request;
}

std::string textOf(const json& value) { return value.dump(-1, ' ', false, json::error_handler_t::replace); }

std::string packReply(const std::string& text) {
  uLongf size = compressBound(text.size());
  std::string packed(size, '\0');
  // It never leaves this machine, so it is not worth making smaller.
  compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()),
            text.size(), Z_NO_COMPRESSION);
  packed.resize(size);
  return pelora::base64Encode(packed);
}

}  // namespace host::wire
