/*
 * Checks the get() and post() calls against real servers on the loopback address, both the forms
 * that return a response and those that call back. The fixture gives one server a route for each
 * behaviour and starts it before every test; tests that need a server that packs, has stopped or
 * speaks TLS start their own. A failed transfer comes back as status 500, so body and isWhole show
 * how far it got. The main-thread dispatcher and the certificate setting outlive a single request,
 * so the tests that change them put them back.
 */
#include "source/pelora/core/http.h"

#include <gtest/gtest.h>
#include <openssl/x509v3.h>

#include <cstdio>
#include <future>

#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/sdk_settings.h"
#include "tests/source/pelora/core/loopback_server.h"

using namespace std::string_literals;
using httplib::Request;
using httplib::Response;

namespace pelora::http {
namespace {

class HttpTest : public testing::Test {
 protected:
  void SetUp() override {
    auto& server = server_.server;
    server.Get("/text", [](const Request& request, Response& response) {
      // The zero byte would cut the body to "a" in a client that handles it as a C string, and the
      // echoed x-mark reveals whether a request carried the header from its options.
      response.set_content("a\0b"s + request.get_header_value("x-mark"), "text/plain");
    });
    server.Get("/missing", [](const Request&, Response& response) {
      response.status = 404;
      response.set_content("no such thing", "text/plain");
    });
    const auto redirect = [](const Request&, Response& response) {
      // set_redirect() answers 302 by default. The body gives a caller that does not follow
      // something to receive.
      response.set_redirect("/text");
      response.set_content("moved", "text/plain");
    };
    server.Get("/moved", redirect);
    server.Post("/moved", redirect);
    server.Get("/to-file",
               [](const Request&, Response& response) { response.set_redirect("file:///etc/hostname"); });
    server.Post("/echo", [](const Request& request, Response& response) {
      response.set_content(request.get_header_value("content-type") + "|" + request.body, "text/plain");
    });
    server.Get("/slow", [](const Request&, Response& response) {
      // Longer than the one-second timeout of the test that asks for it, yet short, because
      // stopping the server has to wait for this handler.
      std::this_thread::sleep_for(std::chrono::milliseconds(1500));
      response.set_content("late", "text/plain");
    });
    server.Get("/cut", [](const Request&, Response& response) {
      // Announces 1000 bytes, sends 5 and returns false, which ends the connection, so the client
      // gets less than the announced length.
      response.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
        sink.write("begun", 5);
        return false;
      });
    });
    server.Get("/endless", [](const Request&, Response& response) {
      // sink.done() is not called, so pieces of 1 MiB follow one another until the client hangs up
      // and write() returns false.
      response.set_chunked_content_provider("text/plain", [](size_t, httplib::DataSink& sink) {
        static const std::string piece(1 << 20, 'x');
        return sink.write(piece.data(), piece.size());
      });
    });
    server_.start();
  }

  LoopbackServer<> server_;
};

TEST_F(HttpTest, PassesOnWhatTheServerSays) {
  const response text = get(server_.url("/text"), options{.header = "x-mark: sent"});
  EXPECT_EQ(text.status, 200);
  EXPECT_EQ(text.body, "a\0b"s);  // no extra header on a GET
  EXPECT_GT(text.elapsed.count(), 0);
  const response missing = get(server_.url("/missing"));
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.body, "no such thing");
  EXPECT_TRUE(missing.isWhole);
}

TEST_F(HttpTest, UnpacksPackedReplies) {
  const std::string plain(5000, 'x');
  std::promise<size_t> sent;  // how much went over the line
  LoopbackServer<> packing;
  packing.server.Get("/",
                     [&](const Request&, Response& response) { response.set_content(plain, "text/plain"); });
  // The logger runs on a server thread, perhaps after get() has returned, so the size travels
  // through a promise. The promise takes one value, which allows this server a single request. It
  // and the text are declared before the server and so outlive its threads.
  packing.server.set_logger(
      [&](const Request&, const Response& response) { sent.set_value(response.body.size()); });
  packing.start();
  EXPECT_EQ(get(packing.url("/")).body, plain);
  EXPECT_LT(sent.get_future().get(), 1000u);
}

TEST_F(HttpTest, OnlyGetFollowsRedirects) {
  const response followed = get(server_.url("/moved"));
  EXPECT_EQ(followed.status, 200);
  EXPECT_EQ(followed.body, "a\0b"s);
  const response told = post(server_.url("/moved"), "x");
  EXPECT_EQ(told.status, 302);
  EXPECT_EQ(told.body, "moved");
}

TEST_F(HttpTest, PostsAnyBytes) {
  // Starts with a zero byte, so a length found by strlen() would be 0. The line break, the byte
  // 0xFF and the signs = and & would change under a text or form encoding.
  const std::string body = "\0\r\n\xFF=&"s + std::string(100000, '\0');
  const options options{.header = "content-type:application/octet-stream"};
  EXPECT_EQ(post(server_.url("/echo"), body, options).body, "application/octet-stream|" + body);
  EXPECT_EQ(post(server_.url("/echo"), "", options).body, "application/octet-stream|");
}

