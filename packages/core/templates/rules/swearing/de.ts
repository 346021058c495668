export default `
analritter, arsch, arschficker, arschlecker, arschloch, bimbo, bonze, bratze, bumsen, dödel, fick, ficken,
flittchen, fotze, fratze, hackfresse, hure, hurensohn, ische, kackbratze, kacke, kacken, kackwurst, kampflesbe,
kanake, lümmel, milf, morgenlatte, muschi, möse, neger, nigger, nutte, onanieren, orgasmus, penis, pimmel,
pimpern, pinkeln, pissen, pisser, popel, poppen, porno, reudig, schabracke, scheisser, scheiße, schiesser,
schlampe, schnackeln, schwanzlutscher, schwuchtel, tittchen, titten, vollpfosten, vögeln, wichse, wichsen,
wichser`
