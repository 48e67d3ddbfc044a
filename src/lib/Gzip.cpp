/*
 * Packs bytes in memory with a single zlib call, into a buffer of the largest size needed that is
 * then cut to the length written.
 */
#include "lib/Gzip.h"

#include <zlib.h>

#include <stdexcept>

std::string Gzip(std::string_view bytes) {
    z_stream stream{};
    // The 16 added to the window bits makes zlib write a gzip header and trailer instead of its
    // own.
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY) != Z_OK) throw std::runtime_error("deflate doesn't begin");
    std::string packed(deflateBound(&stream, static_cast<uLong>(bytes.size())), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);                          // there is room for all of it
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}
