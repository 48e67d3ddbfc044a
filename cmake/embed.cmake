# Writes the bytes of FILE as a C++ source: the program finds them wherever it was put.
file(READ ${FILE} bytes HEX)
string(REGEX REPLACE "(..)" "0x\\1," bytes "${bytes}")
file(WRITE ${SOURCE} "#include <cstddef>\nextern const unsigned char ${NAME}[] = {${bytes}};\nextern const std::size_t ${NAME}Size = sizeof ${NAME};\n")
