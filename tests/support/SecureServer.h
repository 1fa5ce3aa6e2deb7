#pragma once
// A web server with a certificate of its own, which nobody knows. It answers with the files of its directory, headers and all.
#include "engine/files/Files.h"
#include <csignal>
#include <cstdio>
#include <gtest/gtest.h>
#include <string>

class SecureServer {
public:
  explicit SecureServer(const std::string& directory) : certificate(directory + "cert") {       // ends in "/"
    auto make = "cd " + directory +
      " && openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -keyout key -out cert -days 2 "
      "-subj /CN=localhost -addext subjectAltName=DNS:localhost 2>openssl.log";
    EXPECT_EQ(std::system(make.c_str()), 0) << Engine::Files::ReadText(directory + "openssl.log").value_or("");
    output =
      popen(("cd " + directory + " && echo $$ && exec openssl s_server -accept 127.0.0.1:0 -key key -cert cert -HTTP 2>&1").c_str(), "r");
    char line[256];
    while (port == 0 && std::fgets(line, sizeof line, output))
      if (process == 0) process = std::atoi(line);
      else std::sscanf(line, "ACCEPT 127.0.0.1:%d", &port);
    EXPECT_NE(port, 0);
  }
  ~SecureServer() {
    if (process > 0) kill(process, SIGKILL);
    pclose(output);
  }
  SecureServer(const SecureServer&) = delete;
  std::string Address() const { return "://localhost:" + std::to_string(port) + "/"; }       // after the protocol's name

  const std::string certificate;

private:
  FILE* output = nullptr;
  int process = 0, port = 0;
};