TEST_F(HttpTest, FailsWithStatus500) {
  LoopbackServer<> gone;
  gone.start();
  // The port was open a moment ago and is closed by stop(), so connecting to it fails.
  const std::string refused = gone.url("/");
  gone.server.stop();
  for (const std::string& url :
       {refused, "no address"s, ""s, "file:///etc/hostname"s, server_.url("/to-file")}) {
    const response response = get(url);
    EXPECT_EQ(response.status, 500) << url;
    EXPECT_EQ(response.body, "") << url;
  }
  // The server's own status was 200; the broken transfer turns it into 500 but keeps the five
  // bytes that arrived.
  const response cut = get(server_.url("/cut"));
  EXPECT_EQ(cut.status, 500);
  EXPECT_EQ(cut.body, "begun");
  EXPECT_FALSE(cut.isWhole);
  const response endless = get(server_.url("/endless"));
  EXPECT_EQ(endless.status, 500);
  // The server would send for ever, so the client has to stop by itself, with at most 64 MiB kept.
  EXPECT_LE(endless.body.size(), 64u << 20);
}

TEST_F(HttpTest, GivesUpAfterTheTimeout) {
  const response late = get(server_.url("/slow"), {.timeout = 1});
  EXPECT_EQ(late.status, 500);
  // The lower bound shows that the call did wait its second; the upper one lies below the 1500 ms
  // after which the server answers.
  EXPECT_GE(late.elapsed, std::chrono::milliseconds(900));
  EXPECT_LT(late.elapsed, std::chrono::milliseconds(1450));
}

TEST_F(HttpTest, CallsBackOnTheMainThread) {
  std::promise<Task> handed;
  // Only stores the task. Waiting for it below means that the request has finished, while the
  // callback has not yet run: body stays empty until task() is called here.
  setMainThreadDispatcher([&](Task task) { handed.set_value(std::move(task)); });
  std::string body;
  post(server_.url("/echo"), "data", [&](response response) { body = response.body; },
       {.header = "content-type: a/b"});
  const Task task = handed.get_future().get();
  EXPECT_EQ(body, "");
  task();
  EXPECT_EQ(body, "a/b|data");
  // The dispatcher refers to a local promise and must not stay set after this test.
  setMainThreadDispatcher({});

  // Without a dispatcher the request's own thread calls.
  std::promise<std::thread::id> caller;
  get(server_.url("/text"), [&](response) { caller.set_value(std::this_thread::get_id()); });
  EXPECT_NE(caller.get_future().get(), std::this_thread::get_id());
}

// A certificate for 127.0.0.1 that nobody vouches for, and its key.
struct Identity {
  // Builds a certificate that is its own issuer and is signed with its own key. The signature
  // covers the other fields, so X509_sign() comes last; extensions need version 3.
  Identity() : key(EVP_EC_gen("P-256")), certificate(X509_new()) {
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_version(certificate, X509_VERSION_3);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1,
                               -1, 0);
    X509_set_issuer_name(certificate, name);
    // Names the address and no host name, which is why "localhost" is turned down later.
    // X509_add_ext() stores a copy, so this one is freed here.
    X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(certificate, address, -1);
    X509_EXTENSION_free(address);
    X509_sign(certificate, key, EVP_sha256());
  }
  ~Identity() {
    X509_free(certificate);
    EVP_PKEY_free(key);
  }
  // Both pointers are owned and freed by the destructor; a copied Identity would free them twice.
  EVP_PKEY* key;
  X509* certificate;
};

TEST(HttpsTest, TalksOnlyToServersItCanTrust) {
  Identity identity;
  LoopbackServer<httplib::SSLServer> server(identity.certificate, identity.key);
  server.server.Get("/",
                    [](const Request&, Response& response) { response.set_content("secret", "text/plain"); });
  server.start();
  const std::string url = "https://" + server.address() + "/";
  EXPECT_EQ(get(url).status, 500);
  EXPECT_EQ(post(url, "x").status, 500);

  const std::string file = testing::TempDir() + "trusted.pem";
  FILE* out = std::fopen(file.c_str(), "w");
  ASSERT_TRUE(out);
  PEM_write_X509(out, identity.certificate);
  std::fclose(out);
  sdkSettings().certificateFile = file;
  EXPECT_EQ(get(url).body, "secret");
  // The certificate is good, but not for this name.
  EXPECT_EQ(get("https://localhost" + server.address().substr(9) + "/").status, 500);
  // The settings are shared, and the file they name is about to be removed.
  sdkSettings().certificateFile.clear();
  std::remove(file.c_str());
}

}  // namespace
}  // namespace pelora::http
