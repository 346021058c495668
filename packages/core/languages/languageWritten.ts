/** Letters that one language alone has among those we offer. Japanese is written with Chinese signs, too. */
const letters: [language: string, letters: RegExp][] = [
  ['ja', /[\p{Script=Hiragana}\p{Script=Katakana}]/gu],
  ['zh', /\p{Script=Han}/gu],
  ['ar', /\p{Script=Arabic}/gu],
  ['he', /\p{Script=Hebrew}/gu],
  ['ru', /\p{Script=Cyrillic}/gu],
  ['el', /\p{Script=Greek}/gu],
  ['ko', /\p{Script=Hangul}/gu],
  ['th', /\p{Script=Thai}/gu],
  ['hi', /\p{Script=Devanagari}/gu],
  ['bn', /\p{Script=Bengali}/gu],
]

/** Words that nobody writes a few sentences without. Those that two languages share count for both. */
const smallWords: [language: string, words: string][] = [
  ['en', 'and not the to on that of with we you your hello is are have can for this our thanks thank how'],
  [
    'fr',
    'le la les des du de et est pour vous nous une un dans avec votre notre au aux sur que qui bonjour ce ici à cet cette être merci ne pas',
  ],
  [
    'de',
    'der die das den dem du und ist sind nicht für sie wir mit ein eine zu auf ihr ihre im am hallo er danke dank vielen wie',
  ],
  ['es', 'el la los las y es un una para con por que de del al su sus nos hola en este gracias cómo'],
  ['pt', 'o a os as e é um uma para com por que de da do das dos no na seu sua não você em olá obrigado obrigada como'],
  ['no', 'og ikke det til på som av med vi du dere deg hei å er har kan en et for takk hvordan'],
  ['da', 'og ikke det til på som af med vi du jer dig hej at er har kan en et for tak hvordan'],
  ['sv', 'och inte det till på som av med vi du er dig hej att är har kan en ett för tack hur'],
  ['fi', 'ja ei se että on ovat kun niin hei me te sinun meidän teidän myös tai tämä kanssa kiitos miten'],
  ['nl', 'de het een en van is niet met voor je u wij we ons dat die op te aan hallo bedankt dank hoe'],
  ['it', 'il lo la i gli le di e un una per con che del della non è sono vi buongiorno ciao questo grazie come'],
  ['ca', 'el la els les i és un una per amb que de del dels al us vostre hola aquest aquesta no gràcies com'],
  ['pl', 'i w z na do się jest nie to że dla od po lub oraz dzień dobry cześć dziękuję dziękujemy jak'],
  ['sk', 'a v s na do sa je nie to že pre od po alebo dobrý deň ahoj sme ste ďakujem ďakujeme ako'],
  ['sl', 'in v z na do se je ni to da za od po ali pozdravljeni smo ste ki hvala kako'],
  ['sr', 'i u sa na do se je nije to da za od po ili zdravo smo ste koji hvala kako'],
  ['tr', 've bir bu için ile da de çok daha merhaba size sizin bizim veya olarak teşekkürler teşekkür nasıl'],
  ['vi', 'và của là có không được cho với các một trong bạn chúng tôi xin chào này cảm ơn'],
  ['id', 'dan yang di untuk dengan ini itu dari tidak anda kami ke pada bisa halo adalah terima kasih bagaimana'],
  ['ms', 'dan yang di untuk dengan ini itu daripada tidak anda kami ke pada boleh hai ialah terima kasih bagaimana'],
]
const known = smallWords.map(([language, words]) => [language, new Set(words.split(' '))] as const)

/** The language in which a text for people is written, among those we offer; English where nothing tells. */
export function languageWritten(text: string): string {
  // Addresses and places that are filled in later speak no language.
  const words = text.slice(0, 5000).replace(/https?:\S+|\{\{[^{}]*\}\}/g, ' ')
  const latin = words.match(/\p{Script=Latin}/gu)?.length ?? 0
  const byLetters = letters.find(([, sign]) => {
    const count = words.match(sign)?.length ?? 0
    return count > 0 && count * 3 > latin
  })
  if (byLetters) return byLetters[0]
  // The "e" of "e-mail" is no Italian word.
  const spoken =
    words
      .toLowerCase()
      .replaceAll('e-mail', '')
      .match(/\p{L}+/gu) ?? []
  let best = { language: 'en', count: 0 }
  for (const [language, small] of known) {
    const count = spoken.filter((word) => small.has(word)).length
    if (count > best.count) best = { language, count }
  }
  return best.language
}
