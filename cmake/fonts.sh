#!/usr/bin/env bash
# Makes content/fonts anew, from Debian's fonts-noto-cjk with its fonttools: the Simplified Chinese face with what players in China type.
# Signs and letters of all kinds stand in both. The regular one has 21,000 Chinese characters (GBK, and the rest of Big5), the bold one
# 6,800 (GB 2312, and what our own texts have): Fonts.cpp takes the others from the regular one.
set -euo pipefail
cd "$(dirname "$0")/../content/fonts"
characters() {  # of these code pages; and all that is no Chinese character, no Korean syllable and no Korean letter that only makes part of one
  python3 - "$@" <<'END'
import pathlib, sys
chosen = set(range(0x20, 0x1100)) | set(range(0x1200, 0x3400)) | set(range(0xFE10, 0x10000))
for page in sys.argv[1:]:
    for code in range(0x8140, 0x10000):
        chosen.update(map(ord, code.to_bytes(2, "big").decode(page, "ignore")))
for text in pathlib.Path("..").rglob("*.[jx]*"):  # JSON and XML
    chosen.update(map(ord, text.read_text("utf-8")))
print(",".join(f"{character:X}" for character in sorted(chosen)))
END
}
make() {  # NAME WEIGHT CODE PAGES...
  pyftsubset "/usr/share/fonts/opentype/noto/NotoSansCJK-$2.ttc" --font-number=2 --unicodes-file=<(characters "${@:3}") --layout-features= \
    --drop-tables+=GSUB,GPOS,GDEF,BASE,VORG,vhea,vmtx --name-IDs='*' --output-file="$1.otf"
}
make regular Regular gbk big5
make bold Bold gb2312

# What phones' keyboards are full of: from the npm package of that font. Its pictures are larger than a Chinese character and stand lower.
emoji=$(mktemp -d)
(cd "$emoji" && npm pack --silent @expo-google-fonts/noto-emoji && tar xzf ./*.tgz)
pyftsubset "$emoji/package/700Bold/NotoEmoji_700Bold.ttf" --unicodes=203C-1FFFF --layout-features= --drop-tables+=GSUB,STAT,vhea,vmtx --name-IDs='*' \
  --output-file=emoji.ttf
/usr/bin/python3 - <<'END'
from fontTools.ttLib import TTFont
font = TTFont("emoji.ttf")
font["head"].unitsPerEm = 2600
pictures = font["glyf"]
for picture in map(pictures.__getitem__, pictures.keys()):
    if picture.numberOfContours > 0:  # those made of others move with them
        picture.coordinates.translate((0, 260))
font.save("emoji.ttf")
END
rm -r "$emoji"
ls -l ./*.?tf
