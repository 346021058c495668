const [small, large] = ['ァィゥェォッャュョヮ', 'アイウエオツヤユヨワ']
const narrow = new Map(
  Array.from({ length: 58 }, (_, at) => String.fromCharCode(0xff66 + at)).map((sign) => [sign.normalize('NFKC'), sign]),
)

/** Japanese banks write names in narrow katakana, and none of it small: "カフェ" and "かふぇ" are "ｶﾌｴ". */
export const asBanksWrite = (text: string): string =>
  text.replace(/[\p{Script=Hiragana}\p{Script=Katakana}ー]+/gu, (word) =>
    Array.from(word.normalize('NFKD'), (sign) => {
      const katakana = /[ぁ-ゖ]/.test(sign) ? String.fromCharCode(sign.charCodeAt(0) + 0x60) : sign
      const place = small.indexOf(katakana)
      return narrow.get(place < 0 ? katakana : large.charAt(place)) ?? sign
    }).join(''),
  )
