#!/bin/bash
# Draws the panel behind the pitch's score: assets/textures/match/score_panel.png
set -euo pipefail
cd "$(dirname "$0")/../.."
convert -size 1240x272 xc:none \
    \( -size 1232x200 gradient:'#1B3D96'-'#0C1F5C' \( -size 1232x200 xc:black -fill white -draw 'roundrectangle 0,0 1231,199 36,36' \) \
        -alpha off -compose CopyOpacity -composite \) -geometry +4+16 -compose over -composite \
    -fill none -stroke '#3F6FE0' -strokewidth 6 -draw 'roundrectangle 7,19 1232,212 34,34' \
    \( -size 336x240 gradient:'#3A7BF0'-'#1D4FC4' \( -size 336x240 xc:black -fill white -draw 'roundrectangle 0,0 335,239 36,36' \) \
        -alpha off -compose CopyOpacity -composite \) -geometry +452+4 -compose over -composite \
    -fill none -stroke '#7FB0FF' -strokewidth 6 -draw 'roundrectangle 455,7 784,240 34,34' \
    -depth 8 -strip assets/textures/match/score_panel.png
