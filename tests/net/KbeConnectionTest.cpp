// The connection to a server on another machine: nobody between them reads along, or answers in its name.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "net/KbeLink.h"
#include "support/OpenPort.h"

namespace {
// Owns an OpenSSL object and frees it with the function named as second argument. The deleter is a
// lambda without captures, so a Held can be made without passing one.
template <class T, void (*Free)(T*)>
using Held = std::unique_ptr<T, decltype([](T* one) { Free(one); })>;

// Where certificates are looked for. Told before any test connects: it is asked for once.
const std::string folder = [] {
    // The process id keeps test programs that run at the same time out of each other's folder.
    const std::string path = std::filesystem::temp_directory_path() / ("certificates-" + std::to_string(getpid()));
    setenv("SSL_CERT_DIR", path.c_str(), 1);
    return path;
}();

// Answers one caller with what it has said, under a certificate of its own for "localhost".
class Server {
public:
    Server() {
        key_.reset(EVP_RSA_gen(2048));
        certificate_.reset(X509_new());
        X509* made = certificate_.get();
        // The field counts from zero, so 2 means an X.509 certificate of version 3.
        X509_set_version(made, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(made), 1);
        // Valid from a minute ago for an hour from now, so a slight difference in the clock
        // reading doesn't make it "not yet valid".
        X509_gmtime_adj(X509_getm_notBefore(made), -60);
        X509_gmtime_adj(X509_getm_notAfter(made), 3600);
        X509_set_pubkey(made, key_.get());
        X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        // Issuer and subject are the same and it is signed with its own key. The client can accept
        // it because the file written below lies in the folder where it looks for certificates.
        X509_set_issuer_name(made, X509_get_subject_name(made));
        X509_sign(made, key_.get(), EVP_sha256());
        char name[16];  // by which it is found
        // OpenSSL finds a certificate in a folder by the hash of its subject, with ".0" for the
        // first one of that hash. Slash, 8 hex digits, ".0" and the closing zero take 12 of the 16
        // chars.
        std::snprintf(name, sizeof name, "/%08lx.0", X509_subject_name_hash(made));
        std::filesystem::create_directory(folder);
        FILE* file = std::fopen((folder + name).c_str(), "w");
        PEM_write_X509(file, made);
        std::fclose(file);
        // Started last, since the thread uses the key and the certificate at once.
        thread_ = std::thread([this] { Serve(); });
    }
    ~Server() {
        // Shutting the port makes Accept return a negative number, which ends the loop in Serve.
        // Joining first would wait for a caller who never comes.
        port.Shut();
        thread_.join();
        std::filesystem::remove_all(folder);
    }
    OpenPort port;

private:
    void Serve() {
        const Held<SSL_CTX, SSL_CTX_free> context(SSL_CTX_new(TLS_server_method()));
        SSL_CTX_use_certificate(context.get(), certificate_.get());
        SSL_CTX_use_PrivateKey(context.get(), key_.get());
        for (int caller = port.Accept(); caller >= 0; caller = port.Accept()) {
            const Held<SSL, SSL_free> tls(SSL_new(context.get()));
            SSL_set_fd(tls.get(), caller);
            char said[256];
            // A client that rejects the certificate breaks off the handshake. The size is then 0,
            // nothing is written, and the loop goes on to the next caller.
            const int size = SSL_accept(tls.get()) == 1 ? SSL_read(tls.get(), said, sizeof said) : 0;
            if (size > 0) SSL_write(tls.get(), said, size);
            // SSL_free doesn't close a descriptor given by SSL_set_fd, so it is done here.
            close(caller);
        }
    }
    Held<EVP_PKEY, EVP_PKEY_free> key_;
    Held<X509, X509_free> certificate_;
    std::thread thread_;
};

// The server sends the bytes back as they came, so the frame that returns has the payload that was
// sent. The result is that payload, "closed" if the connection ended first, or "silent" if it is
// still open after about five seconds.
std::string Echo(KbeConnection connection, const std::string& said) {
    connection.Send(KbeFrameKind::Login, said);
    for (int i = 0; i < 500 && connection.Open(); ++i) {
        if (const auto frame = connection.Receive()) return frame->payload;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return connection.Open() ? "silent" : "closed";
}
}  // namespace

TEST(KbeConnection, SpeaksOnlyToWhomTheCertificateNames) {
    Server server;
    EXPECT_EQ(Echo(KbeConnection::Connect("localhost", server.port.number, true), "secret"), "secret");
    // Same server, port and certificate as above; what differs is the name called, which the
    // certificate for "localhost" doesn't cover.
    EXPECT_EQ(Echo(KbeConnection::Connect("127.0.0.1", server.port.number, true), "secret"), "closed") << "another name";
    for (const char* host : {"localhost", "127.0.0.1", "::1"}) EXPECT_TRUE(KbeConnection::IsThisMachine(host));
    // "127.0.0.1.cats.example" starts like the local address but is a host name elsewhere, so
    // comparing the beginning isn't enough. An empty name isn't this machine either.
    for (const char* host : {"cats.example", "10.0.0.1", "127.0.0.1.cats.example", ""}) EXPECT_FALSE(KbeConnection::IsThisMachine(host)) << host;
}
