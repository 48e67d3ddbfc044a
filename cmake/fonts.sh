#!/usr/bin/env bash
# Makes content/fonts anew, from Debian's fonts-noto-cjk with its fonttools: the Simplified Chinese face with what players in China type.
# Signs and letters of all kinds stand in both. The regular one has 22,000 Chinese characters (GBK, the rest of Big5, and the general table of
# standard characters, which names are made of), the bold one 6,800 (GB 2312, and what our own texts have): Fonts.cpp takes the others from the
# regular one. What no font has is drawn as the regular one's empty box.
set -euo pipefail
cd "$(dirname "$0")/../content/fonts"
characters() {  # of these code pages, and the Chinese ones of these fonts; and all that is no Chinese character, no Korean syllable and no Korean letter that only makes part of one
  /usr/bin/python3 - "$@" <<'END'
import pathlib, sys
from fontTools.ttLib import TTFont
chosen = set(range(0x20, 0x1100)) | set(range(0x1200, 0x3400)) | set(range(0xFE10, 0x10000))
for page in sys.argv[1:]:
    if page.endswith(".ttf"):
        chosen.update(character for character in TTFont(page).getBestCmap() if 0x3400 <= character < 0xA000 or character >= 0x20000)
        continue
    for code in range(0x8140, 0x10000):
        chosen.update(map(ord, code.to_bytes(2, "big").decode(page, "ignore")))
for text in pathlib.Path("..").rglob("*.[jx]*"):  # JSON and XML
    chosen.update(map(ord, text.read_text("utf-8")))
chosen -= set(range(0x300, 0x370))  # accents: this font's stand over the next letter
print(",".join(f"{character:X}" for character in sorted(chosen)))
END
}
make() {  # NAME WEIGHT CODE PAGES AND FONTS...
  pyftsubset "/usr/share/fonts/opentype/noto/NotoSansCJK-$2.ttc" --font-number=2 --unicodes-file=<(characters "${@:3}") --layout-features= --notdef-outline \
    --drop-tables+=GSUB,GPOS,GDEF,BASE,VORG,vhea,vmtx --name-IDs='*' --output-file="$1.otf"
}
make regular Regular gbk big5 /usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf  # fonts-lxgw-wenkai: it has the whole general table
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

# The faces on phones' keyboards, such as (๑•̀ㅂ•́)و✧, are made of letters of many scripts: those that the others lack, from fonts-noto-core.
/usr/bin/python3 - <<'END'
import tempfile
from fontTools import merge, subset
from fontTools.ttLib import TTFont
from fontTools.ttLib.scaleUpem import scale_upem
known = set(TTFont("regular.otf").getBestCmap()) | set(TTFont("emoji.ttf").getBestCmap())
parts = []
with tempfile.TemporaryDirectory() as folder:
    for name in ["", "Symbols", "Symbols2", "Math", "Arabic", "Armenian", "Bengali", "CanadianAboriginal", "Georgian", "Gujarati", "Gurmukhi", "Kannada", "Lao", "Oriya", "Thai", "Yi"]:
        font = TTFont(f"/usr/share/fonts/truetype/noto/NotoSans{name}-Regular.ttf")
        lacking = {character for character in font.getBestCmap() if 0xA0 < character < 0x10000 or 0x1D400 <= character < 0x1D800} - known  # those are letters as written by hand
        known |= lacking
        options = subset.Options(layout_features=[], hinting=False, drop_tables=["GSUB", "GPOS", "GDEF", "MATH"])
        subsetter = subset.Subsetter(options)
        subsetter.populate(unicodes=lacking)
        subsetter.subset(font)
        scale_upem(font, 1000)
        parts.append(f"{folder}/{len(parts)}.ttf")
        font.save(parts[-1])
    merge.Merger().merge(parts).save("signs.ttf")
END
ls -l ./*.?tf
